using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Global physics settings and scene queries.</summary>
public static partial class Physics
{
    internal static readonly Simulation Simulation = new();
    private static readonly int[] meets = new int[Layers.Count];

    /// <summary>The penetration allowed at rest, in metres. Anything thinner needs an oversized collider.</summary>
    public const float restingDepth = 0.01f / Units.PerMetre;

    public static Vector3 gravity;
    /// <summary>What <see cref="TriggerQuery.Global"/> means.</summary>
    public static bool queriesHitTriggers;

    static Physics()
    {
        ResetSettings();
        World.Use(Simulation);
    }

    internal static void ResetSettings()
    {
        gravity = new(0, -9.81f, 0);
        queriesHitTriggers = true;
        Array.Fill(meets, Layers.All);
    }

    public static void IgnoreLayerCollision(int a, int b, bool ignore = true)
    {
        Set(a, b);
        Set(b, a);
        void Set(int one, int other) => meets[one] = ignore ? meets[one] & ~(1 << other) : meets[one] | 1 << other;
    }
    public static bool GetIgnoreLayerCollision(int a, int b) => (meets[a] & 1 << b) == 0;

    /// <summary>Makes two colliders ignore each other, regardless of their layers.</summary>
    public static void IgnoreCollision(Collider a, Collider b, bool ignore = true)
    {
        Set(a, b);
        Set(b, a);
        void Set(Collider one, Collider other) { if (ignore) (one.Strangers ??= []).Add(other); else one.Strangers?.Remove(other); }
    }

    internal static bool MayTouch(Collider a, Collider b) =>
        (meets[a.sceneObject.layer] & 1 << b.sceneObject.layer) != 0 && a.Body != b.Body && a.Strangers?.Contains(b) != true;

    /// <summary>Applies transform changes to the solver now. Steps and casts do so automatically.</summary>
    public static void SyncTransforms() => Simulation.Sync();
}
