using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Game;

/// <summary>The game's own layers, beside those of the shooter framework.</summary>
public static class GameLayers
{
    /// <summary>Bullets and cases in flight. They don't meet each other.</summary>
    public const int PhysicsShell = 28;

    public static void Name()
    {
        LNC.Name();
        Layers.Name(PhysicsShell, "Physics Shell");
        Physics.IgnoreLayerCollision(PhysicsShell, PhysicsShell);
    }
}
