namespace Tolerance.Game;

/// <summary>A collider of its own, such as a handle or a lid, that reports contacts to the destructible to which it belongs.</summary>
public sealed class FractureCollider : Component, ICollisionEnter
{
    public FractureParent? parentRef;
    public void OnCollisionEnter(Collision collision) => parentRef?.OnContact(collision);
}
