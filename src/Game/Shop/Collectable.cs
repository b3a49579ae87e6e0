using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>A finish or a reticle, wherever it is sold or won.</summary>
public sealed record Collectable(CamoData? Camo, ReticleData? Reticle)
{
    public string ItemId => Camo?.camoID.ToString() ?? Reticle!.reticleID.ToString();
    public string Name => Camo?.camoName ?? Reticle!.reticleName;
    public string Kind => Camo is null ? "RETICLE" : "CAMO";
    public RARITY Rarity => Camo?.rarity ?? Reticle!.rarity;
    public ItemUnlockMethod Method => Camo?.itemUnlockMethod ?? Reticle!.itemUnlockMethod;
    public int Price => Camo?.unlockPrice ?? Reticle!.unlockPrice;
    /// <summary>The featured offer that holds it, if it is sold that way.</summary>
    public string? Offer => Camo?.offer ?? Reticle?.offer;

    public bool IsOwned => (Camo is null ? PlayerDataManager.instance.reticleOwnedList : PlayerDataManager.instance.camoOwnedList)
        .Exists(item => item.ItemId == ItemId);

    /// <summary>For tiles: a finish fills the given proportions, a reticle keeps its own.</summary>
    public Sprite? Icon(float aspect) => Camo?.camoIconSprite.Cropped(aspect) ?? Reticle?.reticleIconSprite;
    public Sprite? Picture(float aspect) => Camo?.camoShopSprite.Cropped(aspect) ?? Reticle?.reticleShopSprite;

    /// <summary>Starts drawing what a preview shows.</summary>
    public void Preload()
    {
        if (Camo is null) _ = Reticle!.reticleShopSprite;
        else Camo.paint(0);
    }

    /// <summary>What a calendar day pays; null if that is currency.</summary>
    public static Collectable? Of(DailyRewardItem day) => day switch
    {
        { CamoData: { } camo } => new(GunManager.instance.GetCamo(camo, GunID.M4), null),
        { ReticleData: { } reticle } => new(null, GunManager.instance.GetReticle(reticle)),
        _ => null,
    };

    /// <summary>All finishes or all reticles that come to the player in one of these ways, in the catalogue's order.</summary>
    public static IEnumerable<Collectable> All(bool finishes, params ItemUnlockMethod[] methods)
    {
        GunManager guns = GunManager.instance;
        IEnumerable<Collectable> all = finishes ? guns.camoAssets.camoData[GunID.UNASSIGNED].Select(static camo => new Collectable(camo, null))
            : guns.reticleAssets.reticleData.Select(static reticle => new Collectable(null, reticle));
        return all.Where(item => methods.Contains(item.Method));
    }
}
