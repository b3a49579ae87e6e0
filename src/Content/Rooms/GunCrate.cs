using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Face = Tolerance.Engine.Geometry.Face;

namespace Tolerance.Content.Rooms;

/// <summary>The shop's gun crates: one model in five skins. The pivot is at the centre and the front faces +x.</summary>
public static class GunCrate
{
    /// <summary>Height and width in metres with the lid closed.</summary>
    public static readonly Vector2 Size = new(0.79f, 0.3f);
    private const float Half = 370, Deep = 160, Seam = 186, Top = 280, LatchTop = 52;

    private sealed record CrateSkin(Substance Shell, Substance Strap, Substance Guard, Substance Fitting, Substance Paint);

    private static readonly Substance Black = new(0xFF1B1D1F, 0.1f, 0.55f, Grain.Fine, 2, Paintable: false),
        Bright = new(0xFFA6AAAC, 1, 0.34f, Grain.Brushed, 1, Paintable: false);
    private static readonly Substance White = new(0xFFE4E3DC, 0, 0.6f, Grain.None, Paintable: false),
        Foam = new(0xFF24272A, 0, 1, Grain.Cloth, Paintable: false);
    private static readonly Dictionary<GunCrateID, CrateSkin> Skins = new()
    {
        [GunCrateID.ENFORCER] = new(Painted(0xFF55656B), Painted(0xFF4C5B61), Black, Bright, White),
        [GunCrateID.DEMOLISHER] = new(Painted(0xFFA85A2A), Painted(0xFF924C22), Black, Bright with { Rgb = 0xFF70695F }, White),
        [GunCrateID.MILITIA] = new(new(0xFF8A7448, 0, 0.7f, Grain.Wood, 0, Paintable: false), new(0xFF5A6238, 0.2f, 0.6f, Paintable: false),
            new(0xFF4A4E38, 0.3f, 0.6f, Paintable: false), Bright with { Rgb = 0xFF7A7A70 }, White),
        [GunCrateID.INTERCEPTOR] = new(Painted(0xFF2C3339), Painted(0xFF242A30), Black, Bright with { Rgb = 0xFF6C7378 },
            new(0xFF5FE0E0, 0, 0.5f, Grain.None, Paintable: false)),
        [GunCrateID.MARSHAL] = new(new(0xFF5C3A26, 0, 0.4f, Grain.Wood, 0, Paintable: false), new(0xFF4A2E1E, 0, 0.42f, Grain.Wood, 1.57f, Paintable: false),
            new(0xFFB58A45, 1, 0.34f, Paintable: false), new(0xFFC29A55, 1, 0.3f, Paintable: false), new(0xFFE2C27E, 0.6f, 0.4f, Grain.None, Paintable: false)),
    };
    private static Substance Painted(uint color) => new(color, 0.25f, 0.5f, Grain.Pebble, 0.4f, Paintable: false);

    /// <summary>The supply drop that holds gold.</summary>
    public const string Supply = "Crates/Supply";
    public static string Address(GunCrateID crate) => "Crates/" + crate;

    public static void Register()
    {
        foreach (GunCrateID crate in Skins.Keys)
        {
            Assets.RegisterTemplate(Address(crate), () => Build(Skins[crate], crate.ToString()));
            Assets.Register(ShopSprites.AddressOf(crate),
                () => ThumbnailRenderer.Of(new(crate + " crate", Assets.Load<SceneObject>(Address(crate)), [], (320, 200),
                    new(16, 26)) { PlaceholderIcon = "supply" }));
        }
        Assets.RegisterTemplate(Supply, static () => Build(Skins[GunCrateID.MILITIA], "SUPPLY"));
    }

    private static SceneObject Build(CrateSkin skin, string name)
    {
        var made = new SceneObject(name);
        Props.Put(made, "Case", part => DrawCase(part, skin, name));
        var lid = new SceneObject("Lid", made.transform);
        // The hinge is at the back. The front is +z in model space, which is +x in the scene.
        lid.transform.localPosition = new(-Deep / 1000, (Seam - Top / 2) / 1000, 0);
        Props.Put(lid, "Cover", part => part.At(0, -Seam, Deep, () => DrawLid(part, skin)));
        var box = made.AddComponent<GunCase>();
        (box.lid, box.latches) = (lid.transform, [.. new[] { -160f, 160 }.Select(x => Latch(lid, skin, x))]);
        box.bounds = new(-new Vector3(0.17f, Size.Y / 2, Size.X / 2), new(0.17f, Size.Y / 2, Size.X / 2));
        AddGlow(box);
        return made;
    }

    /// <summary>Hangs from the lid over its catch and pivots on its upper edge.</summary>
    private static Transform Latch(SceneObject lid, CrateSkin skin, float x)
    {
        var latch = new SceneObject("Latch", lid.transform);
        latch.transform.localPosition = new((2 * Deep + 8) / 1000, LatchTop / 1000, x / 1000);
        Props.Put(latch, "Plate", part =>
        {
            part.Slab(skin.Fitting, Shape.Rect(-26, -LatchTop - 10, 52, 62, 4), -2, 7, 2.5f);
            part.Slab(Black, Shape.Rect(-15, -LatchTop - 2, 30, 24, 3), 2, 11, 2);
        });
        return latch.transform;
    }

    /// <summary>The light and particles of an open crate.</summary>
    private static void AddGlow(GunCase box)
    {
        box.glow = new SceneObject("Glow", box.transform).AddComponent<Light>();
        box.glow.transform.localPosition = new(0, 0.03f, 0);
        (box.glow.range, box.glow.enabled) = (1.6f, false);
        box.particles = new SceneObject("Motes", box.transform).AddComponent<ParticleSystem>();
        box.particles.transform.localRotation = Angles.ToRotation(-90, 0, 0);
    }

    private static void DrawCase(Part part, CrateSkin skin, string name) => part.At(0, -Top / 2, 0, () =>
    {
        foreach (int side in new[] { -1, 1 })
        {
            part.Slab(skin.Shell, Shape.Rect(-Half, 6, Half * 2, Seam - 10, 8), side > 0 ? Deep - 16 : -Deep, side > 0 ? Deep : 16 - Deep, 3);
            part.Slab(skin.Shell, Shape.Rect(-Deep + 4, 8, Deep * 2 - 8, Seam - 12, 8),
                side > 0 ? Half - 16 : -Half, side > 0 ? Half : 16 - Half, 3, Face.Front);
            foreach (float x in new[] { -250f, -70, 70, 250 })
                part.Slab(skin.Strap, Shape.Rect(x - 19, 4, 38, Seam - 10, 4), side > 0 ? Deep - 4 : -Deep - 8, side > 0 ? Deep + 8 : 4 - Deep, 3);
        }
        part.Slab(skin.Shell, Shape.Rect(-Half + 4, -Deep + 4, Half * 2 - 8, Deep * 2 - 8, 10), 4, 16, 3, Face.Top);
        part.Slab(Foam, Shape.Rect(-Half + 17, -Deep + 17, Half * 2 - 34, Deep * 2 - 34, 4), 20, 120, 4, Face.Top);
        part.Slab(Black, Shape.Rect(-Half - 4, Seam - 8, Half * 2 + 8, 7, 3), Deep - 12, Deep + 5, 1.5f);
        foreach (int end in new[] { -1, 1 }) foreach (int side in new[] { -1, 1 }) Guard(part, skin, end, side, 0, 74);
        foreach (float x in new[] { -160f, 160 }) part.Slab(skin.Fitting, Shape.Rect(x - 26, Seam - 66, 52, 52, 4), Deep - 2, Deep + 14, 2.5f);
        // The handle folds against the front.
        foreach (float x in new[] { -62f, 62 }) part.Slab(skin.Fitting, Shape.Rect(x - 11, 100, 22, 40, 4), Deep - 2, Deep + 17, 2.5f);
        part.At(-74, 104, Deep + 20, () => part.Lathe(Black, "0,0 0,10:3 148,10:3 148,0", 20));
        part.Slab(Black, Shape.Rect(-170, 22, 340, 58, 4), Deep - 2, Deep + 9.5f, 1.5f);
        // Raised enough not to z-fight at a distance.
        part.At(-name.Length * 12.6f, 36, 0, () => part.Slab(skin.Paint, Lettering.Write(name, 30), Deep + 9, Deep + 11, 0));
    });

    private static void DrawLid(Part part, CrateSkin skin)
    {
        part.Slab(skin.Shell, Shape.Rect(-Half, Seam + 1, Half * 2, Top - Seam - 10, 14), -Deep, Deep, 6);
        // The straps start higher than the shell, so that they don't z-fight inside the open lid.
        foreach (float x in new[] { -250f, -70, 70, 250 }) part.Slab(skin.Strap, Shape.Rect(x - 19, Seam + 5, 38, Top - Seam - 6, 8), -Deep - 8, Deep + 8, 5);
        part.Slab(Black, Shape.Rect(-Half - 4, Seam, Half * 2 + 8, 7, 3), Deep - 12, Deep + 5, 1.5f);
        foreach (int end in new[] { -1, 1 }) foreach (int side in new[] { -1, 1 }) Guard(part, skin, end, side, Top - 62, 62);
    }

    private static void Guard(Part part, CrateSkin skin, int end, int side, float y, float height) =>
        part.Slab(skin.Guard, Shape.Rect(end > 0 ? Half - 62 : -Half - 12, y, 74, height, 12), side > 0 ? Deep - 60 : -Deep - 12,
            side > 0 ? Deep + 12 : 60 - Deep, 8);
}
