using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Content.Sounds.World;

namespace Tolerance.Content.Sounds;

/// <summary>
/// Every sound effect by the name the game knows it under, with the recipe that makes it. A name with several takes is one
/// clip to the game; the player picks a take, never the same twice running.
/// </summary>
public sealed class Catalogue
{
    public readonly List<(string Name, int Take, Func<Clip> Make)> Effects = [];

    /// <summary>Shots and explosions carry the echo of the place given; its three versions serve the takes.</summary>
    public Catalogue(Place[] place)
    {
        foreach (var gun in Arsenal.All)
        {
            Add(gun.Name + "FireSFX", 3, take => Shot.Fire(gun, Muzzle.Standard, place[take], take));
            Add(gun.Name + "FireBrake", 2, take => Shot.Fire(gun, Muzzle.Brake, place[take], take));
            if (gun.Name != "revolver")      // its gap between cylinder and barrel lets the blast out anyway
                Add(gun.Name + "FireSuppressed", 2, take => Shot.Fire(gun, Muzzle.Suppressor, place[take], take));
        }
        ForGuns("DryFireSFX", Handling.DryFire, "mpx", "m4", "m1911", "m2010", "m590");
        ForGuns("UnloadSFX", Handling.Unload, "mpx", "m4", "m1911", "apc", "m2010", "scar", "krv", "ak", "svd", "mk47", "deagle", "banshee", "g3");
        ForGuns("LoadSFX", (gun, take) => Handling.Load(gun, take, closes: true), "mpx", "m4", "m1911", "apc", "mcx", "glock", "deagle", "banshee", "g3");
        ForGuns("LoadSFX", (gun, take) => Handling.Load(gun, take, closes: false), "scar", "krv", "ak", "mk47");
        ForGuns("LoadSFX", Handling.TurnBolt, "m2010");
        ForGuns("BoltSFX", Handling.TurnBolt, "m2010");
        ForGuns("BoltSFX", Handling.Bolt, "scar", "krv", "tec9", "ak", "svd", "uzi", "mk47");
        ForGuns("LoadSFX", Handling.Shell, "m590", "marlin");
        ForGuns("UnloadSFX", Handling.PumpBack, "m590");
        ForGuns("BoltSFX", Handling.PumpForward, "m590", "marlin");
        ForGuns("PumpOutSFX", Handling.PumpBack, "m590", "marlin");
        ForGuns("PumpInSFX", Handling.PumpForward, "m590", "marlin");
        ForGuns("BoltPullSFX", Handling.BoltPull, "g3");
        ForGuns("BoltReleaseSFX", Handling.BoltRelease, "g3");
        ForGuns("MagReloadSFX", Handling.BoxReload, "m249");
        ForGuns("BeltReloadSFX", Handling.BeltReload, "m249");
        ForGuns("OpenSFX", Handling.CylinderOpen, "revolver");
        ForGuns("CloseSFX", Handling.CylinderClose, "revolver");
        ForGuns("ShellSFX", Handling.CasesOut, "revolver");
        ForGuns("UnloadSFX", Handling.CasesOut, "revolver");
        ForGuns("LoadSFX", Handling.CasesIn, "revolver");
        Add("crossbowFireSFX", 2, Blades.Crossbow);
        Add("crossbowLoadSFX", 1, Blades.CrossbowLoad);
        Add("combatknifeFireSFX", 3, Blades.Slash);
        Add("tomahawkFireSFX", 2, Blades.Throw);

        Add("impactSteel", 4, Impacts.OnSteel);
        Add("impactWood", 4, Impacts.OnWood);
        Add("impactConcrete", 4, Impacts.OnConcrete);
        Add("impactGlass", 4, Impacts.OnGlass);
        Add("impactFruit", 4, Impacts.OnFruit);
        foreach (var (name, body, level) in Impacts.Floors)
        {
            Add("casingPistol" + name, 3, take => Impacts.Casing(Cartridge.Nine, body, level, take));
            Add("casingRifle" + name, 3, take => Impacts.Casing(Cartridge.Nato762, body, level, take));
            Add("casingShotgun" + name, 2, take => Impacts.Casing(Cartridge.Gauge12, body, level, take));
        }
        Add("explosionGrenade", 3, take => Impacts.Explosion(0.2f, place[take], take));
        Add("explosionLarge", 2, take => Impacts.Explosion(1.5f, place[take], take));

        foreach (var (name, make) in InterfaceSounds.All) Add(name, 1, _ => make());
        for (var step = 0; step < 6; step++)
        {
            var height = step;
            Add("bonusMultiplierSFX" + (step + 1), 1, _ => InterfaceSounds.BonusStep(height));
        }
    }

    private void Add(string name, int takes, Func<int, Clip> make)
    {
        for (var i = 0; i < takes; i++)
        {
            var take = i;
            Effects.Add((name, take, () => make(take)));
        }
    }

    private void ForGuns(string suffix, Func<Gun, int, Clip> make, params string[] guns)
    {
        foreach (var name in guns) Add(name + suffix, 2, take => make(Arsenal.Find(name), take));
    }
}
