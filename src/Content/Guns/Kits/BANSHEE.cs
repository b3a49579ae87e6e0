using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A pistol-calibre carbine: bronze rifle receivers around a raked pistol magazine.</summary>
internal static class BANSHEE
{
    private const float Flat = 17.4f, RailTop = Flat + 9.5f, Lean = -14;
    private static readonly Substance Frost = new(0xFF4F5F68, 0.25f, 0.5f, Grain.Fine, 0.6f);
    private static readonly Shape Soft = Poly("14,-12.5:3 14,6:12 8.5,17.6:1 -8.5,17.6:1 -14,6:12 -14,-12.5:3");
    private static readonly Shape Round = Poly("12.8,-12.5:1 12.8,5:9 8.5,17.6:1 -8.5,17.6:1 -12.8,5:9 -12.8,-12.5:1");

    public static readonly GunKit Kit = new(GunID.BANSHEE, typeof(GunSimulator_Banshee))
    {
        { "BODY", "RADIAL", p => Body(p, Bronze, Round, Well(3), 1.4f, "-24,-24:3 -58,-24:3 -62,-52:3 -32,-56:5") },
        { "BODY", "CERA", p => Body(p, Frost, Soft, Well(9), 4) },
        { "BODY", "LIGHT", Lightened },
        { "BARREL", "B203", p => Barrel(p, 203) },
        { "BARREL", "B127", p => Barrel(p, 127) },
        { "BARREL", "B292", p => Barrel(p, 292) },
        { "BARREL", "B406", p => Barrel(p, 406) },
        { "HANDGUARD", "SLOT", p => Guard(p, 180) },
        { "HANDGUARD", "SHORT", Short },
        { "HANDGUARD", "LONG", p => Guard(p, 280) },
        { "MAGAZINE", "M30", p => Stick(p, 186) },
        { "MAGAZINE", "M17", p => Stick(p, 102) },
        { "MAGAZINE", "M40", p => Stick(p, 234) },
        { "MAGAZINE", "M50", p => p.At(0, 0, 0, () => p.Drum(Polymer, 52, 54, 104, 32, 23), turn: Lean) },
        { "BUTTSTOCK", "STOCK_SLIDE", Shared.Stocks.Hooked },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Overmoulded },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Moulded()) },
    };

    private static Shape Well(float round) => Poly($"-16,-14:{round} -70,-14:{round} -84,-62:{round} -30,-72:{round} -16,-46:{round * 5}");

    private static void Body(Part p, Substance metal, Shape section, Shape well, float soft, params string[] reliefs)
    {
        p.Covered("Upper", () =>
        {
            p.At(-196, 0, 0, () => p.Wrap(metal, section, 196, 2.6f, 0.7f, (0, Rect(112, -5, 44, 12, 3))));
            p.Slab(metal, section.Grow(-2), -195.5f, -193, 0.3f, Face.Front);
            p.Slab(metal, section.Grow(-2) - Circle(0, 0, 10), -4, -0.5f, 0.3f, Face.Front);
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-66), () =>
            {
                p.Lathe(Carrier, "-180,0 -180,9.6:0.6 -44,9.6:0.6 -40,8 -20,8 -20,0");
                p.Socket("chamber", -20, 0);
            });
            p.Slab(metal, Poly("-98,-8 -88,-8 -88,6:2 -96,8:3"), 10, 18, 2.2f);
            p.DustCover(Parkerised, -86, -38, -8.4f, 14);
            p.ChargingHandle(Anodised, -196);
            p.TopRail(metal, -193, Flat, 19);
        });
        p.Covered("Lower", () =>
        {
            p.Plate(metal, Poly("-13,-12.8 -13,-24:5 -24,-30 -84,-38 -150,-38:4 -153,-44:3 -178,-44:3 -186,-30:12 -206,-14:6 -206,-12.8"), 23, soft);
            p.Plate(metal, well, 27, soft + 0.8f, [.. reliefs.Select(r => new Pocket(Poly(r), 1.2f, 0))]);
            p.TriggerGuard(metal, "-86,-36 -92,-70:8 -148,-70:10 -158,-42 -158,-36", 12, 3.8f);
            p.Lathe(metal, "-212,0 -212,17:1 -197,17:1 -197,0");
            p.RifleControls(metal);
            p.Marking(Engraved, "RADIAL 9", -28, -20, -13.52f, 3.6f);
        });
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 2, 0); p.Socket("BUTTSTOCK", -212, 0); p.Socket("GRIP", -163, -42);
        p.At(-128, -34, 0, () => Shared.Triggers.Curved(p));
        p.Socket("MAGAZINE", -47, -32); p.Socket("IRON_SIGHT", -181, RailTop); p.Socket("SIGHT", -105, RailTop, run: 70); p.Socket("eject", -62, 1, 14);
        p.Socket("hand", -163, -42);
    }

    // Everything that carries no load is milled away.
    private static void Lightened(Part p)
    {
        var windows = Poly("-28,-22:2 -64,-22:2 -46,-40:2") + Poly("-24,-28:2 -44,-46:2 -30,-62:2 -24,-50:3") + Poly("-68,-26:2 -52,-42:2 -76,-58:2")
            + Poly("-48,-48:2 -72,-62:2 -38,-66:2");
        Body(p, Bronze, Poly("13,-12.5 13,3 8.5,17.6 -8.5,17.6 -13,3 -13,-12.5"), Well(1) - windows, 1);
        p.Covered("Lower", () => p.Plate(Parkerised, Poly("-20,-16 -68,-16 -80,-62 -32,-70"), 25, 1)); // liner behind the windows
        p.Covered("Upper", () => p.Cheeks(Bronze, Poly("-194,-11 -118,-11 -128,1 -194,1") - Slot(-180, -5, 14, 5).Repeat(3, 20), 12, 15, 0.8f));
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Parkerised, $"0,0 0,12 14,12 14,9.4:1 {length - 15},9.4:0.6 {Fittings.Thread(length, 7, 4.6f)}");
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Guard(Part p, float length)
    {
        var section = Poly("17.6,-9:2 17.6,7:2 9,17.4:2 -9,17.4:2 -17.6,7:2 -17.6,-9:2 -9,-20:2 9,-20:2");
        var count = (int)((length - 26) / 38);
        var slots = Slot(40, -1, 30, 7).Repeat(count, 38);
        var round = Circle(21, 0, 3.4f, 20).Repeat((int)((length - 20) / 19), 19);
        p.Wrap(Anodised, section, length, 2.6f, 0.7f, (0, slots), (180, slots), (270, slots), (50, round), (130, round), (-50, slots), (230, slots));
        p.TopRail(Anodised, -1, Flat, (int)(length / 10));
        p.Slab(Anodised, section.Grow(1) - section.Grow(-2.4f), length - 8, length + 1, 1, Face.Front);
        p.Slab(Anodised, section.Grow(1.2f) - section.Grow(-2.4f), 0, 17, 1, Face.Front);
        p.Screw(Hardware, 9, -1, 18.6f, 2.6f); p.Screw(Hardware, 9, -1, -18.6f, 2.6f);
        p.HandguardSockets(length, RailTop, 17.6f, -20);
    }

    private static void Short(Part p)
    {
        Guard(p, 110);
        p.Plate(Anodised, Poly("70,-18 108,-18:2 112,-46:5 102,-50:5 92,-32:12 70,-24:3"), 22, 4);
        p.Socket("BOTTOM_RAIL", 42, -20);
    }

    private static void Stick(Part p, float depth) => p.Magazine(() =>
    {
        p.Plate(Polymer, Rect(-16, -depth, 32, depth + 12, 2), 22.4f, 2.6f,
            new Pocket(Circle(-9, -depth + 22, 1.7f, 12).Repeat((int)((depth - 60) / 12), 0, 12), 1, 0));
        p.Cheeks(Polymer, Rect(2, -depth + 8, 9, depth - 48, 2), 10.4f, 12.2f, 0.8f);
        p.Plate(Polymer, Poly($"-18,{-depth - 7}:2 19,{-depth - 7}:3 21,{-depth + 3}:2 -18,{-depth + 3}:2"), 26, 2.2f);
        p.Moving(Moves.Round, -13, 16, Travel.None, () => p.At(0, 0, 0, () => p.Cartridge(Calibre.Nine), turn: -Lean));
    }, Lean);
}
