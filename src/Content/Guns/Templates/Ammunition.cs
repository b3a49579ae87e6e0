using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Guns;

/// <summary>Templates of projectiles, cases and muzzle flashes.</summary>
internal static class Ammunition
{
    private const float ShellLife = 10, PelletRadius = 4.2f, MaxPistolCaseLength = 34, TurnsPerSecond = 6;
    /// <summary>From an arrow's nock, where its model begins, to the point up to which it goes into what it hits, in metres.</summary>
    private const float ArrowBehind = 0.32f;
    private static readonly PhysicsMaterial Brass = new("Brass") { bounciness = 0.45f, friction = 0.35f, bounceCombine = SurfaceCombine.Maximum };

    /// <summary>Registers one gun's projectile, spent case and live cartridge.</summary>
    public static void Register(GunID id)
    {
        Assets.RegisterTemplate($"Bullets/{id}", () => Bullet(id));
        for (int i = 0; i < (GameTables.Shipped.PartKits[id].Category(PART_CATEGORY.ARROW)?.GunParts.Count ?? 0); i++)
        {
            int arrow = i;
            Assets.RegisterTemplate($"Arrows/{id}/{i}", () => Bullet(id, arrow));
        }
        Assets.RegisterTemplate($"Shells/{id}", () => Shell(id, spent: true));
        Assets.RegisterTemplate($"Cartridges/{id}", () => Shell(id, spent: false));
    }

    private const string StandardFlashAddress = "Flashes/Standard", HeavyFlashAddress = "Flashes/Heavy", SuppressedFlashAddress = "Flashes/Suppressed";

    /// <summary>Registers what all guns share: collision layers, tracer, grenade and muzzle flashes.</summary>
    public static void RegisterShared()
    {
        GameLayers.Name();
        BulletTracer.Register();
        LaunchedGrenade.Register();
        Flash(StandardFlashAddress, ShotEffects.MuzzleFlash);
        Flash(HeavyFlashAddress, ShotEffects.HeavyFlash);
        Flash(SuppressedFlashAddress, ShotEffects.SuppressedShot);

        static void Flash(string address, string effect) => Assets.RegisterTemplate(address, () =>
        {
            SceneObject flash = Assets.Instantiate(effect);
            flash.AddComponent<ParticleGroupObject>().particles = [flash.GetComponent<ParticleSystem>()!];
            return flash;
        });
    }

    public static ParticleGroupObject SuppressedFlash => FlashAt(SuppressedFlashAddress);
    /// <summary>The muzzle flash of a build. A bow and a blade have none.</summary>
    public static ParticleGroupObject? FlashOf(GunBuild build)
    {
        if (!GunTraits.Of(build.Gun).IsFirearm) return null;
        int muzzle = build[PART_CATEGORY.MUZZLE].Index;
        bool isSuppressed = muzzle >= 0 && GameTables.Shipped.PartKits[build.Gun].Category(PART_CATEGORY.MUZZLE)!.GunParts[muzzle].Quiet;
        return isSuppressed ? SuppressedFlash : FlashOf(build.Gun);
    }
    private static ParticleGroupObject FlashOf(GunID id) => FlashAt(GunKits.All[id].Calibre.IsPowerful ? HeavyFlashAddress : StandardFlashAddress);
    private static ParticleGroupObject FlashAt(string address) => Assets.Load<SceneObject>(address).GetComponent<ParticleGroupObject>()!;

    /// <summary>Range of the ejection impulse, which gives a case about 4 m/s.</summary>
    public static readonly Vector2 EjectForce = new(0.035f, 0.055f);

    public static PhysicsBullet BulletOf(GunID id) => Assets.Load<SceneObject>($"Bullets/{id}").GetComponent<PhysicsBullet>()!;
    /// <summary>The projectile of one of a gun's arrow parts.</summary>
    public static PhysicsBullet ArrowOf(GunID id, int part) => Assets.Load<SceneObject>($"Arrows/{id}/{part}").GetComponent<PhysicsBullet>()!;
    public static BulletShell CaseOf(GunID id) => Assets.Load<SceneObject>($"Shells/{id}").GetComponent<BulletShell>()!;

    /// <summary>Assigns projectile, cases and muzzle flash to a gun's template.</summary>
    public static void Load(GunObject gun)
    {
        GunID id = gun.itemID;
        gun.bullet = BulletOf(id);
        if (gun.partsCategories.Exists(static kind => kind.gunParts.Exists(static part => part.secondaryFireMode)))
            gun.secondaryBullet = Assets.Load<SceneObject>(LaunchedGrenade.Address).GetComponent<PhysicsProjectile>();
        if (!GunTraits.Of(id).IsFirearm) return;
        gun.ownMuzzleParticle = FlashOf(id);
        gun.shellUnused = Assets.Load<SceneObject>($"Cartridges/{id}").GetComponent<BulletShell>();
        // A revolver keeps its cases until it is opened.
        if (gun.simulator is GunSimulator_Revolver revolver) revolver.spentCase = CaseOf(id);
        else
        {
            gun.shellUsed.Add(new() { shell = CaseOf(id), ejectPoint = gun.ejectPoint, ejectForce = EjectForce });
            gun.chamber = new SceneObject("Chamber", gun.body).transform;
            (gun.bulletAnimObj, gun.emptyBulletAnimObj) = (Chambered(gun, gun.shellUnused!), Chambered(gun, CaseOf(id)));
        }
    }

    /// <summary>The mesh of what the gun ejects, with its rim on the bolt face.</summary>
    private static SceneObject Chambered(GunObject gun, BulletShell shell)
    {
        MeshRenderer ejected = shell.GetComponent<MeshRenderer>()!, held = new SceneObject(shell.name, gun.chamber).AddComponent<MeshRenderer>();
        (held.mesh, held.sharedMaterial) = (ejected.mesh, ejected.sharedMaterial);
        held.transform.localPosition = new(0, 0, GunKits.All[gun.itemID].Calibre.CaseLength / 2000);
        held.sceneObject.SetActive(false);
        return held.sceneObject;
    }

    private static SceneObject Bullet(GunID id, int arrow = 0)
    {
        GunEntry gun = GameTables.Shipped.Gun(id);
        Calibre calibre = GunKits.All[id].Calibre;
        var bullet = new SceneObject(id + " Bullet") { tag = TNC.Bullet, layer = GameLayers.PhysicsShell };
        var body = bullet.AddComponent<Rigidbody>();
        (body.useGravity, body.collisionDetectionMode) = (false, CollisionDetectionMode.Continuous);
        bullet.AddComponent<SphereCollider>().radius = (gun.Category == GUN_CATEGORY.SHOTGUN ? PelletRadius : calibre.Bullet) / 1000;
        var flight = bullet.AddComponent<PhysicsBullet>();
        (flight.Damage, flight.Speed, flight.bulletAliveDuration) = (gun.BaseStats.Damage, gun.BaseStats.Range * 10, gun.BulletAliveDuration);
        flight.SetBulletItem(new BulletItem
        {
            itemName = gun.DisplayName,
            damage = gun.BaseStats.Damage, impactImpulse = calibre.Impulse, decalMapping = Assets.Load<DecalMapping>(ImpactMarks.Address),
        });
        if (!GunTraits.Of(id).IsFirearm)
        {
            var camo = bullet.AddComponent<BulletCamo>();
            (flight.bulletCamo, flight.bulletRemain, camo.knifeBullet) = (camo, true, true);
            if (GunTraits.Of(id).IsThrown) MakeThrown(id, bullet, camo);
            else
            {
                camo.arrow = GunTemplates.Model(id, PART_CATEGORY.ARROW, arrow, bullet.transform);
                camo.arrow.transform.localPosition = new(0, 0, -ArrowBehind);
            }
            return bullet;
        }
        bullet.AddComponent<BulletTracer>();
        float radius = calibre.Bullet, length = calibre.BulletLength;
        Draw(bullet, part => part.Lathe(GunMaterials.Copper, $"0,0 0,{radius} {length * 0.4f},{radius}:{length} {length},0.4 {length},0", 8));
        return bullet;
    }

    private static void MakeThrown(GunID id, SceneObject bullet, BulletCamo camo)
    {
        IReadOnlyList<PartCategoryEntry> parts = GameTables.Shipped.PartKits[id].Categories;
        (PART_CATEGORY blade, PART_CATEGORY hilt) = (parts[0].PartCategory, parts[1].PartCategory);
        // It tumbles end over end; a hit rewinds the clip, so it sticks edge first.
        var tumbling = new SceneObject("Tumble", bullet.transform);
        Animator spin = bullet.GetComponent<PhysicsBullet>()!.bulletAnimator = tumbling.AddComponent<Animator>();
        (spin.controller, spin.speed) = (new AnimatorController("Thrown Blade"), TurnsPerSecond);
        spin.controller.Layer().State("Tumble", new AnimationClip("Tumble", 1, loop: true)
            .Drive("", static (node, turns) => node.transform.localRotation = Angles.ToRotation(turns * 360, 0, 0), Curve.Linear()));
        camo.bladeParent = new SceneObject("Blades", tumbling.transform).transform;
        camo.hiltParent = new SceneObject("Hilts", tumbling.transform).transform;
        GunTemplates.Models(id, blade, camo.bladeParent);
        foreach (PartModel model in GunTemplates.Models(id, hilt, camo.hiltParent)) model.mountsAt = hilt.ToString();
    }

    private static SceneObject Shell(GunID id, bool spent)
    {
        var shell = new SceneObject(id + (spent ? " Shell" : " Cartridge")) { layer = GameLayers.PhysicsShell };
        var body = shell.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.drag, body.angularDrag, body.collisionDetectionMode) = (0.01f, true, 0.3f, 1.5f, CollisionDetectionMode.Continuous);
        Calibre calibre = GunKits.All[id].Calibre;
        bool isShotgun = GameTables.Shipped.Gun(id).Category == GUN_CATEGORY.SHOTGUN;
        var hull = shell.AddComponent<CapsuleCollider>();
        (hull.radius, hull.height, hull.direction, hull.sharedMaterial) = (calibre.Case / 1000 + Physics.restingDepth, calibre.CaseLength / 1000, 2, Brass);
        if (spent) AddSmoke(shell);
        shell.AddComponent<BulletShell>().maxAngularForce = 40;
        shell.AddComponent<AutoPush>().delay = ShellLife;
        shell.AddComponent<CasingSound>().kind = isShotgun ? "Shotgun" : calibre.CaseLength > MaxPistolCaseLength ? "Rifle" : "Pistol";
        Draw(shell, part => part.At(-calibre.CaseLength / 2, 0, 0, () =>
        {
            if (isShotgun) part.Shell(spent);
            else if (spent) part.EmptyCase(calibre);
            else part.Cartridge(calibre);
        }));
        return shell;
    }

    private static void AddSmoke(SceneObject shell)
    {
        var smoke = shell.AddComponent<TrailRenderer>();
        (smoke.time, smoke.startWidth, smoke.endWidth, smoke.minVertexDistance) = (0.25f, 0.004f, 0.015f, 0.03f);
        (smoke.startColor, smoke.endColor, smoke.intensity) = (new Color(0.8f, 0.75f, 0.7f, 0.12f), Color.clear, 0.4f);
        shell.AddComponent<ShellTrailDisposer>();
    }

    private static void Draw(SceneObject onto, Action<Part> draw)
    {
        var renderer = onto.AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Mesh.From(Detail.Draw(onto.name, draw, coarse: false).Pieces[0].Mesh, onto.name),
            new Material(Shader.lit, onto.name));
    }
}
