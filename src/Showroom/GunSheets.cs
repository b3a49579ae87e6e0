using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>Sheets that show every gun, every finish and every reticle side by side, to judge them at a glance.</summary>
public static class GunSheets
{
    private const int FinishesOnASheet = 28;

    public static void Register()
    {
        Sheet("Guns", 5, () => GameTables.GunIds.Select(id => (id.ToString(), Plain(id))));
        Sheet("Rich Guns", 5, () => GameTables.GunIds.Select(id => (id.ToString(), Rich(id))));
        foreach (GunID gun in (GunID[])[GunID.M4, GunID.M1911, GunID.MB590])
            for (int first = 0, page = 1; first < GameTables.Shipped.Camos.Camos.Count; first += FinishesOnASheet, page++)
            {
                int start = first;
                Sheet($"Finishes {gun} {page}", 4,
                    () => GameTables.Shipped.Camos.Camos.Skip(start).Take(FinishesOnASheet).Select(camo => (camo.CamoName, Covered(gun, camo.CamoID))));
            }
        Pictures("Reticles", 10, 152, () => GunManager.instance.reticleAssets.reticleData.Select(reticle => (reticle.reticleName, reticle.reticleIconSprite)));
        Pictures("Gun Pictures", 7, 150, () => GameTables.GunIds.Select(id => (id.ToString(), GunManager.instance.GetGunData(id)!.icon)));
        Pictures("Part Pictures", 10, 104,
            () => GunManager.instance.GetGunData(GunID.M4)!.partsCategories.SelectMany(category => category.gunParts).Select(part => (part.name, part.icon)));
    }

    private static void Sheet(string scene, int columns, Func<IEnumerable<(string, GunDisplay)>> guns) =>
        Scenes.Register(scene, () => new SceneObject(scene).AddComponent<GunSheet>().Fill(columns, guns));

    private static void Pictures(string scene, int columns, float height, Func<IEnumerable<(string, Sprite?)>> images) =>
        Scenes.Register(scene, () => new SceneObject(scene).AddComponent<SpriteSheetView>().Fill(columns, height, images));

    private static GunDisplay Make(GunID id) => SceneObject.Instantiate(GunManager.instance.gunAssets.displays[id]);

    private static GunDisplay Plain(GunID id)
    {
        GunDisplay gun = Make(id);
        gun.Show(GunBuild.Default(id));
        return gun;
    }

    private static GunDisplay Covered(GunID id, CamoID camo)
    {
        GunDisplay gun = Plain(id);
        gun.ChangeAllActivePartsColorAndTexture(GunManager.instance.GetCamo(camo, id)!);
        return gun;
    }

    /// <summary>Every slot filled with a non-default part, in two finishes that vary from gun to gun.</summary>
    private static GunDisplay Rich(GunID id)
    {
        int finishes = GameTables.Shipped.Camos.Camos.Count;
        PartFinish main = new((CamoID)(((int)id * 11 + 6) % finishes)), second = new((CamoID)(((int)id * 17 + 13) % finishes));
        GunBuild build = GunBuild.Default(id) with { Reticle = ReticleBuild.Default with { Color = "00FF3C" } };
        foreach (PartCategoryEntry category in GameTables.Shipped.PartKits[id].Categories)
        {
            PART_CATEGORY kind = category.PartCategory;
            bool accent = kind is PART_CATEGORY.MAGAZINE or PART_CATEGORY.GRIP or PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.HILT or PART_CATEGORY.HAFT;
            int index = (category.GunParts.Count * 2 - 1 - (int)id % 2) % category.GunParts.Count;
            build = build.With(kind, (build[kind] with { Index = index, Rail = 0.5f }).WithFinish(-1, _ => accent ? second : main));
        }
        GunDisplay gun = Make(id);
        gun.Show(build);
        return gun;
    }
}

/// <summary>Guns in a grid, all equally large, with their names.</summary>
public sealed class GunSheet : Component
{
    private const float Height = 1, Distance = 10;
    private int columns;
    private Func<IEnumerable<(string Name, GunDisplay Gun)>> guns = null!;

    internal void Fill(int columns, Func<IEnumerable<(string, GunDisplay)>> guns) => (this.columns, this.guns) = (columns, guns);

    protected override void Start()
    {
        Studio.Begin(transform);
        var sun = new SceneObject("Sun", transform).AddComponent<Light>();
        (sun.type, sun.intensity, sun.color) = (LightType.Sun, 3.2f, Color.Hex(0xFFF4E6u));
        sun.transform.localRotation = Angles.ToRotation(38, 24, 0);
        var camera = new SceneObject("Camera", transform).AddComponent<Camera>();
        (camera.orthographicSize, camera.background, camera.vignette) = (Height, Color.Hex(0x4A5158u), 0);
        camera.transform.localPosition = new(0, 0, -Distance);
        // Supersampled, so that small guns keep clean edges.
        camera.targetTexture = new RenderTexture(Screen.width * 2, Screen.height * 2);
        Canvas canvas = Canvas.Make("Names", 0, transform);
        Widgets.Add<Image>(canvas.transform, "Picture").Filling().sprite = new Sprite(camera.targetTexture);
        (string Name, GunDisplay Gun)[] shown = [.. guns()];
        int rows = (shown.Length + columns - 1) / columns;
        var cell = new Vector2(Height * 2 * 16 / 9 / columns, Height * 2 / rows);
        for (int i = 0; i < shown.Length; i++)
        {
            (string name, GunDisplay gun) = shown[i];
            (int column, int row) = (i % columns, i / columns);
            Bounds size = gun.bounds;
            float scale = MathF.Min(cell.X * 0.88f / size.Size.Z, cell.Y * 0.72f / size.Size.Y);
            gun.transform.SetParent(transform, keepWorldPose: false);
            gun.transform.localScale = new(scale);
            gun.transform.localRotation = Angles.ToRotation(0, 90, 0);
            gun.transform.localPosition = new((column + 0.5f) * cell.X - Height * 16 / 9 - size.Center.Z * scale,
                Height - (row + 0.45f) * cell.Y - size.Center.Y * scale, 0);
            Widgets.Label(canvas.transform, name, name, Style.Hint with { align = TextAlign.Center }, Style.Text2)
                .At(Corner.TopLeft, column * 1920f / columns, (row + 1) * 1080f / rows - 34, 1920f / columns, 30);
        }
    }
}

/// <summary>Sprites in a grid, with their names.</summary>
public sealed class SpriteSheetView : Component
{
    private const float Width = 1840, Left = 40, Top = 36, NameHeight = 54;
    private int columns;
    private float height;
    private Func<IEnumerable<(string Name, Sprite? Picture)>> pictures = null!;

    internal void Fill(int columns, float height, Func<IEnumerable<(string, Sprite?)>> images) =>
        (this.columns, this.height, this.pictures) = (columns, height, images);

    protected override void Start()
    {
        Studio.Begin(transform);
        Canvas canvas = Canvas.Make("Pictures", 0, transform);
        Widgets.Scrim(canvas.transform, Style.Ink8);
        int i = 0;
        foreach ((string name, Sprite? image) in pictures())
        {
            float width = Width / columns, x = Left + i % columns * width, y = Top + i / columns * (height + NameHeight);
            Image shown = Widgets.Add<Image>(canvas.transform, name).At(Corner.TopLeft, x + 16, y, width - 32, height);
            (shown.sprite, shown.preserveAspect) = (image, true);
            Widgets.Label(canvas.transform, name, name, Style.Hint with { align = TextAlign.Center, minScale = 0.7f }, Style.Text2)
                .At(Corner.TopLeft, x + 4, y + height + 6, width - 8, 28);
            i++;
        }
    }
}
