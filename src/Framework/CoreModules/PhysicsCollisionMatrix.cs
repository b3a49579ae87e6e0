namespace VantorFPSRuntime.CoreModules.PhysicsEngine;

/// <summary>The collision mask of each layer, cached on first use.</summary>
public static class PhysicsCollisionMatrix
{
    private static readonly Dictionary<int, int> masksByLayer = Enumerable.Range(0, Layers.Count).ToDictionary(layer => layer, layer =>
        Enumerable.Range(0, Layers.Count).Where(other => !Physics.GetIgnoreLayerCollision(layer, other)).Aggregate(0, (mask, other) => mask | 1 << other));

    public static int LoadMaskForLayer(int layer) => masksByLayer[layer];
}
