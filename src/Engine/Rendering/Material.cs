/*
 * Holds a shader reference and, in one dictionary per value type, the properties set under string
 * names. The main texture and colour go through those dictionaries too, while scale and offset are
 * fields of their own. Changing the shader, a property, a keyword, the scale or the offset raises
 * Version, even if the new value equals the old, so whoever keeps something derived from a
 * material can compare numbers instead of contents. Changing the name does not.
 */
using System.Numerics;

namespace Tolerance.Engine;

/// <summary>
/// A shader and its named properties. A renderer's <c>material</c> is its own instance; its <c>sharedMaterial</c> is the one that others use too.
/// </summary>
public sealed class Material : IAsset
{
    public const string BaseMap = "_BaseMap", MetallicGlossMap = "_MetallicGlossMap", BumpMap = "_BumpMap", EmissionMap = "_EmissionMap",
        RedDotTex = "_RedDotTex", BaseColor = "_BaseColor", EmissionColor = "_EmissionColor", RedDotColor = "_RedDotColor",
        Smoothness = "_Smoothness", Metallic = "_Metallic", BumpScale = "_BumpScale", RedDotSize = "_RedDotSize", ScopeReticleScale = "_ScopeReticleScale";

    private readonly Dictionary<string, Texture?> textures = [];
    private readonly Dictionary<string, float> floats = [];
    private readonly Dictionary<string, Color> colors = [];
    /// <summary>
    /// Holds only what was switched off, so a keyword that was never mentioned counts as enabled.
    /// </summary>
    private readonly HashSet<string> disabledKeywords = [];
    private Shader usedShader;
    private Vector2 scale = Vector2.One, offset;

    /// <summary>
    /// Taken anew for each instance: a copy gets its source's properties but not its number.
    /// </summary>
    internal readonly int Id = RenderScene.NextId();

    public string name;

    public Material(Shader shader, string name = "") => (usedShader, this.name) = (shader, name);

    /// <summary>
    /// Shader and name go through the other constructor because CopyPropertiesFrom leaves both
    /// alone. Textures are shared by reference, not duplicated.
    /// </summary>
    public Material(Material other) : this(other.shader, other.name) => CopyPropertiesFrom(other);

    /// <summary>Increases with every change.</summary>
    internal int Version { get; private set; }

    /// <summary>
    /// A lens counts as transparent whatever its alpha; with other shaders an alpha of 0.99 is
    /// enough.
    /// </summary>
    internal bool IsTransparent => usedShader == Shader.lens || color.a < 1;

    /// <summary>A property counts from when it is set, unless its keyword is disabled.</summary>
    internal bool IsEmissive => HasProperty(EmissionColor) && !disabledKeywords.Contains("_EMISSION");

    public Shader shader { get => usedShader; set { usedShader = value; Version++; } }
    public Texture? mainTexture { get => GetTexture(BaseMap); set => SetTexture(BaseMap, value); }
    public Vector2 mainTextureScale { get => scale; set { scale = value; Version++; } }
    public Vector2 mainTextureOffset { get => offset; set { offset = value; Version++; } }
    public Color color { get => GetColor(BaseColor); set => SetColor(BaseColor, value); }

    /// <summary>
    /// A texture set to null still counts, since its key stays in the dictionary.
    /// </summary>
    public bool HasProperty(string property) => textures.ContainsKey(property) || floats.ContainsKey(property) || colors.ContainsKey(property);
    public Texture? GetTexture(string property) => textures.GetValueOrDefault(property);
    public float GetFloat(string property, float otherwise = 0) => floats.GetValueOrDefault(property, otherwise);
    public Color GetColor(string property) => colors.GetValueOrDefault(property, Color.white);

    public void SetTexture(string property, Texture? value) { textures[property] = value; Version++; }
    public void SetFloat(string property, float value) { floats[property] = value; Version++; }
    public void SetColor(string property, Color value) { colors[property] = value; Version++; }
    public void EnableKeyword(string keyword) { disabledKeywords.Remove(keyword); Version++; }
    public void DisableKeyword(string keyword) { disabledKeywords.Add(keyword); Version++; }

    /// <summary>Uploads its textures now rather than in the first frame that draws with them.</summary>
    public void UploadTextures()
    {
        if (!Graphics.isActive) return;
        // Reading the property is what starts the upload, so its value is dropped; null entries
        // are skipped.
        foreach (var texture in textures.Values) _ = texture?.Uploaded;
    }

    public void CopyPropertiesFrom(Material other)
    {
        Copy(other.textures, textures);
        Copy(other.floats, floats);
        Copy(other.colors, colors);
        disabledKeywords.Clear();
        disabledKeywords.UnionWith(other.disabledKeywords);
        (scale, offset) = (other.scale, other.offset);
        Version++;

        // Clearing first removes what the source lacks: copying {_Metallic} over {_Metallic,
        // _Smoothness} leaves only _Metallic.
        static void Copy<T>(Dictionary<string, T> from, Dictionary<string, T> to)
        {
            to.Clear();
            foreach (var (key, value) in from) to[key] = value;
        }
    }
}
