namespace Tolerance.Engine;

/// <summary>How two touching surfaces agree on one value. Of two different ways, the later one listed here wins.</summary>
public enum SurfaceCombine { Average, Minimum, Multiply, Maximum }

/// <summary>What a surface is like to touch. One asset is shared by all colliders of that kind, so decals and footsteps can tell by it.</summary>
public sealed class PhysicsMaterial(string name = "") : IAsset
{
    public static readonly PhysicsMaterial Default = new("Default");

    public readonly string name = name;
    /// <summary>Grip while sliding: 0 is ice, 1 is rubber.</summary>
    public float friction = 0.6f;
    /// <summary>The share of speed that comes back in a bounce, 0 to 1.</summary>
    public float bounciness;
    public SurfaceCombine frictionCombine = SurfaceCombine.Average, bounceCombine = SurfaceCombine.Average;

    internal static float Friction(PhysicsMaterial a, PhysicsMaterial b) => Combine(a.friction, b.friction, a.frictionCombine, b.frictionCombine);
    internal static float Bounciness(PhysicsMaterial a, PhysicsMaterial b) => Combine(a.bounciness, b.bounciness, a.bounceCombine, b.bounceCombine);

    private static float Combine(float a, float b, SurfaceCombine wayA, SurfaceCombine wayB) => (SurfaceCombine)Math.Max((int)wayA, (int)wayB) switch
    {
        SurfaceCombine.Average => (a + b) / 2,
        SurfaceCombine.Minimum => MathF.Min(a, b),
        SurfaceCombine.Multiply => a * b,
        _ => MathF.Max(a, b),
    };

    /// <summary>Name and kind: two materials of one name read the same.</summary>
    public override string ToString() => $"{name} ({nameof(PhysicsMaterial)})";
}
