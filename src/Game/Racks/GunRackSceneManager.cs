namespace Tolerance.Game;

/// <summary>Root of the rack room scene. Registers with <see cref="GunRackManager"/> once the scene has loaded.</summary>
public sealed class GunRackSceneManager : Component
{
    public Camera gunRackCamera = null!;
    public List<GunRack> activeGunRack = [];
    /// <summary>Walls, furniture and lamps.</summary>
    public SceneObject room = null!;

    protected override void Start()
    {
        Log.Info("Scene Loaded");
        GunRackManager.current?.OnSceneLoaded(this);
    }

    protected override void OnDestroy() => Log.Info("Scene destroy");
}
