using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Content.Sounds.World;

namespace Tolerance.Content.Sounds;

/// <summary>Every sound by its asset name, with a recipe for each take.</summary>
public static class SoundList
{
    public sealed record Entry(string Name, Recipe[] Takes);

    public static IEnumerable<Entry> Interface()
    {
        foreach (var (name, make) in InterfaceSounds.All) yield return new(name, [make()]);
        for (var step = 0; step < 6; step++) yield return new("bonusMultiplierSFX" + (step + 1), [InterfaceSounds.BonusStep(step)]);
    }

    /// <summary>Sounds with the environment's reverb baked in; each take uses its own reverb variation.</summary>
    public static IEnumerable<Entry> Shots(Place[] place)
    {
        foreach (var gun in Arsenal.All)
        {
            yield return Of(gun.Name + "FireSFX", 3, take => Shot.Fire(gun, Muzzle.Standard, place[take], take));
            yield return Of(gun.Name + "FireBrake", 2, take => Shot.Fire(gun, Muzzle.Brake, place[take], take));
            if (gun.Name != "revolver")      // the cylinder gap makes a suppressor useless
                yield return Of(gun.Name + "FireSuppressed", 2, take => Shot.Fire(gun, Muzzle.Suppressor, place[take], take));
        }
        yield return Of("explosionGrenade", 3, take => Impacts.Explosion(0.2f, place[take], take));
        yield return Of("explosionLarge", 2, take => Impacts.Explosion(1.5f, place[take], take));
    }

    public static IEnumerable<Entry> Handled() =>
    [
        .. ForGuns("DryFireSFX", Handling.DryFire, "mpx", "m4", "m1911", "m2010", "m590"),
        .. ForGuns("UnloadSFX", Handling.Unload, "mpx", "m4", "m1911", "apc", "m2010", "scar", "krv", "ak", "svd", "mk47", "deagle", "banshee", "g3"),
        .. ForGuns("LoadSFX", (gun, take) => Handling.Load(gun, take, closes: true), "mpx", "m4", "m1911", "apc", "mcx", "glock", "deagle", "banshee", "g3"),
        .. ForGuns("LoadSFX", (gun, take) => Handling.Load(gun, take, closes: false), "scar", "krv", "ak", "mk47"),
        .. ForGuns("LoadSFX", Handling.TurnBolt, "m2010"),
        .. ForGuns("BoltSFX", Handling.TurnBolt, "m2010"),
        .. ForGuns("BoltSFX", Handling.Bolt, "scar", "krv", "tec9", "ak", "svd", "uzi", "mk47"),
        .. ForGuns("LoadSFX", Handling.Shell, "m590", "marlin"),
        .. ForGuns("UnloadSFX", Handling.PumpBack, "m590"),
        .. ForGuns("BoltSFX", Handling.PumpForward, "m590", "marlin"),
        .. ForGuns("PumpOutSFX", Handling.PumpBack, "m590", "marlin"),
        .. ForGuns("PumpInSFX", Handling.PumpForward, "m590", "marlin"),
        .. ForGuns("BoltPullSFX", Handling.BoltPull, "g3"),
        .. ForGuns("BoltReleaseSFX", Handling.BoltRelease, "g3"),
        .. ForGuns("MagReloadSFX", Handling.BoxReload, "m249"),
        .. ForGuns("BeltReloadSFX", Handling.BeltReload, "m249"),
        .. ForGuns("OpenSFX", Handling.CylinderOpen, "revolver"),
        .. ForGuns("CloseSFX", Handling.CylinderClose, "revolver"),
        .. ForGuns("ShellSFX", Handling.CasesOut, "revolver"),
        .. ForGuns("UnloadSFX", Handling.CasesOut, "revolver"),
        .. ForGuns("LoadSFX", Handling.CasesIn, "revolver"),
        Of("handsDraw", 3, take => Handling.Carried(take, up: true)),
        Of("handsPutAway", 3, take => Handling.Carried(take, up: false)),
        Of("crossbowFireSFX", 2, Blades.Crossbow),
        Of("crossbowLoadSFX", 1, Blades.CrossbowLoad),
        Of("combatknifeFireSFX", 3, Blades.Slash),
        Of("tomahawkFireSFX", 2, Blades.Throw),
    ];

    public static IEnumerable<Entry> Landing()
    {
        foreach (string ground in Steps.Grounds)
        {
            // Two clips with several takes each, so that the same sample never plays twice in a row.
            yield return Of("step" + ground, 3, take => Steps.On(ground, 1, take));
            yield return Of("stepOther" + ground, 3, take => Steps.On(ground, 1, take + 3));
            yield return Of("land" + ground, 2, take => Steps.On(ground, 1.8f, take));
        }
        yield return Of("bodyHit", 4, Impacts.OnBody);
        yield return Of("bodyLands", 2, take => Impacts.BodyLands(take, 0.6f));
        yield return Of("bodyFalls", 2, take => Impacts.BodyLands(take + 2, 1));
        yield return Of("impactSteel", 4, Impacts.OnSteel);
        yield return Of("impactWood", 4, Impacts.OnWood);
        yield return Of("impactConcrete", 4, Impacts.OnConcrete);
        yield return Of("impactGlass", 4, Impacts.OnGlass);
        yield return Of("impactFruit", 4, Impacts.OnFruit);
        foreach (var (name, body, level) in Impacts.Floors)
        {
            yield return Of("casingPistol" + name, 3, take => Impacts.Casing(Cartridge.Nine, body, level, take));
            yield return Of("casingRifle" + name, 3, take => Impacts.Casing(Cartridge.Nato762, body, level, take));
            yield return Of("casingShotgun" + name, 2, take => Impacts.Casing(Cartridge.Gauge12, body, level, take));
        }
    }

    private static Entry Of(string name, int takes, Func<int, Recipe> make) => new(name, [.. Enumerable.Range(0, takes).Select(make)]);

    private static IEnumerable<Entry> ForGuns(string suffix, Func<Gun, int, Recipe> make, params string[] guns) =>
        guns.Select(name => Of(name + suffix, 2, take => make(Arsenal.Find(name), take)));
}
