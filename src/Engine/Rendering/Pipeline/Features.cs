namespace Tolerance.Engine.Gpu;

/// <summary>
/// What a surface needs from its shader. Each combination in use is a program of its own: software rendering pays for every
/// instruction in a shader, taken or not.
/// </summary>
[Flags]
internal enum Features
{
    None = 0,
    Room = 1,      // its light is baked
    Key = 2,       // the light with shadows reaches it
    Lamps = 4,     // another lamp does
    Paint = 8,     // a finish covers what may be covered
    BaseMap = 16,
    MoreMaps = 32, // gloss, relief or glow
    Mapped = 64,   // pictures lie by the mesh's own coordinates
    SoftShadows = 256,
    Relief = 128,  // near enough to see what it is made of
    MoreLamps = 512, // several others do
}

internal static class FeatureNames
{
    public static string ToDefines(this Features features)
    {
        var text = "";
        if (features.HasFlag(Features.Room)) text += "#define ROOM\n";
        if (features.HasFlag(Features.Key)) text += "#define KEY\n";
        if (features.HasFlag(Features.Lamps)) text += "#define LAMPS\n";
        if (features.HasFlag(Features.MoreLamps)) text += "#define MORE_LAMPS\n";
        if (features.HasFlag(Features.Paint)) text += "#define PAINT\n";
        if (features.HasFlag(Features.BaseMap)) text += "#define BASE_MAP\n";
        if (features.HasFlag(Features.MoreMaps)) text += "#define MORE_MAPS\n";
        if (features.HasFlag(Features.Mapped)) text += "#define MAPPED\n";
        if (features.HasFlag(Features.Relief)) text += "#define RELIEF\n";
        if (features.HasFlag(Features.SoftShadows)) text += "#define SOFT_SHADOWS\n";
        return text;
    }
}
