namespace Tolerance.Engine;

/// <summary>How a material answers light.</summary>
public sealed class Shader : IAsset
{
    private static readonly Dictionary<string, Shader> all = [];

    /// <summary>Metal and smoothness with base, normal and emission pictures, over the material baked into the vertices.</summary>
    public static readonly Shader lit = new("Lit", "");
    /// <summary>Its own colour whatever the light: lamps, sky, markers.</summary>
    public static readonly Shader unlit = new("Unlit", "");
    /// <summary>Sight glass whose reticle stands at infinity.</summary>
    public static readonly Shader lens = new("Lens", "");

    public string name { get; }
    internal string Source { get; }

    /// <summary>Whether it moves by itself, so that its picture is never finished.</summary>
    internal bool animated => Source.Contains("eye.w");

    /// <param name="source">
    /// GLSL for a living finish: a function <c>void finish(inout Surface s)</c> that paints the surface from its place in
    /// millimetres (<c>s.place</c>) and <c>eye.w</c>, the seconds.
    /// </param>
    public Shader(string name, string source)
    {
        (this.name, Source) = (name, source);
        all[name] = this;
    }

    public static Shader? Find(string name) => all.GetValueOrDefault(name);
}
