using System.Collections;
using System.Numerics;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Game.Guns;

/// <summary>Case ejection.</summary>
public sealed partial class GunObject
{
    /// <summary>Ejects a spent case from each port.</summary>
    public void ThrowCases()
    {
        ToggleEmptyBulletAnimObj(false);
        foreach (ShellEjectData port in shellUsed) Throw(port.shell, port);
    }

    /// <summary>Ejects a shot's cases once the action opens, for a gun that no <see cref="ShootingSystem"/> fires.</summary>
    public void ThrowShotCases()
    {
        if (gunshotClip is null) StartRoutine(ThrowCasesAfter(shellEjectDelay));
        // The clip of a bolt ejects by itself; a pump or lever is back halfway through its clip.
        else if (GunTraits.Of(itemID).LoadsSingleRounds) StartRoutine(ThrowCasesAfter(gunshotClip.length / 2));
    }

    private IEnumerator ThrowCasesAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        ThrowCases();
    }

    /// <summary>Ejects a live round through the first port.</summary>
    public void ThrowCartridge() { if (shellUsed.Count > 0) Throw(shellUnused, shellUsed[0]); }

    /// <summary>Cases leave the port at different angles.</summary>
    private static Vector3 RandomizeDirection(Vector3 _dir) => _dir + new Vector3(Rng.Range(-5f, 5), Rng.Range(10f, 25), 0);

    private void Throw(BulletShell? template, ShellEjectData port)
    {
        Vector3 from = transform.TransformPoint(port.ejectPoint.localPosition), direction = transform.TransformPoint(port.ejectDir) - from;
        Quaternion rotation = Angles.Look(RandomizeDirection(direction), Vector3.UnitY) * Angles.ToRotation(0, 90, 0);
        if (PoolSingleton.GetRuntimeInstance()?.CreateOrPop<BulletShell>(template, from, rotation) is not { } shell) return;
        if (shell.GetRigidbody() is { } body) (body.velocity, body.angularVelocity) = (default, default);
        shell.Throw(direction.LengthSquared() > 1e-10f ? Vector3.Normalize(direction) : default, Rng.Range(port.ejectForce.X, port.ejectForce.Y));
    }
}
