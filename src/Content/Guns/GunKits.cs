using Tolerance.Content.Guns.Kits;

namespace Tolerance.Content.Guns;

/// <summary>Every gun's kit by its item id.</summary>
internal static class GunKits
{
    public static readonly IReadOnlyDictionary<GunID, GunKit> All = new[]
    {
        MPX.Kit, M4.Kit, M1911.Kit, APC.Kit, M2010.Kit, M249.Kit, MB590.Kit, SCAR.Kit, KRV.Kit, TEC9.Kit, AK.Kit, SVD.Kit, UZI.Kit,
        MK47.Kit, CROSSBOW.Kit, MP5.Kit, MCX.Kit, GLOCK.Kit, DEAGLE.Kit, COMBATKNIFE.Kit, BANSHEE.Kit, G3.Kit, TOMAHAWK.Kit, MARLIN.Kit, GP100.Kit,
    }.ToDictionary(kit => kit.Gun);
}
