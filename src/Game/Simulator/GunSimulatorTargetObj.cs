using System.Numerics;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Game;

/// <summary>The simulator's paper target.</summary>
public sealed class GunSimulatorTargetObj : Component, ICollisionEnter
{
    public BoxCollider col = null!;
    /// <summary>Moves the target and its frame along the rail.</summary>
    public Transform carrier = null!;

    protected override void Start() => GunSimulatorManager.instance.InitTarget(this);

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.tag != TNC.Bullet) return;
        Vector3 at = Vector3.Transform(collision.contact.point, col.transform.worldToLocal) - col.center;
        GunSimulatorManager.instance.OnTargetHit(new(0.5f + at.X / col.size.X, 0.5f + at.Y / col.size.Y));
    }

    /// <summary>Removes the bullet holes.</summary>
    public void Renew()
    {
        foreach (PoolObject hole in sceneObject.GetComponentsInChildren<PoolObject>()) hole.Push();
    }
}
