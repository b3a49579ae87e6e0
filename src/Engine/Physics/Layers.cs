namespace Tolerance.Engine;

/// <summary>The 32 layers that sort objects for collisions, casts and cameras. Names are given once, at start-up.</summary>
public static class Layers
{
    public const int Count = 32, All = -1;
    private static readonly string?[] Names = new string?[Count];

    static Layers() => Names[0] = "Default";

    public static void Name(int layer, string name) => Names[layer] = name;
    /// <summary>The layer of that name, or -1.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);
    public static string NameOf(int layer) => Names[layer] ?? "";
    /// <summary>The mask of the named layers; unknown names add nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names) if (Find(name) is >= 0 and int layer) mask |= 1 << layer;
        return mask;
    }
}
