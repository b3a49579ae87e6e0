namespace VantorFPSRuntime.CoreModules.SceneManagement;

/// <summary>A pending scene load. Its progress stops at <see cref="Ready"/> until it is activated.</summary>
internal sealed class PendingSceneLoad(int scene)
{
    public const float Ready = 0.9f;
    private readonly int startFrame = Time.frameCount;

    /// <summary>Scenes are built by code on activation, so loading takes only one frame.</summary>
    public float Progress => Time.frameCount > startFrame ? Ready : 0;

    public void Activate()
    {
        if (scene >= 0 && scene < Scenes.Names.Count) _ = Scenes.Load(Scenes.Names[scene]);
        else Log.Error($"There is no scene number {scene}");
    }
}
