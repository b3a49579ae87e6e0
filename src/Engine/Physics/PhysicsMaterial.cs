namespace Tolerance.Engine;

/// <summary>How two materials' values are combined. If their modes differ, the one listed later wins.</summary>
public enum SurfaceCombine { Average, Minimum, Multiply, Maximum }

/// <summary>Friction and bounciness. All colliders of a surface type share one asset, so decals and footsteps can identify the surface by it.</summary>
public sealed class PhysicsMaterial(string name = "") : IAsset
{
    public static readonly PhysicsMaterial Default = new("Default");

    public readonly string name = name;
    /// <summary>The friction coefficient: 0 is ice, 1 is rubber.</summary>
    public float friction = 0.6f;
    /// <summary>The coefficient of restitution, 0 to 1.</summary>
    public float bounciness;
    public SurfaceCombine frictionCombine = SurfaceCombine.Average, bounceCombine = SurfaceCombine.Average;

    internal static float Friction(PhysicsMaterial a, PhysicsMaterial b) => Combine(a.friction, b.friction, a.frictionCombine, b.frictionCombine);
    internal static float Bounciness(PhysicsMaterial a, PhysicsMaterial b) => Combine(a.bounciness, b.bounciness, a.bounceCombine, b.bounceCombine);

    private static float Combine(float a, float b, SurfaceCombine modeA, SurfaceCombine modeB) => (SurfaceCombine)Math.Max((int)modeA, (int)modeB) switch
    {
        SurfaceCombine.Average => (a + b) / 2,
        SurfaceCombine.Minimum => MathF.Min(a, b),
        SurfaceCombine.Multiply => a * b,
        _ => MathF.Max(a, b),
    };

    /// <summary>Name and type, so two materials of the same name give the same string.</summary>
    public override string ToString() => $"{name} ({nameof(PhysicsMaterial)})";
}
