namespace Tolerance.Engine;

/// <summary>How strongly colours part towards the edges of a picture.</summary>
public sealed class ChromaticAberration { public float intensity; }

/// <summary>What a picture can be like after its surfaces are drawn.</summary>
public sealed class PostProcessProfile : IAsset
{
    public float vignette = 0.25f, saturation = 1;
    public ChromaticAberration? chromaticAberration;
}

/// <summary>Leads a camera's picture from what it is like otherwise towards a profile, as far as the weight says.</summary>
public sealed class PostProcessVolume : Component
{
    public Camera camera = null!;
    public PostProcessProfile profile = null!;
    public float weight;
    [NotCloned] private (float Vignette, float Saturation) usual;

    protected override void Start() => usual = (camera.vignette, camera.saturation);
    protected override void LateUpdate()
    {
        camera.vignette = float.Lerp(usual.Vignette, profile.vignette, weight);
        camera.saturation = float.Lerp(usual.Saturation, profile.saturation, weight);
        camera.fringes = (profile.chromaticAberration?.intensity ?? 0) * weight;
    }
}
