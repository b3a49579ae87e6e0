using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Global physics settings and scene queries.</summary>
public static partial class Physics
{
    internal static readonly Simulation Simulation = new();
    private static readonly int[] layerMatrix = new int[Layers.Count];

    /// <summary>The penetration allowed at rest, in metres. Anything thinner needs an oversized collider.</summary>
    public const float restingDepth = 0.01f / SolverUnits.PerMetre;

    public static Vector3 gravity;
    /// <summary>What <see cref="TriggerQuery.Global"/> means.</summary>
    public static bool queriesHitTriggers;

    static Physics()
    {
        ResetSettings();
        World.AddModule(Simulation);
    }

    internal static void ResetSettings()
    {
        gravity = new(0, -9.81f, 0);
        queriesHitTriggers = true;
        Array.Fill(layerMatrix, Layers.All);
    }

    public static void IgnoreLayerCollision(int a, int b)
    {
        layerMatrix[a] &= ~(1 << b);
        layerMatrix[b] &= ~(1 << a);
    }
    public static bool GetIgnoreLayerCollision(int a, int b) => (layerMatrix[a] & 1 << b) == 0;

    /// <summary>Makes two colliders ignore each other, regardless of their layers.</summary>
    public static void IgnoreCollision(Collider a, Collider b, bool ignore = true)
    {
        Set(a, b);
        Set(b, a);
        void Set(Collider one, Collider other) { if (ignore) (one.Ignored ??= []).Add(other); else one.Ignored?.Remove(other); }
    }

    internal static bool CanCollide(Collider a, Collider b) =>
        (layerMatrix[a.sceneObject.layer] & 1 << b.sceneObject.layer) != 0 && a.Body != b.Body && a.Ignored?.Contains(b) != true;

    /// <summary>Applies transform changes to the solver now. Steps and casts do so automatically.</summary>
    public static void SyncTransforms() => Simulation.Sync();
}
