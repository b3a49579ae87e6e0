namespace Tolerance.Engine.UI;

/// <summary>How pictures of the interface are painted, by named numbers. Several graphics can share one.</summary>
public sealed class GraphicMaterial : IAsset
{
    /// <summary>1 for a picture as it is, 0 for its shape alone, in the graphic's colour.</summary>
    public const string Detail = "Detail";

    private static int versions;
    private float detail = 1;
    /// <summary>Another one after every change, and in every material, so that a graphic also notices that it has got another material.</summary>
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
