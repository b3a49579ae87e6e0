using Tolerance.Content.Guns;
using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Content.Sounds.World;
using static Tolerance.GunID;

namespace Tolerance.Content.Sounds;

/// <summary>Every sound by its asset name, with a recipe for each take.</summary>
public static class SoundList
{
    /// <param name="PitchSpread">Random pitch variation per playback, as a fraction.</param>
    /// <param name="FullVolumeDistance">Metres within which it is heard unattenuated.</param>
    public sealed record Entry(string Name, SoundRecipe[] Takes, float PitchSpread = 0, float FullVolumeDistance = 3);

    public static IEnumerable<Entry> Interface()
    {
        foreach (var (name, make) in InterfaceSounds.Noises) yield return new(name, [make()], 0.03f);
        foreach (var (name, make) in InterfaceSounds.Chimes) yield return new(name, [make()]);
        for (var step = 0; step < 6; step++) yield return new("bonusMultiplierSFX" + (step + 1), [InterfaceSounds.BonusStep(step)]);
    }

    /// <summary>Sounds with the environment's reverb baked in; each take uses its own reverb variation.</summary>
    public static IEnumerable<Entry> Shots(Reverb[] reverbs)
    {
        foreach (var gun in Arsenal.All)
        {
            yield return Shot("FireSFX", 3, Muzzle.Standard);
            yield return Shot("FireBrake", 2, Muzzle.Brake);
            if (gun.Gun != GP100) yield return Shot("FireSuppressed", 2, Muzzle.Suppressor); // the cylinder gap makes a suppressor useless

            Entry Shot(string suffix, int takes, Muzzle muzzle) =>
                Of(gun.Name + suffix, takes, take => ShotSounds.Fire(gun, muzzle, reverbs[take], take)) with { PitchSpread = 0.02f };
        }
        yield return Of("explosionGrenade", 3, take => ImpactSounds.Explosion(0.2f, reverbs[take], take)) with { FullVolumeDistance = 8 };
        yield return Of("explosionLarge", 2, take => ImpactSounds.Explosion(1.5f, reverbs[take], take)) with { FullVolumeDistance = 8 };
    }

    public static IEnumerable<Entry> WeaponHandling() =>
    [
        .. ForGuns("DryFireSFX", HandlingSounds.DryFire, MPX, M4, M1911, M2010, MB590),
        .. ForGuns("UnloadSFX", HandlingSounds.Unload, MPX, M4, M1911, APC, M2010, SCAR, KRV, AK, SVD, MK47, DEAGLE, BANSHEE, G3),
        .. ForGuns("LoadSFX", HandlingSounds.Load,
            MPX, M4, M1911, APC, M2010, SCAR, KRV, AK, MK47, MCX, GLOCK, DEAGLE, BANSHEE, G3),
        .. ForGuns("BoltSFX", HandlingSounds.TurnBolt, M2010),
        .. ForGuns("BoltSFX", HandlingSounds.Bolt, SCAR, KRV, TEC9, AK, SVD, UZI, MK47),
        .. ForGuns("LoadSFX", HandlingSounds.Shell, MB590, MARLIN),
        .. ForGuns("UnloadSFX", HandlingSounds.PumpBack, MB590),
        .. ForGuns("BoltSFX", HandlingSounds.PumpForward, MB590, MARLIN),
        .. ForGuns("PumpOutSFX", HandlingSounds.PumpBack, MB590, MARLIN),
        .. ForGuns("PumpInSFX", HandlingSounds.PumpForward, MB590, MARLIN),
        .. ForGuns("BoltPullSFX", HandlingSounds.BoltPull, G3),
        .. ForGuns("BoltReleaseSFX", HandlingSounds.BoltRelease, G3),
        .. ForGuns("CoverOpen", HandlingSounds.CoverOpen, M249),
        .. ForGuns("MagReloadSFX", HandlingSounds.BoxReload, M249),
        .. ForGuns("BeltReloadSFX", HandlingSounds.BeltReload, M249),
        .. ForGuns("OpenSFX", HandlingSounds.CylinderOpen, GP100),
        .. ForGuns("CloseSFX", HandlingSounds.CylinderClose, GP100),
        .. ForGuns("ShellSFX", HandlingSounds.CasesOut, GP100),
        .. ForGuns("UnloadSFX", HandlingSounds.CasesOut, GP100),
        .. ForGuns("LoadSFX", HandlingSounds.CasesIn, GP100),
        Of("handsDraw", 3, take => HandlingSounds.DrawOrHolster(take, up: true)),
        Of("handsPutAway", 3, take => HandlingSounds.DrawOrHolster(take, up: false)),
        Of("crossbowFireSFX", 2, BladeSounds.Crossbow),
        Of("crossbowLoadSFX", 1, BladeSounds.CrossbowLoad),
        Of("combatknifeFireSFX", 3, BladeSounds.Slash),
        Of("tomahawkFireSFX", 2, BladeSounds.Throw),
    ];

    public static IEnumerable<Entry> StepsAndImpacts()
    {
        foreach (string ground in FootstepSounds.Grounds)
        {
            // Two clips with several takes each, so that the same sample never plays twice in a row.
            yield return Of("step" + ground, 3, take => FootstepSounds.On(ground, 1, take));
            yield return Of("stepOther" + ground, 3, take => FootstepSounds.On(ground, 1, take + 3));
            yield return Of("land" + ground, 2, take => FootstepSounds.On(ground, 1.8f, take));
        }
        yield return Of("bodyHit", 4, ImpactSounds.OnBody);
        yield return Of("bodyLands", 2, take => ImpactSounds.BodyLands(take, 0.6f));
        yield return Of("bodyFalls", 2, take => ImpactSounds.BodyLands(take + 2, 1));
        yield return Of("impactSteel", 4, ImpactSounds.OnSteel);
        yield return Of("impactWood", 4, ImpactSounds.OnWood);
        yield return Of("impactConcrete", 4, ImpactSounds.OnConcrete);
        yield return Of("impactDirt", 4, ImpactSounds.OnDirt);
        yield return Of("impactWater", 4, ImpactSounds.OnWater);
        yield return Of("impactPaper", 4, ImpactSounds.OnPaper);
        yield return Of("impactGlass", 4, ImpactSounds.OnGlass);
        yield return Of("impactFruit", 4, ImpactSounds.OnFruit);
        yield return Of("doorOpens", 2, PropSounds.DoorOpens);
        yield return Of("doorShuts", 2, PropSounds.DoorShuts);
        yield return Of("metalLands", 3, PropSounds.MetalLands);
        yield return Of("punch", 3, PropSounds.Punch);
        yield return Of("grenadeThrow", 2, PropSounds.GrenadeThrow);
        foreach (var (name, body, level) in ImpactSounds.Floors)
        {
            yield return Of("casingPistol" + name, 3, take => ImpactSounds.Casing(Calibre.Nine, body, level, take));
            yield return Of("casingRifle" + name, 3, take => ImpactSounds.Casing(Calibre.Nato762, body, level, take));
            yield return Of("casingShotgun" + name, 2, take => ImpactSounds.Casing(Calibre.Gauge12, body, level, take));
        }
    }

    private static Entry Of(string name, int takes, Func<int, SoundRecipe> make) => new(name, [.. Enumerable.Range(0, takes).Select(make)]);

    private static IEnumerable<Entry> ForGuns(string suffix, Func<GunAcoustics, int, SoundRecipe> make, params GunID[] guns) =>
        Arsenal.All.Where(gun => guns.Contains(gun.Gun)).Select(gun => Of(gun.Name + suffix, 2, take => make(gun, take)));
}
