using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Pictures of money, crates and finishes, in the sizes that shop and rewards show them.</summary>
public static class ShopPictures
{
    /// <summary>From which amount on money is shown as the second, third, ... pile.</summary>
    private static readonly Dictionary<PAYOUT, int[]> Piles = new()
    {
        [PAYOUT.NORMAL_CURRENCY] = [300, 1000, 3000, 8000, 15_000], [PAYOUT.PREMIUM_CURRENCY] = [150, 500, 2000, 5000, 10_000],
        [PAYOUT.EVENT_TICKET] = [2, 3, 5, 10, 30], [PAYOUT.MEDAL] = [100, 500, 1500, 3000, 6000],
    };

    public static string AddressOf(PAYOUT kind, int pile) => $"Pictures/{kind} {pile}";
    public static string AddressOf(GunCrateID crate) => $"Pictures/{crate} Crate";

    public static Sprite Of(GunCrateID crate) => Assets.Load<Sprite>(AddressOf(crate));

    /// <summary>Money in a pile that grows with the amount.</summary>
    public static Sprite Of(PAYOUT kind, int amount) => Assets.Load<Sprite>(AddressOf(kind, 1 + Piles[kind].Count(step => amount >= step)));

    /// <summary>What a line of a reward looks like. Finishes are cut to the given proportions.</summary>
    public static Sprite? Of(ShopItemData.PayoutData line, float aspect) => line.payoutType switch
    {
        PAYOUT.GUNS => line.gunData!.icon,
        PAYOUT.CAMO => line.camoData!.camoShopSprite.Cropped(aspect),
        PAYOUT.RETICLE => line.reticleData!.reticleShopSprite,
        PAYOUT.OTHER => null,
        _ => Of(line.payoutType, line.payoutAmount),
    };

    /// <summary>The middle of a square picture, so wide for its height.</summary>
    public static Sprite? Cropped(this Sprite? picture, float aspect)
    {
        if (picture?.texture is not { } texture) return picture;
        Vector2 cut = aspect > 1 ? new(0, (1 - 1 / aspect) / 2) : new((1 - aspect) / 2, 0);
        return new Sprite(texture) { uvMin = cut, uvMax = Vector2.One - cut };
    }
}
