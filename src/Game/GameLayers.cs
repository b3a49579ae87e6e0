using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Game;

/// <summary>The game's own layers, beside those of the shooter framework.</summary>
public static class GameLayers
{
    /// <summary>Bullets and cases in flight. They don't meet each other.</summary>
    public const int PhysicsShell = 28;
    /// <summary>What stands still far behind a thing on show. It is drawn once, and the thing over it.</summary>
    public const int Backdrop = 30;

    public static void Name()
    {
        LNC.Name();
        Layers.Name(PhysicsShell, "Physics Shell");
        Layers.Name(Backdrop, "Backdrop");
        Physics.IgnoreLayerCollision(PhysicsShell, PhysicsShell);
    }
}
