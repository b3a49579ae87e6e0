namespace Tolerance.Engine.UI;

/// <summary>How pictures of the interface are painted, by named numbers. Several graphics can share one.</summary>
public sealed class GraphicMaterial : IAsset
{
    /// <summary>1 for a picture as it is, 0 for its shape alone, in the graphic's colour.</summary>
    public const string Detail = "Detail";

    private float detail = 1;
    /// <summary>Grows with every change.</summary>
    internal int Version { get; private set; } = 1;

    public bool HasFloat(string name) => name == Detail;
    public float GetFloat(string name) => HasFloat(name) ? detail : 0;
    public void SetFloat(string name, float value)
    {
        if (!HasFloat(name) || value == detail) return;
        detail = value;
        Version++;
    }

    public GraphicMaterial Copy() => new() { detail = detail };
}
