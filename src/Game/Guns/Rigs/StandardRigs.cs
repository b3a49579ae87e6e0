/*
 * Gives each gun a sealed rig type of its own, with nearly all behaviour inherited from
 * GunSimulator or, for guns loaded round by round, from GunSimulator_Tube. The few overrides pick
 * the bolt clip's index from a fitted part, and one rig also extends the reload event.
 */
namespace Tolerance.Game.Guns;

// Guns that use the base rig unchanged.
public sealed class GunSimulator_M4 : GunSimulator;
public sealed class GunSimulator_MCX : GunSimulator;
public sealed class GunSimulator_MPX : GunSimulator;
public sealed class GunSimulator_Banshee : GunSimulator;
public sealed class GunSimulator_SVD : GunSimulator;
public sealed class GunSimulator_M2010 : GunSimulator;
public sealed class GunSimulator_G3 : GunSimulator;
public sealed class GunSimulator_M1911 : GunSimulator;
public sealed class GunSimulator_Glock : GunSimulator;
public sealed class GunSimulator_DEagle : GunSimulator;
public sealed class GunSimulator_Tec9 : GunSimulator;
public sealed class GunSimulator_Knife : GunSimulator;

// On these the bolt clip depends on a fitted part.
public sealed class GunSimulator_AK : GunSimulator { protected override int? boltClipIndex => activeBodyIndex; }
public sealed class GunSimulator_M249 : GunSimulator
{
    /// <summary>
    /// Looked up on each read, so after a magazine swap the next read follows the new part and
    /// there is no cached index to refresh.
    /// </summary>
    protected override int? boltClipIndex => gun.GetCurrentActivePartIndex(PART_CATEGORY.MAGAZINE);

    public override void ReloadEvent()
    {
        // The base handling must stay: it is what this rig shares with the others, and the gun's
        // own call only comes on top of it.
        base.ReloadEvent();
        gun.M249MagReloadEvent();
    }
}
public sealed class GunSimulator_MP5 : GunSimulator { protected override int? boltClipIndex => activeHandguardIndex; }
public sealed class GunSimulator_Uzi : GunSimulator { protected override int? boltClipIndex => activeHandguardIndex; }

// Loaded cartridge by cartridge.
public sealed class GunSimulator_MB590 : GunSimulator_Tube;
public sealed class GunSimulator_Marlin : GunSimulator_Tube;
