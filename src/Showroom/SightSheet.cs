/*
 * Draws a grid of camera views, each looking along one gun's sight at a ringed target. Start sets
 * up the light and the label canvas, then calls Look for each part of the listed categories. Look
 * takes its place in the world, its grid cell and its camera depth from the shared count and
 * raises it at the end, so the canvas must exist before the first call.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>
/// What the eye sees through each sight of some guns, with a target straight before it. Where the reticle lies on the target's middle, the gun
/// shoots where it looks.
/// </summary>
public sealed class SightSheet : Component
{
    private const int Columns = 5, Rows = 4;
    /// <summary>
    /// A neighbour's target is 60 to the side and 25 ahead, about 67 degrees off the axis and so
    /// outside a 34-degree view.
    /// </summary>
    private const float Apart = 60, TargetDistance = 25;
    private static readonly (GunID Gun, PART_CATEGORY Category)[] Shown =
        [(GunID.M4, PART_CATEGORY.IRON_SIGHT), (GunID.M4, PART_CATEGORY.SIGHT), (GunID.M1911, PART_CATEGORY.SLIDE), (GunID.M1911, PART_CATEGORY.SIGHT), (GunID.AK, PART_CATEGORY.IRON_SIGHT)];
    private static readonly Lazy<Mesh> Target = new(() =>
    {
        var part = new Part("target");
        // Circles of 500, 400, 300, 200 and 100 in alternating colours. Each lies 4 further
        // forward than the last, so the smaller ones are not hidden in the larger.
        for (int ring = 0; ring < 5; ring++)
            part.Slab(new Substance(ring % 2 == 0 ? 0xFFD9DCDB : 0xFFD2603A, 0, 0.8f, Grain.None, Paintable: false), Shape.Circle(0, 0, 500 - ring * 100, 40), -ring * 4 - 4, -ring * 4, 0, Engine.Geometry.Face.Front);
        return Mesh.From(part.Pieces[0].Mesh, part.Name);
    });

    private Canvas names = null!;
    private int count;

    protected override void Start()
    {
        Studio.Begin(transform);
        var sun = new SceneObject("Sun", transform).AddComponent<Light>();
        (sun.type, sun.intensity) = (LightType.Sun, 3);
        sun.transform.localRotation = Angles.ToRotation(40, 30, 0);
        names = Canvas.Make("Names", 0, transform);
        // Stops at 20 views, the number of cells; further parts are left out.
        foreach ((GunID gun, PART_CATEGORY category) in Shown)
            for (int part = 0; part < GunManager.instance.GetGunData(gun)!.GetGunPartCategoryData(category)!.gunParts.Count && count < Columns * Rows; part++) Look(gun, category, part);
    }

    private void Look(GunID id, PART_CATEGORY category, int part)
    {
        Transform eye = new SceneObject("Eye", transform).transform;
        eye.localPosition = new(count * Apart, 0, 0);
        GunObject gun = GunManager.instance.SpawnNewGun(id)!;
        gun.transform.SetParent(eye, keepWorldPose: false);
        // Back to the default parts first, so that only the part under test differs.
        gun.ResetDefaultGunParts();
        gun.ToggleActiveGunPart(category, part);
        GunPartData sight = gun.GetCurrentActiveGunPartData(category)!;
        // Moves the gun, not the camera: the eye stays at the origin and the sight's own aiming
        // pose brings it into line.
        gun.transform.SetLocalPose(sight.aimDownSightGunPos, Angles.ToRotation(sight.aimDownSightGunRot));
        if (sight.customCamLens) gun.SetSniperCam(sight);

        var target = new SceneObject("Target", eye).AddComponent<MeshRenderer>();
        (target.mesh, target.sharedMaterial) = (Target.Value, new Material(Shader.lit, "target"));
        target.transform.localPosition = new(0, 0, TargetDistance);

        (int column, int row) = (count % Columns, count / Columns);
        var camera = eye.sceneObject.AddComponent<Camera>();
        (camera.fieldOfView, camera.background, camera.vignette, camera.depth) = (34, Color.Hex(0x8296A6u), 0, count);
        // Viewports count from the bottom, labels from the top. View 7 is column 2, row 1: its
        // viewport starts at (0.4, 0.5) and its label at (768, 508).
        camera.viewport = new(column / (float)Columns, 1 - (row + 1f) / Rows, 1f / Columns, 1f / Rows);
        string name = $"{gun.displayName}: {sight.name}";
        Widgets.Label(names.transform, name, name, Style.Hint with { align = TextAlign.Center }).At(Corner.TopLeft, column * 1920f / Columns, (row + 1) * 1080f / Rows - 32, 1920f / Columns, 28);
        count++;
    }
}
