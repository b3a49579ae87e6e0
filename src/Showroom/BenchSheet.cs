using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>
/// A contact sheet of the workshop's camera framings for a gun: overview, each part category, and each sight. An outline marks the area that the UI leaves
/// free.
/// </summary>
public sealed class BenchSheet : Component
{
    private const int Columns = 4;
    private const float Apart = 40;
    private GunID id;
    private bool sights;
    private int count;
    private WorkshopManager workshop = null!;
    private Canvas names = null!;

    public static void Register()
    {
        foreach (GunID gun in GameTables.GunIds)
        {
            Scenes.Register($"Bench {gun}", () => new SceneObject("Bench").AddComponent<BenchSheet>().id = gun);
            Scenes.Register($"Bench Sights {gun}", () =>
            {
                var sheet = new SceneObject("Sights").AddComponent<BenchSheet>();
                (sheet.id, sheet.sights) = (gun, true);
            });
        }
    }

    protected override void Start()
    {
        Studio.Begin(transform, 1.3f);
        var sun = new SceneObject("Sun", transform).AddComponent<Light>();
        (sun.type, sun.intensity) = (LightType.Sun, 2.6f);
        sun.transform.localRotation = Angles.ToRotation(42, 24, 0);
        workshop = Assets.Instantiate(nameof(WorkshopManager)).GetComponent<WorkshopManager>()!;
        var ground = new SceneObject("Ground", transform).AddComponent<Camera>();
        (ground.depth, ground.cullingMask, ground.background) = (-1, 0, Style.Ink8);
        names = Canvas.Make("Names", 100, transform);
        GunObject gun = Put();
        if (sights)
        {
            for (int i = 0; i < gun.GetGunPartCategoryData(PART_CATEGORY.SIGHT)?.gunParts.Count; i++)
            {
                GunObject own = Put();
                own.ToggleActiveGunPart(PART_CATEGORY.SIGHT, i);
                GunPartData sight = own.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT)!;
                if (sight.customCamLens) own.SetSniperCam(sight);
                own.ToggleCurrentActiveSightLensCover(sight, false);
                Look(own, sight.name, looks => looks.ThroughSight(sight), null);
            }
            return;
        }
        Look(gun, gun.displayName, looks => looks.Overview(gun, workshop.buildGunFrame), workshop.buildGunFrame);
        Look(gun, "Inspection", looks => looks.Inspection(gun, workshop.inspectGunFrame), workshop.inspectGunFrame);
        foreach (GunPartCategoryData category in gun.partsCategories)
            Look(gun, $"{category.partCategory} {category.activePart?.name}",
                looks => looks.CloseUp(gun, category, workshop.buildGunFrame), workshop.buildGunFrame);
    }

    /// <summary>A gun with every slot filled, posed as on the bench.</summary>
    private GunObject Put()
    {
        GunBuild build = GunBuild.Default(id);
        foreach (PartCategoryEntry category in GameTables.Shipped.PartKits[id].Categories)
            if (category.Removable) build = build.With(category.PartCategory, build[category.PartCategory] with { Index = 0 });
        GunObject gun = GunManager.instance.SpawnNewGun(id)!;
        gun.transform.SetParent(transform, keepWorldPose: false);
        gun.transform.SetLocalPose(new(0, 0, sights ? count * Apart : 0), Angles.ToRotation(0, 90, 0));
        gun.Show(build);
        return gun;
    }

    private void Look(GunObject gun, string name, Func<GunFraming, CameraShot> look, RectTransform? frame)
    {
        (int column, int row) = (count % Columns, count / Columns);
        var camera = new SceneObject("Eye", transform).AddComponent<Camera>();
        (camera.fieldOfView, camera.background, camera.vignette, camera.depth, camera.nearClip, camera.msaaQuality) =
            (30, Color.Hex(0x39424Au), 0, count, 0.02f, Quality.Medium);
        camera.viewport = new(column / (float)Columns, 1 - (row + 1f) / Columns, 1f / Columns, 1f / Columns);
        CameraShot view = look(new(camera, () => gun.transform.localToWorld));
        camera.transform.SetLocalPose(view.Position, Angles.ToRotation(view.Degrees));

        Vector2 cell = names.rectTransform.size / Columns;
        Widgets.Label(names.transform, name, name, Style.Hint with { align = TextAlign.Center, minScale = 0.7f })
            .At(Corner.TopLeft, column * cell.X, (row + 1) * cell.Y - 30, cell.X, 28);
        if (frame is not null)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            frame.GetWorldCorners(corners);
            Vector2 low = new Vector2(corners[0].X, corners[0].Y) / Screen.size * cell, high = new Vector2(corners[2].X, corners[2].Y) / Screen.size * cell;
            Plate free = Widgets.Add<Plate>(names.transform, "Free")
                .At(Corner.TopLeft, column * cell.X + low.X, (row + 1) * cell.Y - high.Y, high.X - low.X, high.Y - low.Y);
            (free.color, free.edge) = (Color.clear, Style.Line);
        }
        count++;
    }
}
