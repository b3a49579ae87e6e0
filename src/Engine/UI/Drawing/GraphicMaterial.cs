namespace Tolerance.Engine.UI;

/// <summary>Named shader parameters for UI graphics. Several graphics can share one.</summary>
public sealed class GraphicMaterial : IAsset
{
    /// <summary>1 draws the texture normally, 0 only its silhouette in the graphic's colour.</summary>
    public const string Detail = "Detail";

    private static int versions;
    private float detail = 1;
    /// <summary>Unique across all materials and changes, so that a graphic also notices when its material is swapped.</summary>
    internal int Version { get; private set; } = ++versions;

    public bool HasFloat(string name) => name == Detail;
    public float GetFloat(string name) => HasFloat(name) ? detail : 0;
    public void SetFloat(string name, float value)
    {
        if (!HasFloat(name) || value == detail) return;
        detail = value;
        Version = ++versions;
    }

    public GraphicMaterial Copy() => new() { detail = detail };
}
