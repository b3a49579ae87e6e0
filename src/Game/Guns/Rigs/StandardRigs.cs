namespace Tolerance.Game.Guns;

// Guns with a magazine, which the common rig works as it is.
public sealed class GunSimulator_M4 : GunSimulator;
public sealed class GunSimulator_MCX : GunSimulator;
public sealed class GunSimulator_MPX : GunSimulator;
public sealed class GunSimulator_Banshee : GunSimulator;
public sealed class GunSimulator_SVD : GunSimulator;
public sealed class GunSimulator_M2010 : GunSimulator;
public sealed class GunSimulator_M1911 : GunSimulator;
public sealed class GunSimulator_Glock : GunSimulator;
public sealed class GunSimulator_DEagle : GunSimulator;
public sealed class GunSimulator_Tec9 : GunSimulator;
public sealed class GunSimulator_Knife : GunSimulator;

// On these another part moves the bolt in its own way.
public sealed class GunSimulator_AK : GunSimulator { public override string simGunBoltAnimString => BoltClipOf(PART_CATEGORY.BODY); }
public sealed class GunSimulator_M249 : GunSimulator { public override string simGunBoltAnimString => BoltClipOf(PART_CATEGORY.BODY); }
public sealed class GunSimulator_MP5 : GunSimulator { public override string simGunBoltAnimString => BoltClipOf(PART_CATEGORY.HANDGUARD); }
public sealed class GunSimulator_Uzi : GunSimulator { public override string simGunBoltAnimString => BoltClipOf(PART_CATEGORY.HANDGUARD); }

// Loaded cartridge by cartridge.
public sealed class GunSimulator_MB590 : GunSimulator_Tube;
public sealed class GunSimulator_Marlin : GunSimulator_Tube;
