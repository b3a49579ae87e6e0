using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Guns;

/// <summary>What guns fire and throw out.</summary>
internal static class Ammunition
{
    private const float ShellLife = 4;

    /// <summary>Radius and length of the case, radius and length of the bullet, in millimetres.</summary>
    private readonly record struct Calibre(float Case, float CaseLength, float Bullet, float BulletLength);

    private static Calibre CalibreOf(GunID id) => id switch
    {
        GunID.M2010 => new(6.8f, 67, 3.9f, 30),
        GunID.SCAR or GunID.G3 => new(6, 51, 3.9f, 28),
        GunID.SVD => new(6.2f, 54, 3.95f, 27),
        GunID.AK or GunID.MK47 => new(5.7f, 39, 3.95f, 20),
        GunID.MB590 => new(10.2f, 60, 9.4f, 2),
        GunID.MARLIN => new(6.4f, 52, 5.7f, 18),
        GunID.DEAGLE => new(6.9f, 33, 6.3f, 14),
        GunID.GP100 => new(4.8f, 33, 4.5f, 11),
        GunID.M1911 or GunID.KRV => new(6, 23, 5.7f, 13),
        _ when GameTables.Shipped.Gun(id).Category is GUN_CATEGORY.SUB_MG or GUN_CATEGORY.PISTOL => new(4.95f, 19, 4.5f, 12),
        _ => new(4.8f, 45, 2.85f, 20),
    };

    /// <summary>Makes the projectile and the cases of one gun known.</summary>
    public static void Register(GunID id)
    {
        Assets.RegisterTemplate($"Bullets/{id}", () => Bullet(id));
        Assets.RegisterTemplate($"Shells/{id}", () => Shell(id, spent: true));
        Assets.RegisterTemplate($"Cartridges/{id}", () => Shell(id, spent: false));
    }

    private const string LoudFlash = "Flashes/Loud", MutedFlash = "Flashes/Muted";

    /// <summary>Makes the flashes known that all guns share.</summary>
    public static void RegisterFlashes()
    {
        Flash(LoudFlash, ShotEffects.MuzzleFlash);
        Flash(MutedFlash, ShotEffects.MutedShot);

        static void Flash(string address, string effect) => Assets.RegisterTemplate(address, () =>
        {
            SceneObject flash = Assets.Instantiate(effect);
            flash.AddComponent<ParticleGroupObject>().particles = [flash.GetComponent<ParticleSystem>()!];
            return flash;
        });
    }

    public static ParticleGroupObject FlashOf(bool muted) => Assets.Load<SceneObject>(muted ? MutedFlash : LoudFlash).GetComponent<ParticleGroupObject>()!;

    /// <summary>Gives a gun's template what it fires.</summary>
    public static void Load(GunObject gun)
    {
        GunID id = gun.itemID;
        gun.bullet = Assets.Load<SceneObject>($"Bullets/{id}").GetComponent<PhysicsBullet>();
        if (id is GunID.COMBATKNIFE or GunID.TOMAHAWK or GunID.CROSSBOW) return;
        gun.ownMuzzleParticle = FlashOf(muted: false);
        gun.shellUnused = Assets.Load<SceneObject>($"Cartridges/{id}").GetComponent<BulletShell>();
        // A revolver keeps its cases until it is opened.
        if (id != GunID.GP100)
            gun.shellUsed.Add(new() { shell = Assets.Load<SceneObject>($"Shells/{id}").GetComponent<BulletShell>(), ejectPoint = gun.ejectPoint, ejectForce = new(0.035f, 0.055f) });
        if (id == GunID.M2010) gun.shellEjectDelay = 0.65f; // with the bolt
    }

    private static SceneObject Bullet(GunID id)
    {
        var bullet = new SceneObject(id + " Bullet") { tag = TNC.Bullet };
        var body = bullet.AddComponent<Rigidbody>();
        (body.useGravity, body.collisionDetectionMode) = (false, CollisionDetectionMode.Continuous);
        bullet.AddComponent<SphereCollider>().radius = 0.012f;
        var flight = bullet.AddComponent<PhysicsBullet>();
        if (id is GunID.COMBATKNIFE or GunID.TOMAHAWK or GunID.CROSSBOW)
        {
            var camo = bullet.AddComponent<BulletCamo>();
            (flight.bulletCamo, flight.bulletRemain) = (camo, true);
            if (id == GunID.CROSSBOW) camo.arrow = GunTemplates.Models(id, PART_CATEGORY.ARROW, bullet.transform)[0];
            else MakeThrown(id, bullet, camo);
            return bullet;
        }
        Calibre calibre = CalibreOf(id);
        Draw(bullet, part => part.Lathe(Shelf.Copper, FormattableString.Invariant($"0,0 0,{calibre.Bullet} {calibre.BulletLength * 0.4f},{calibre.Bullet}:{calibre.BulletLength} {calibre.BulletLength},0.4 {calibre.BulletLength},0"), 8));
        return bullet;
    }

    private static void MakeThrown(GunID id, SceneObject bullet, BulletCamo camo)
    {
        (PART_CATEGORY blade, PART_CATEGORY hilt) = id == GunID.TOMAHAWK ? (PART_CATEGORY.HEAD, PART_CATEGORY.HAFT) : (PART_CATEGORY.BLADE, PART_CATEGORY.HILT);
        camo.knifeBullet = true;
        camo.bladeParent = new SceneObject("Blades", bullet.transform).transform;
        camo.hiltParent = new SceneObject("Hilts", bullet.transform).transform;
        GunTemplates.Models(id, blade, camo.bladeParent);
        foreach (PartModel model in GunTemplates.Models(id, hilt, camo.hiltParent)) model.mountsAt = hilt.ToString();
    }

    private static SceneObject Shell(GunID id, bool spent)
    {
        var shell = new SceneObject(id + (spent ? " Shell" : " Cartridge"));
        var body = shell.AddComponent<Rigidbody>();
        (body.mass, body.interpolate) = (0.01f, true);
        Calibre calibre = CalibreOf(id);
        var hull = shell.AddComponent<CapsuleCollider>();
        (hull.radius, hull.height, hull.direction) = (calibre.Case / 1000, calibre.CaseLength / 1000, 2);
        shell.AddComponent<BulletShell>();
        shell.AddComponent<AutoPush>().delay = ShellLife;
        Draw(shell, part => part.At(-calibre.CaseLength / 2, 0, 0, () =>
        {
            if (id == GunID.MB590) part.Shell(spent);
            else if (spent) part.EmptyCase(calibre.Case, calibre.CaseLength, calibre.Bullet);
            else part.Cartridge(calibre.Case, calibre.CaseLength, calibre.Bullet, calibre.BulletLength);
        }));
        return shell;
    }

    private static void Draw(SceneObject onto, Action<Part> draw)
    {
        var renderer = onto.AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Mesh.From(Detail.Draw(onto.name, draw, coarse: false).Pieces[0].Mesh, onto.name), new Material(Shader.lit, onto.name));
    }
}
