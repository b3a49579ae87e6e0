namespace Tolerance.Engine;

/// <summary>Colour fringing towards the edges of the image.</summary>
public sealed class ChromaticAberration { public float intensity; }

/// <summary>A set of post-processing settings.</summary>
public sealed class PostProcessProfile : IAsset
{
    public float vignette = 0.25f, saturation = 1;
    public ChromaticAberration? chromaticAberration;
}

/// <summary>Blends a camera's post-processing from its own values towards a profile, by a weight.</summary>
public sealed class PostProcessVolume : Component
{
    public Camera camera = null!;
    public PostProcessProfile profile = null!;
    public float weight;
    [NotCloned] private (float Vignette, float Saturation) baseline;

    protected override void Start() => baseline = (camera.vignette, camera.saturation);
    protected override void LateUpdate()
    {
        camera.vignette = float.Lerp(baseline.Vignette, profile.vignette, weight);
        camera.saturation = float.Lerp(baseline.Saturation, profile.saturation, weight);
        camera.chromaticAberration = (profile.chromaticAberration?.intensity ?? 0) * weight;
    }
}
