using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Face = Tolerance.Engine.Geometry.Face;

namespace Tolerance.Content.Rooms;

/// <summary>Currency models for the shop: piles of bars, bundles, tickets and medals that grow with the amount.</summary>
public static class ShopGoods
{
    public const int LargestPile = 6;
    private static readonly PAYOUT[] Kinds = [PAYOUT.PREMIUM_CURRENCY, PAYOUT.NORMAL_CURRENCY, PAYOUT.EVENT_TICKET, PAYOUT.MEDAL];
    private static readonly Substance Gold = new(0xFFD9A63A, 1, 0.3f, Grain.Brushed, 0.5f, Paintable: false),
        Paper = new(0xFF5F9273, 0, 0.85f, Grain.Fine, 0.5f, Paintable: false),
        Band = new(0xFFE8E4D4, 0, 0.8f, Grain.None, Paintable: false), Ink = new(0xFF2F5A40, 0, 0.8f, Grain.None, Paintable: false),
        Ticket = new(0xFFC4541C, 0, 0.75f, Grain.None, Paintable: false), Silver = new(0xFFA9B6CE, 0.25f, 0.35f, Grain.Brushed, 0.4f, Paintable: false),
        Ribbon = new(0xFF4A5C9C, 0, 0.8f, Grain.Cloth, Paintable: false);

    private static string Address(PAYOUT kind, int pile) => $"Goods/{kind} {pile}";

    public static void Register()
    {
        foreach (PAYOUT kind in Kinds)
            for (int pile = 1; pile <= LargestPile; pile++)
            {
                int size = pile;
                Assets.RegisterTemplate(Address(kind, size), () => Build(kind, size));
                Assets.Register(ShopSprites.AddressOf(kind, size), () => RenderThumbnail(kind, size));
            }
    }

    private static Sprite RenderThumbnail(PAYOUT kind, int size)
    {
        string address = Address(kind, size);
        return ThumbnailRenderer.Of(new(address.Replace('/', ' '), Assets.Load<SceneObject>(address), [], (384, 288),
            new(22, 32)) { PlaceholderIcon = IconOf(kind) });
    }

    private static string IconOf(PAYOUT kind) =>
        kind switch { PAYOUT.NORMAL_CURRENCY => "cash", PAYOUT.PREMIUM_CURRENCY => "gold", PAYOUT.EVENT_TICKET => "ticket", _ => "medal" };

    private static SceneObject Build(PAYOUT kind, int pile)
    {
        var made = new SceneObject(kind.ToString());
        Props.Put(made, "Pile", part =>
        {
            foreach ((Vector3 at, float yaw) in Layout(kind, pile)) part.At(at.X, at.Y, at.Z, () => Draw(part, kind), yaw: yaw);
        });
        return made;
    }

    private static void Draw(Part part, PAYOUT kind)
    {
        switch (kind)
        {
            case PAYOUT.PREMIUM_CURRENCY:
                part.Slab(Gold, Shape.Poly("-34,0 34,0 25,34:2 -25,34:2"), -62, 62, 5, Face.Front);
                part.Slab(Gold with { Rough = 0.5f }, Shape.Rect(-34, -12, 68, 24, 2), 33.6f, 34.6f, 0.4f, Face.Top);
                break;
            case PAYOUT.NORMAL_CURRENCY:
                part.Slab(Paper, Shape.Rect(-78, -34, 156, 68, 1.5f), 0, 22, 1.2f, Face.Top);
                part.Slab(Band, Shape.Rect(-15, -34.6f, 30, 69.2f, 1), -0.3f, 22.6f, 0.6f, Face.Top);
                part.Slab(Ink, Shape.Rect(-70, -27, 140, 54, 4) - Shape.Rect(-66, -23, 132, 46, 3), 21.8f, 22.3f, 0.1f, Face.Top);
                foreach (int side in new[] { -1, 1 }) part.Slab(Ink, Shape.Circle(side * 40, 0, 13, 32), 21.8f, 22.3f, 0.1f, Face.Top);
                break;
            case PAYOUT.EVENT_TICKET:
                Shape card = Shape.Rect(-70, -30, 140, 60, 3) - Shape.Circle(-70, 0, 9, 20) - Shape.Circle(70, 0, 9, 20);
                part.Slab(Ticket, card, 0, 2.4f, 0.4f, Face.Top);
                part.Slab(Band, Shape.Rect(34, -26, 1.6f, 52), 2.3f, 2.7f, 0.1f, Face.Top);
                part.Slab(Band, Shape.Circle(-12, 0, 16, 32) - Shape.Circle(-12, 0, 11, 32) + Shape.Circle(-12, 0, 5, 24), 2.3f, 2.7f, 0.1f, Face.Top);
                break;
            default:
                // Medals stand upright, so that they can be recognised.
                part.Slab(Silver, Shape.Circle(0, 0, 38, 56), -5, 5, 2);
                part.Slab(Silver with { Rough = 0.5f }, Shape.Circle(0, 0, 30, 48) - Shape.Circle(0, 0, 27, 48), 4.8f, 6.5f, 0.4f);
                part.Slab(Silver, Shape.Poly("0,20 5.5,7 20,6 9,-4 12,-18 0,-9 -12,-18 -9,-4 -20,6 -5.5,7"), 4.8f, 8, 0.8f);
                part.Slab(Ribbon, Shape.Poly("-10,34 8,34 -12,92 -34,92"), -1.5f, 0.5f, 0.3f);
                part.Slab(Ribbon with { Rgb = 0xFF6C80C4 }, Shape.Poly("10,34 -8,34 12,92 34,92"), 0.8f, 2.8f, 0.3f);
                break;
        }
    }

    private static IEnumerable<(Vector3, float)> Layout(PAYOUT kind, int pile)
    {
        if (kind is PAYOUT.PREMIUM_CURRENCY or PAYOUT.NORMAL_CURRENCY)
        {
            // Rows that lie on each other like bricks: 1, 2, 3, then layers.
            bool bars = kind == PAYOUT.PREMIUM_CURRENCY;
            (int Across, int Deep, int High)[] sizes = bars ? [(1, 1, 1), (2, 1, 1), (2, 1, 2), (3, 1, 3), (3, 2, 3), (4, 2, 4)]
                : [(1, 1, 1), (1, 1, 3), (1, 2, 3), (1, 3, 4), (2, 2, 5), (2, 3, 7)];
            (int across, int deep, int high) = sizes[pile - 1];
            Vector3 step = bars ? new(132, 35, 74) : new(164, 23, 76);
            for (int level = 0; level < high; level++)
                for (int x = 0; x < (bars ? deep : across); x++)
                    // The last layer of bundles is not full.
                    for (int z = 0; z < (bars ? across - level : level == high - 1 ? Math.Max(1, deep - 1) : deep); z++)
                    {
                        int row = bars ? across - level : deep, column = bars ? deep : across;
                        if (row <= 0) continue;
                        yield return (new((x - (column - 1) / 2f) * step.X, level * step.Y, (z - (row - 1) / 2f) * step.Z),
                            (x * 7 + z * 5 + level * 3) % 5 - 2);
                    }
            yield break;
        }
        int count = kind == PAYOUT.MEDAL ? Math.Min(pile, 4) : pile switch { 1 => 1, 2 => 2, 3 => 3, 4 => 5, 5 => 8, _ => 12 };
        for (int i = 0; i < count; i++)
            yield return kind == PAYOUT.EVENT_TICKET ? (new(i % 3 * 16 - 8, i * 2.7f, i % 4 * 15 - 15), i * 23 % 60 - 30)
                : (new((i - (count - 1) / 2f) * 52, 0, -i * 16), 0);
    }
}
