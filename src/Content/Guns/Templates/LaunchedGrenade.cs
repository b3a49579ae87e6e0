using System.Collections;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Geometry;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Guns;

/// <summary>The under-barrel launcher's grenade: it flies in an arc and explodes on impact.</summary>
internal static class LaunchedGrenade
{
    public const string Address = "Bullets/Grenade";
    private const float Radius = 20, MetresPerSecond = 58, BlastRadius = 6.5f;

    public static readonly Lazy<Mesh> GrenadeMesh = new(() => Props.Draw("Grenade 40", Draw));

    public static void Register() => Assets.RegisterTemplate(Address, Make);

    private static SceneObject Make()
    {
        var shell = new SceneObject("Launched Grenade") { tag = TNC.Bullet, layer = GameLayers.PhysicsShell };
        var body = shell.AddComponent<Rigidbody>();
        (body.mass, body.useGravity, body.interpolate, body.collisionDetectionMode) = (1, true, true, CollisionDetectionMode.Continuous);
        shell.AddComponent<SphereCollider>().radius = Radius / 1000;
        var flight = shell.AddComponent<GrenadeProjectile>();
        (flight.Speed, flight.bulletAliveDuration, flight.coverageRadius) = (MetresPerSecond, 8, BlastRadius);
        flight.distanceSettings = [new(new(0, 2), 160, 40, 0.6f), new(new(2, 4), 95, 25, 0.5f), new(new(4, BlastRadius), 35, 10, 0.3f)];
        flight.projectileMesh = Props.Put(shell, "Form", GrenadeMesh.Value, Props.Plain).sceneObject;
        flight.explosionEffect = Assets.Instantiate(ShotEffects.Explosion, shell.transform).GetComponent<ParticleSystem>();
        var bang = shell.AddComponent<AudioSource>();
        (bang.clip, bang.positional) = (Assets.Load<AudioClip>("Sounds/explosionGrenade"), true);
        // A smoke trail shows the trajectory.
        var smoke = shell.AddComponent<TrailRenderer>();
        (smoke.time, smoke.startWidth, smoke.endWidth, smoke.minVertexDistance) = (0.6f, 0.02f, 0.14f, 0.2f);
        (smoke.startColor, smoke.endColor, smoke.intensity) = (new Color(0.8f, 0.78f, 0.74f, 0.4f), Color.clear, 0.6f);
        shell.AddComponent<ShellTrailDisposer>();
        return shell;
    }

    /// <summary>Along x, its middle at 0.</summary>
    private static void Draw(Part part)
    {
        part.Lathe(GunMaterials.Brass, "-26,0 -26,20:1 -6,20 -6,0", 24);
        part.Lathe(GunMaterials.Anodised, "-6,19.2 8,19.2:1 8,0", 24);
        part.Lathe(new Substance(0xFFC9A23E, 0.2f, 0.5f, Grain.Fine, 0.2f), "8,18.6 14,18.6:10 30,9:6 33,0", 24);
    }

    /// <summary>Adds camera shake to the explosion.</summary>
    private sealed class GrenadeProjectile : PhysicsProjectile
    {
        public override IEnumerator Explode()
        {
            Shockwave.From(transform.position);
            return base.Explode();
        }
    }
}
