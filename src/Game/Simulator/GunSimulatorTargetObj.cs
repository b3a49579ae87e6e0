using System.Numerics;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Game;

/// <summary>The simulator's paper target.</summary>
public sealed class GunSimulatorTargetObj : Component, ICollisionEnter
{
    private const float MarkSize = 0.05f;

    public BoxCollider col = null!;
    /// <summary>Moves the target and its frame along the rail.</summary>
    public Transform carrier = null!;

    protected override void Start() => GunSimulatorManager.instance.InitTarget(this);

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.collider.sceneObject.tag == TNC.Bullet) GunSimulatorManager.instance.OnTargetHit(collision.contact.point);
    }

    /// <summary>Where a point lies on the sheet, from 0 to 1 from its lower left corner.</summary>
    public Vector2 PositionOf(Vector3 point)
    {
        Vector3 at = Vector3.Transform(point, col.transform.worldToLocal) - col.center;
        return new(0.5f + at.X / col.size.X, 0.5f + at.Y / col.size.Y);
    }

    /// <summary>Makes a hole with a coloured rim at such a position.</summary>
    public SceneObject Mark(Vector2 position, Color color)
    {
        var hole = new SceneObject("Hit", col.transform) { layer = sceneObject.layer };
        hole.transform.SetLocalPose(col.center + new Vector3(position - new Vector2(0.5f), -0.5f) * col.size, Angles.ToRotation(0, 180, 0));
        var rim = hole.AddComponent<DecalRenderer>();
        (rim.size, rim.color) = (MarkSize, color);
        return hole;
    }

    /// <summary>Removes the bullet holes.</summary>
    public void Renew()
    {
        foreach (PoolObject hole in sceneObject.GetComponentsInChildren<PoolObject>()) hole.Push();
    }
}
