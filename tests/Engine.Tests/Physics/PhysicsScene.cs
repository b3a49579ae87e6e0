using System.Numerics;

namespace Tolerance.Engine.Tests;

/// <summary>Builds the bodies and obstacles of the physics tests.</summary>
internal static class PhysicsScene
{
    public static SceneObject Box(Vector3 at, Vector3 size, string name = "Box")
    {
        var box = new SceneObject(name);
        box.transform.position = at;
        box.AddComponent<BoxCollider>().size = size;
        return box;
    }

    public static Rigidbody Ball(Vector3 at, float radius = 0.5f, string name = "Ball")
    {
        var ball = new SceneObject(name);
        ball.transform.position = at;
        ball.AddComponent<SphereCollider>().radius = radius;
        return ball.AddComponent<Rigidbody>();
    }

    public static Rigidbody Bullet(Vector3 at, Vector3 velocity)
    {
        Rigidbody bullet = Ball(at, 0.005f, "Bullet");
        bullet.collisionDetectionMode = CollisionDetectionMode.Continuous;
        bullet.useGravity = false;
        bullet.velocity = velocity;
        return bullet;
    }
}

internal sealed class ContactRecorder : Component, ICollisionEnter, ICollisionExit, ITriggerEnter, ITriggerStay, ITriggerExit
{
    public readonly List<Collision> Hits = [];
    public readonly List<string> Notes = [];
    public int Stays;
    public Action<Collision>? Then;

    public void OnCollisionEnter(Collision collision) { Hits.Add(collision); Notes.Add("hit " + collision.sceneObject.name); Then?.Invoke(collision); }
    public void OnCollisionExit(Collider other) => Notes.Add("left " + other.name);
    public void OnTriggerEnter(Collider other) => Notes.Add("in " + other.name);
    public void OnTriggerStay(Collider other) => Stays++;
    public void OnTriggerExit(Collider other) => Notes.Add("out " + other.name);
}
