namespace Tolerance.Game;

/// <summary>A barrel of the easter egg; reports bullet hits to the manager.</summary>
public sealed class EasterEggBarrel : Component, ICollisionEnter
{
    public int order;

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.layer == GameLayers.PhysicsShell) EasterEggManager.instance?.OnBarrelHit(order);
    }
}
