namespace Tolerance.Game;

/// <summary>Stands in the scene of the rack room and hands it over when all of it is there.</summary>
public sealed class GunRackSceneManager : Component
{
    public Camera gunRackCamera = null!;
    public List<GunRack> activeGunRack = [];
    /// <summary>Walls, furniture and lamps.</summary>
    public SceneObject room = null!;

    protected override void Start()
    {
        Log.Info("Scene Loaded");
        if (GunRackManager.Exists) GunRackManager.instance.OnSceneLoaded(this);
    }

    protected override void OnDestroy() => Log.Info("Scene destroy");
}
