using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Sprites of currencies, crates and items for the shop and the reward screens.</summary>
public static class ShopSprites
{
    /// <summary>The amounts at which a currency switches to the next larger pile.</summary>
    private static readonly Dictionary<PAYOUT, int[]> Piles = new()
    {
        [PAYOUT.NORMAL_CURRENCY] = [300, 1000, 3000, 8000, 15_000], [PAYOUT.PREMIUM_CURRENCY] = [150, 500, 2000, 5000, 10_000],
        [PAYOUT.EVENT_TICKET] = [2, 3, 5, 10, 30], [PAYOUT.MEDAL] = [100, 500, 1500, 3000, 6000],
    };

    public static string AddressOf(PAYOUT kind, int pile) => $"Pictures/{kind} {pile}";
    public static string AddressOf(GunCrateID crate) => $"Pictures/{crate} Crate";

    public static Sprite Of(GunCrateID crate) => Assets.Load<Sprite>(AddressOf(crate));

    /// <summary>A pile of currency that grows with the amount.</summary>
    public static Sprite Of(PAYOUT kind, int amount) => Assets.Load<Sprite>(AddressOf(kind, 1 + Piles[kind].Count(step => amount >= step)));

    /// <summary>The sprite of a payout item. Finishes are cropped to a square.</summary>
    public static Sprite? Of(ShopItemData.PayoutData line) => line.payoutType switch
    {
        PAYOUT.GUNS => line.gunData!.icon,
        PAYOUT.CAMO => line.camoData!.camoShopSprite.Cropped(1),
        PAYOUT.RETICLE => line.reticleData!.reticleShopSprite,
        PAYOUT.OTHER => null,
        _ => Of(line.payoutType, line.payoutAmount),
    };

    /// <summary>Centre-crops a square sprite to an aspect ratio.</summary>
    public static Sprite? Cropped(this Sprite? sprite, float aspect)
    {
        if (sprite?.texture is not { } texture) return sprite;
        Vector2 cut = aspect > 1 ? new(0, (1 - 1 / aspect) / 2) : new((1 - aspect) / 2, 0);
        return new Sprite(texture) { uvMin = cut, uvMax = Vector2.One - cut };
    }
}
