using System.Collections;
using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Showroom;

/// <summary>Turns a rifle on its mount from target to target and fires a burst at each.</summary>
internal sealed class BenchGun : Component
{
    private const float SecondsPerShot = 60f / 800, TurnPerSecond = 5;
    private const int ShotsInBurst = 6;
    public static readonly Vector3 Muzzle = new(0, 0, 0.31f);
    private static readonly Vector3 Port = new(0.02f, 0.005f, -0.22f);

    public Transform[] targets = [];
    /// <summary>Moves back and up with each shot.</summary>
    public Transform recoilNode = null!;
    public ParticleSystem flash = null!;

    private readonly RecoilPattern recoil = new()
    {
        recoil = [new(0.25f, 1.1f), new(-0.35f, 0.9f), new(0.45f, 0.8f), new(-0.2f, 0.9f)],
        shakeSettings = new(0.006f, 0.35f, 22, 4),
    };
    private SceneObject flashLight = null!;
    private Vector3 aim;
    private Vector2 kick;
    private float push, flashLeft;

    protected override void Start()
    {
        flashLight = flash.GetComponentInChildren<Light>(includeInactive: true)!.sceneObject;
        aim = transform.position + Vector3.UnitZ * 5;
        StartRoutine(WorkThroughTargets());
    }

    private IEnumerator WorkThroughTargets()
    {
        for (int i = 0; ; i = (i + 1) % (targets.Length + 1))
        {
            aim = i < targets.Length ? targets[i].position : new(Rng.Range(-0.6f, 0.5f), Rng.Range(1.9f, 2.5f), 6.6f); // the wall is a target too
            yield return new WaitSeconds(0.5f);
            int index = -1;
            for (int shot = 0; shot < ShotsInBurst; shot++)
            {
                Fire(recoil.FetchRecoil(ref index));
                yield return new WaitSeconds(SecondsPerShot);
            }
        }
    }

    private void Fire(Vector2 kicked)
    {
        PoolManager pool = PoolSingleton.GetRuntimeInstance()!;
        Vector3 from = recoilNode.TransformPoint(Muzzle), direction = Vector3.Normalize(recoilNode.forward + Rng.InsideUnitSphere * 0.004f);
        pool.CreateOrPop<PhysicsBullet>(Ammunition.BulletOf(GunID.M4), from, Angles.Look(direction, Vector3.UnitY), pool.transform)!.ApplySpeed(direction);
        Vector3 sideways = Vector3.Normalize(recoilNode.right + recoilNode.up * Rng.Range(0.35f, 0.7f) - recoilNode.forward * Rng.Range(0.1f, 0.4f));
        pool.CreateOrPop<BulletShell>(Ammunition.CaseOf(GunID.M4), recoilNode.TransformPoint(Port), recoilNode.rotation)!
            .Throw(sideways, Rng.Range(Ammunition.EjectForce.X, Ammunition.EjectForce.Y));
        CameraShaker.Shake(new BounceShake(recoil.shakeSettings));
        if (Assets.Has("Sounds/m4FireSFX")) AudioSource.PlayAt(Assets.Load<AudioClip>("Sounds/m4FireSFX"), from);
        kick += kicked;
        push = 0.022f;
        flash.Play();
        flashLight.SetActive(true);
        flashLeft = 0.03f;
    }

    protected override void Update()
    {
        Quaternion wanted = Angles.Look(aim - transform.position, Vector3.UnitY);
        transform.rotation = Quaternion.Slerp(transform.rotation, wanted, MathF.Min(Time.deltaTime * TurnPerSecond, 1));
        if (flashLeft > 0 && (flashLeft -= Time.deltaTime) <= 0) flashLight.SetActive(false);
        float stay = MathF.Exp(-Time.deltaTime * 14);
        (kick, push) = (kick * stay, push * stay);
        recoilNode.SetLocalPose(new(0, 0, -push), Angles.ToRotation(-kick.Y, kick.X, 0));
    }
}
