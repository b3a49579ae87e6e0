using System.Numerics;
using Tolerance.Content.Sounds;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Guns;

/// <summary>Builds a gun's functional and display templates from its tables and part models.</summary>
internal static class GunTemplates
{
    private const float RifleEyeRelief = 0.165f, PistolEyeRelief = 0.48f, AimSeconds = 0.2f;
    private const float IronSightFov = 50, DotSightFov = 48, ScopeFov = 40;

    /// <summary>The parent of all parts; clips animate it to move the whole gun in the hands.</summary>
    public const string Body = "Body";

    public static SceneObject Live(GunID id)
    {
        GunEntry entry = GameTables.Shipped.Gun(id);
        var root = new SceneObject(id.ToString());
        var gun = root.AddComponent<GunObject>();
        (gun.itemID, gun.displayName, gun.category, gun.rarity, gun.description) = (id, entry.DisplayName, entry.Category, entry.Rarity, entry.Description);
        gun.firingModes = [.. entry.FiringModes.Select(mode => new GunObject.FiringModeData
        {
            firingMode = mode.FiringMode, burstCount = mode.BurstCount, pelletCount = mode.PelletCount, gunCategory = entry.Category,
            pelletSpreadRange = mode.PelletSpreadRange is { } spread ? new(spread.Low, spread.High) : new(-1, 1),
        })];
        gun.baseStats = new(entry.BaseStats);
        gun.liveStats.reducedHipFireSpread = entry.BaseStats.ReducedHipFireSpread;
        gun.damageFallOffData = [.. entry.DamageFallOffData.Select(step => new Vector2(step.Distance, step.Multiplier))];
        gun.levelXPReqAndUpgradeCost = [.. GameTables.Shipped.Levels(id).Select(step => (step.Cards, step.Cash))];
        (gun.gunADSSpeed, gun.gunADSRotateSpeed, gun.bulletAliveDuration) = (entry.GunADSSpeed, AimSeconds / entry.GunADSSpeed, entry.BulletAliveDuration);
        gun.kicks = entry.RecoilPattern;
        gun.eyeRelief = entry.Category == GUN_CATEGORY.PISTOL ? PistolEyeRelief : RifleEyeRelief;

        gun.mechanism = root.AddComponent<GunMechanism>();
        gun.simulator = (GunSimulator)root.AddComponent(GunKits.All[id].Simulator);
        gun.gunAnim = root.AddComponent<Animator>();
        GunClips clips = GunClips.Of(id);
        gun.gunAnim.controller = clips.Controller;
        (gun.gunshotClip, gun.gunInspectClip, gun.gunBoltClip, gun.gunMagEmptyClip) = (clips.Shot, clips.Inspect, clips.Bolt, clips.Empty);
        gun.emptyInspectClip = clips.InspectEmpty;
        (gun.simulator.anim = root.AddComponent<Animator>()).controller = GunClips.WorkedByHand;
        gun.simulator.anim.enabled = false;
        gun.body = new SceneObject(Body, root.transform).transform;
        gun.throwPoint = gun.firingPoint = gun.muzzlePoint = new SceneObject("Firing Point", gun.body).transform;
        gun.ejectPoint = new SceneObject("Eject Point", root.transform).transform;
        gun.partsCategories = [.. GameTables.Shipped.PartKits[id].Categories.Select(category => Category(gun, category, clips))];
        Ammunition.Load(gun);
        return root;
    }

    private static GunPartCategoryData Category(GunObject gun, PartCategoryEntry entry, GunClips clips)
    {
        var group = new SceneObject(entry.PartCategory.ToString(), gun.body);
        var category = new GunPartCategoryData
        {
            gun = gun, partCategory = entry.PartCategory, removable = entry.Removable, hasSeperateParts = entry.HasSeperateParts,
            seperateObjNames = [.. entry.SeperateObjNames ?? []], defaultActivePartIndex = entry.DefaultActivePartIndex,
        };
        category.workshopSettings = QuickBuildSettings.Of(entry.PartCategory, group);
        for (int i = 0; i < entry.GunParts.Count; i++)
        {
            GunPartData part = LivePart(category, entry, entry.GunParts[i]);
            if (entry.PartCategory == PART_CATEGORY.ARROW) part.arrowPrefab = Ammunition.ArrowOf(gun.itemID, i);
            if (entry.PartCategory == PART_CATEGORY.MUZZLE) part.customFiringSFX = MuzzleSound(gun.itemID, entry.GunParts[i]);
            part.model = Model(gun.itemID, entry, entry.GunParts[i], group.transform, working: true, shown: i == entry.DefaultActivePartIndex);
            part.mainObj = part.model.sceneObject;
            if (GunClips.IsReloaded(entry.PartCategory)) part.magReloadClipRef = clips.Reload(i);
            category.gunParts.Add(part);
        }
        return category;
    }

    /// <summary>The shot sound with a suppressor or muzzle brake, or null for the gun's default.</summary>
    private static AudioClip? MuzzleSound(GunID id, PartEntry muzzle)
    {
        string address = $"{SoundSet.Address}/{GunKits.All[id].SoundName}Fire{(muzzle.Quiet ? "Suppressed" : "Brake")}";
        return (muzzle.Quiet || muzzle.Id.Contains("BRAKE")) && Assets.Has(address) ? Assets.Load<AudioClip>(address) : null;
    }

    private static GunPartData LivePart(GunPartCategoryData kind, PartCategoryEntry category, PartEntry entry)
    {
        var part = new GunPartData
        {
            category = kind, name = entry.Name, matKey = entry.MatKey!, unlocksAtLevel = entry.UnlocksAtLevel, statsBonus = new(entry.StatsBonus),
            seperateCamo = category.HasSeperateParts,
            isAccessoryPart = entry.Accessories?.Any(accessory => accessory != GunAccessoryType.LAUNCHER) ?? false,
            secondaryFireMode = entry.Accessories?.Contains(GunAccessoryType.LAUNCHER) ?? false,
        };
        if (entry.Quiet) part.partMuzzleParticle = Ammunition.SuppressedFlash;
        if (part.secondaryFireMode) (part.secondaryReloadClipRef, part.buttonIcon) = (GunClips.LauncherReload, "launcher");
        else if (entry.Accessories?.Contains(GunAccessoryType.LASER) ?? false) part.buttonIcon = entry.Accessories.Count > 1 ? "light_laser" : "laser";
        if (category.PartCategory is not (PART_CATEGORY.SIGHT or PART_CATEGORY.IRON_SIGHT or PART_CATEGORY.SLIDE)) return part;
        part.customizeType = entry.CustomizeType ?? ReticleType.RED_DOT;
        part.scopeCameraFOV = entry.ScopeCameraFOV ?? part.scopeCameraFOV;
        (part.extraInteraction, part.extraInteractionType) = (entry.ExtraInteractionType is not null, entry.ExtraInteractionType ?? default);
        part.zoomSliderMaxVal = entry.ZoomSliderMaxVal ?? part.zoomSliderMaxVal;
        part.customZoomSettings = true;
        float view = entry.CustomizeType switch { ReticleType.SCOPED_STYLE => ScopeFov, ReticleType.RED_DOT => DotSightFov, _ => IronSightFov };
        part.sightZoomSettings = new FieldOfViewSettings(view, 0.25f, Curve.Linear());
        return part;
    }

    /// <summary>The low-poly display model for racks and menus.</summary>
    public static SceneObject Display(GunID id)
    {
        var root = new SceneObject(id + " Display");
        var display = root.AddComponent<GunDisplay>();
        display.gunItemID = id;
        display.centerOfPrefab = new SceneObject("Centre", root.transform).transform;
        display.gunModel = new SceneObject("Model", display.centerOfPrefab);
        foreach (PartCategoryEntry entry in GameTables.Shipped.PartKits[id].Categories)
        {
            var group = new SceneObject(entry.PartCategory.ToString(), display.gunModel.transform);
            var category = new GunDisplayPart { display = display, partCategory = entry.PartCategory, hasTwoParts = entry.HasSeperateParts };
            for (int i = 0; i < entry.GunParts.Count; i++)
            {
                PartModel model = Model(id, entry, entry.GunParts[i], group.transform, working: false, shown: i == entry.DefaultActivePartIndex);
                category.parts.Add(new() { mainObj = model.sceneObject, model = model });
            }
            display.gunDisplayParts.Add(category);
        }
        return root;
    }

    /// <summary>Full-detail models of every part in a category, for projectiles. Only the first is active.</summary>
    public static List<PartModel> Models(GunID id, PART_CATEGORY category, Transform parent)
    {
        PartCategoryEntry entry = GameTables.Shipped.PartKits[id].Category(category)!;
        return [.. entry.GunParts.Select((part, i) => Model(id, entry, part, parent, working: true, shown: i == 0))];
    }

    /// <summary>The full-detail model of one part, for projectiles.</summary>
    public static PartModel Model(GunID id, PART_CATEGORY category, int part, Transform parent)
    {
        PartCategoryEntry entry = GameTables.Shipped.PartKits[id].Category(category)!;
        return Model(id, entry, entry.GunParts[part], parent, working: true, shown: true);
    }

    private static PartModel Model(GunID id, PartCategoryEntry category, PartEntry entry, Transform group, bool working, bool shown)
    {
        var shape = new SceneObject(entry.Id, group);
        shape.SetActive(shown);
        var model = shape.AddComponent<PartModel>();
        string[] covers = [.. category.SeperateObjNames ?? []];
        model.builder = new PartInstantiator(GunKits.All[id], category.PartCategory.ToString(), entry.Id, covers, working);
        (model.gunID, model.matKey, model.pieces) = (id, entry.MatKey!, Math.Max(1, covers.Length));
        return model;
    }
}
