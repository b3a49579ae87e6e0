namespace Tolerance.Game;

/// <summary>One of the barrels; it counts what the player's bullets hit it with.</summary>
public sealed class EasterEggBarrel : Component, ICollisionEnter
{
    public int order;

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.layer == GameLayers.PhysicsShell) EasterEggManager.instance?.OnBarrelHit(order);
    }
}
