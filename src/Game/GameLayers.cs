using VantorFPSRuntime.CoreModules;

namespace Tolerance.Game;

/// <summary>The game's own layers, in addition to those of the shooter framework.</summary>
public static class GameLayers
{
    /// <summary>Bullets and casings in flight. They don't collide with each other.</summary>
    public const int PhysicsShell = 28;
    /// <summary>Static scenery far behind a displayed object. It is rendered once and cached, and the object is drawn over it.</summary>
    public const int Backdrop = 30;

    public static void Name()
    {
        LNC.EnsureRegistered();
        Layers.Name(PhysicsShell, "Physics Shell");
        Layers.Name(Backdrop, "Backdrop");
        Physics.IgnoreLayerCollision(PhysicsShell, PhysicsShell);
    }
}
