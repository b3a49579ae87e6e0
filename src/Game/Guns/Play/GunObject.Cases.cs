using System.Numerics;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Game.Guns;

/// <summary>What a gun throws out.</summary>
public sealed partial class GunObject
{
    /// <summary>The spent case of each port flies.</summary>
    public void ThrowCases()
    {
        ToggleEmptyBulletAnimObj(false);
        foreach (ShellEjectData port in shellUsed)
        {
            Vector3 from = transform.TransformPoint(port.ejectPoint.localPosition), way = transform.TransformPoint(port.ejectDir) - from;
            Vector3 tilted = way + new Vector3(Chance.Range(-5f, 5), Chance.Range(10f, 25), 0);
            Quaternion turn = Angles.Look(tilted, Vector3.UnitY) * Angles.ToRotation(0, 90, 0);
            if (PoolSingleton.GetRuntimeInstance()?.CreateOrPop<BulletShell>(port.shell, from, turn) is not { } shell) continue;
            if (shell.GetRigidbody() is { } body) (body.velocity, body.angularVelocity) = (default, default);
            shell.Throw(way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) : default, Chance.Range(port.ejectForce.X, port.ejectForce.Y));
        }
    }
}
