using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Where two colliders touch. The normal points out of the other one's surface.</summary>
public readonly record struct ContactPoint(Vector3 point, Vector3 normal, Collider thisCollider, Collider otherCollider);

/// <summary>A contact as one of the two parties sees it.</summary>
public readonly struct Collision(ContactPoint contact, Vector3 relativeVelocity)
{
    /// <summary>The first point of the contact.</summary>
    public ContactPoint contact { get; } = contact;
    /// <summary>How the other party came towards this one, in units a second, just before they touched.</summary>
    public Vector3 relativeVelocity { get; } = relativeVelocity;

    public Collider collider => contact.otherCollider;
    public Rigidbody? rigidbody => collider.attachedRigidbody;
    /// <summary>The other party's body, or its collider's own object if it has none.</summary>
    public Transform transform => rigidbody is { } body ? body.transform : collider.transform;
    public SceneObject sceneObject => transform.sceneObject;
}

// What a component implements to hear of touches. It hears of those of its own object's colliders and, next to a Rigidbody, of all the
// body's colliders. Calls come after the physics step, to both parties, and may change anything. A switched-off component hears nothing.
public interface ICollisionEnter { void OnCollisionEnter(Collision collision); }
public interface ICollisionExit { void OnCollisionExit(Collider other); }
public interface ITriggerEnter { void OnTriggerEnter(Collider other); }
/// <summary>Called in every physics step while the touch lasts.</summary>
public interface ITriggerStay { void OnTriggerStay(Collider other); }
public interface ITriggerExit { void OnTriggerExit(Collider other); }
