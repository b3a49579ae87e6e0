namespace Tolerance.Game;

/// <summary>Switches the finishing of pictures for cameras that come up later.</summary>
public sealed class PostProcessingManager : Singleton<PostProcessingManager>
{
    public bool enablePostProcessing = true;
    public void ToggleCameraPostProcessing(Camera camera) => camera.postProcessing = enablePostProcessing;
}
