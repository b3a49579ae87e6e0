namespace Tolerance.Engine;

/// <summary>The 32 layers that filter collisions, casts and cameras. They are named once, at start-up.</summary>
public static class Layers
{
    public const int Count = 32, All = -1;
    private static readonly string?[] Names = new string?[Count];

    static Layers() => Names[0] = "Default";

    public static void Name(int layer, string name) => Names[layer] = name;
    /// <summary>The layer of that name, or -1.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);
}
