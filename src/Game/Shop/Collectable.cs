using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>A finish or a reticle, as a shop item or a prize.</summary>
public sealed record Collectable(CamoData? Camo, ReticleData? Reticle)
{
    public string ItemId => Camo?.camoID.ToString() ?? Reticle!.reticleID.ToString();
    public string Name => Camo?.camoName ?? Reticle!.reticleName;
    public string Kind => Camo is null ? "RETICLE" : "CAMO";
    public RARITY Rarity => Camo?.rarity ?? Reticle!.rarity;
    public ItemUnlockMethod Method => Camo?.itemUnlockMethod ?? Reticle!.itemUnlockMethod;
    public int Price => Camo?.unlockPrice ?? Reticle!.unlockPrice;
    /// <summary>The id of the featured offer that contains it, if any.</summary>
    public string? Offer => Camo?.offer ?? Reticle?.offer;

    public bool IsOwned => (Camo is null ? PlayerDataManager.instance.reticleOwnedList : PlayerDataManager.instance.camoOwnedList)
        .Exists(item => item.ItemId == ItemId);

    /// <summary>The tile image. A finish is cropped to the aspect ratio; a reticle keeps its own.</summary>
    public Sprite? Icon(float aspect) => Camo?.camoIconSprite.Cropped(aspect) ?? Reticle?.reticleIconSprite;
    public Sprite? PreviewSprite(float aspect) => Camo?.camoShopSprite.Cropped(aspect) ?? Reticle?.reticleShopSprite;

    /// <summary>Starts generating the preview's textures.</summary>
    public void Preload()
    {
        if (Camo is null) _ = Reticle!.reticleShopSprite;
        else Camo.paint(0);
    }

    /// <summary>A daily reward's item; null if it pays currency.</summary>
    public static Collectable? Of(DailyRewardItem day) => day switch
    {
        { CamoData: { } camo } => new(GunManager.instance.GetCamo(camo, GunID.M4), null),
        { ReticleData: { } reticle } => new(null, GunManager.instance.GetReticle(reticle)),
        _ => null,
    };

    /// <summary>All finishes or all reticles with one of the given unlock methods, in catalogue order.</summary>
    public static IEnumerable<Collectable> All(bool finishes, params ItemUnlockMethod[] methods)
    {
        GunManager guns = GunManager.instance;
        IEnumerable<Collectable> all = finishes ? guns.camoAssets.camoData[GunID.UNASSIGNED].Select(static camo => new Collectable(camo, null))
            : guns.reticleAssets.reticleData.Select(static reticle => new Collectable(null, reticle));
        return all.Where(item => methods.Contains(item.Method));
    }
}
