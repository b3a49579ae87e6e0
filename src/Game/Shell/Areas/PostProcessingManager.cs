namespace Tolerance.Game;

/// <summary>Applies the post-processing switch to cameras as they are created.</summary>
public sealed class PostProcessingManager : Singleton<PostProcessingManager>
{
    public bool enablePostProcessing = true;
    public void ToggleCameraPostProcessing(Camera camera) => camera.postProcessing = enablePostProcessing;
}
