using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Where two colliders touch. The normal points out of the other one's surface.</summary>
public readonly record struct ContactPoint(Vector3 point, Vector3 normal, Collider thisCollider, Collider otherCollider);

/// <summary>A collision from the point of view of one of its colliders.</summary>
public readonly struct Collision(ContactPoint contact, Vector3 relativeVelocity)
{
    /// <summary>The first point of the contact.</summary>
    public ContactPoint contact { get; } = contact;
    /// <summary>The other collider's velocity relative to this one, just before the contact.</summary>
    public Vector3 relativeVelocity { get; } = relativeVelocity;

    public Collider collider => contact.otherCollider;
    public Rigidbody? rigidbody => collider.attachedRigidbody;
    /// <summary>The other rigidbody's transform, or the other collider's if it has none.</summary>
    public Transform transform => rigidbody is { } body ? body.transform : collider.transform;
    public SceneObject sceneObject => transform.sceneObject;
}

// Collision callbacks. A component receives them for its own object's colliders and, next to a Rigidbody, for all of that body's. They are sent to both sides
// after the physics step and may change anything. Disabled components receive none.
public interface ICollisionEnter { void OnCollisionEnter(Collision collision); }
public interface ICollisionExit { void OnCollisionExit(Collider other); }
public interface ITriggerEnter { void OnTriggerEnter(Collider other); }
/// <summary>Called in every physics step while the overlap lasts.</summary>
public interface ITriggerStay { void OnTriggerStay(Collider other); }
public interface ITriggerExit { void OnTriggerExit(Collider other); }
