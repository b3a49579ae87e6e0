namespace Tolerance.Engine.Gpu;

/// <summary>
/// The features of a surface shader variant. Each combination in use is its own program, since software rendering pays for every instruction, whether or
/// not its branch is taken.
/// </summary>
[Flags]
internal enum ShaderFeatures
{
    None = 0,
    Lightmap = 1,
    KeyLight = 2,          // the shadow-casting light reaches it
    LocalLight = 4,        // one unshadowed light
    Material = 8,          // the material overrides the vertices' paintable areas
    BaseMap = 16,
    ExtraMaps = 32,        // gloss, normal or emission map
    MeshUv = 64,           // mesh UVs instead of triplanar mapping
    SoftShadows = 256,
    DetailMap = 128,       // sharp enough for the detail map to show
    MoreLocalLights = 512, // several unshadowed lights
    Skinned = 1024,
    MixedShadow = 2048, // receives dynamic shadows of a baked sun
}

internal static class ShaderDefines
{
    public static string ToDefines(this ShaderFeatures features)
    {
        var text = "";
        if (features.HasFlag(ShaderFeatures.Lightmap)) text += "#define LIGHTMAP\n";
        if (features.HasFlag(ShaderFeatures.KeyLight)) text += "#define KEY_LIGHT\n";
        if (features.HasFlag(ShaderFeatures.LocalLight)) text += "#define LOCAL_LIGHT\n";
        if (features.HasFlag(ShaderFeatures.MoreLocalLights)) text += "#define MORE_LOCAL_LIGHTS\n";
        if (features.HasFlag(ShaderFeatures.Material)) text += "#define MATERIAL\n";
        if (features.HasFlag(ShaderFeatures.BaseMap)) text += "#define BASE_MAP\n";
        if (features.HasFlag(ShaderFeatures.ExtraMaps)) text += "#define EXTRA_MAPS\n";
        if (features.HasFlag(ShaderFeatures.MeshUv)) text += "#define MESH_UV\n";
        if (features.HasFlag(ShaderFeatures.DetailMap)) text += "#define DETAIL_MAP\n";
        if (features.HasFlag(ShaderFeatures.SoftShadows)) text += "#define SOFT_SHADOWS\n";
        if (features.HasFlag(ShaderFeatures.Skinned)) text += "#define SKINNED\n";
        if (features.HasFlag(ShaderFeatures.MixedShadow)) text += "#define MIXED_SHADOW\n";
        return text;
    }
}
