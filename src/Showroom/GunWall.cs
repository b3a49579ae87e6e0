using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Showroom;

/// <summary>Every gun on one wall. Click one to take it down, drag to rotate it and scroll to zoom; <see cref="GunBench"/> customises it.</summary>
public sealed class GunWall : Component
{
    public const string Scene = "Gun Wall";
    private const int HandLayer = 9;
    private const float BoardDistance = 4.55f, MinDistance = 0.35f, MaxDistance = 2.6f, TurnSpeed = 0.3f;
    private static readonly Vector3 Rest = new(4, 270, 0); // the gun's right side, muzzle to the right

    private List<GunDisplay> guns = [];
    private Camera view = null!;
    private Transform board = null!, hand = null!;
    private GunBench bench = null!;
    private Text title = null!;
    private Image gunImage = null!;
    private RectTransform buttons = null!;
    private Vector3 turn = Rest;
    private float distance;
    private bool turning;

    public GunObject? held { get; private set; }

    public static void Register() => Scenes.Register(Scene, () => new SceneObject(Scene).AddComponent<GunWall>());

    protected override void Start()
    {
        Studio.Begin(transform, 1.15f);
        view = new SceneObject("Wall Camera", transform).AddComponent<Camera>();
        (view.fieldOfView, view.background, view.vignette) = (28, Color.Hex(0x14181Bu), 0.35f);
        view.transform.localPosition = new(0, 0, -BoardDistance);
        board = new SceneObject("Board", transform).transform;
        new SceneObject("Cases", transform).AddComponent<PoolManager>(); // destroyed with the wall
        BuildRoom();
        guns = GunBoard.Fill(board);

        Canvas canvas = Canvas.Make("Gun Wall Canvas", 0, transform);
        MakeHand(canvas);
        MakeButtons(canvas);
        Screen.Resized += Resize;
        title = Widgets.Label(canvas.transform, "Title", "", Style.ScreenTitle).At(Corner.TopLeft, 168, 56, 900, 48);
        bench = canvas.sceneObject.AddComponent<GunBench>();
        bench.Closed += PutBack;
        ShowWall(true);
    }

    // The held gun has its own render texture, so that rotating it doesn't redraw the wall.
    private void MakeHand(Canvas canvas)
    {
        var camera = new SceneObject("Hand Camera", transform).AddComponent<Camera>();
        (camera.fieldOfView, camera.cullingMask, camera.background, camera.vignette, camera.msaaQuality) =
            (view.fieldOfView, 1 << HandLayer | 1 << GameLayers.PhysicsShell, Color.clear, 0, Quality.Medium);
        camera.transform.localPosition = new(0, 0, -20);
        camera.targetTexture = new RenderTexture(Screen.width, Screen.height);
        view.cullingMask = ~camera.cullingMask;
        hand = new SceneObject("Hand", camera.transform).transform;
        Lamp(camera.transform, new(-0.7f, 1.1f, -0.1f), new(0, 0, 0.9f), 13);
        gunImage = Widgets.Add<Image>(canvas.transform, "Gun").Filling();
        (gunImage.sprite, gunImage.raycastTarget) = (new Sprite(camera.targetTexture), false);
    }

    protected override void OnDestroy() => Screen.Resized -= Resize;

    private void BuildRoom()
    {
        var part = new Part("gun board");
        part.Slab(new Substance(0xFF3C4340, 0, 0.82f, Grain.Holes, 0.6f, Paintable: false), Shape.Rect(-330, -190, 660, 380), -12, -7, 0.3f);
        for (int y = -190; y < 190; y += 24)
            part.Slab(new Substance(0xFF343A38, 0, 0.8f, Grain.Fine, 1.5f, Paintable: false), Shape.Rect(-330, y, 660, 1.4f), -7, -6.4f, 0.3f);
        Lamp(transform, new(-0.9f, 2.3f, -3.1f), new(0.15f, -0.4f, 0), 95);
        Mesh wall = Mesh.FromRoom(part, seenFrom: view.transform.position);
        BakedLighting.Bake([wall], sceneObject, new Vector3(0.3f, 0.32f, 0.34f), 0.1f).AddTo(board.sceneObject, new Material(Shader.lit, part.Name));
    }

    private static void Lamp(Transform parent, Vector3 at, Vector3 towards, float intensity)
    {
        var lamp = new SceneObject("Lamp", parent).AddComponent<Light>();
        (lamp.type, lamp.shadows, lamp.intensity, lamp.range, lamp.spotAngle, lamp.softness, lamp.color) =
            (LightType.Spot, true, intensity, 9, 76, 0.8f, Color.Hex(0xFFE6C8u));
        lamp.transform.localPosition = at;
        lamp.transform.localRotation = Angles.Look(towards - at, Vector3.UnitY);
    }

    protected override void Update()
    {
        if (held is null) return;
        if (Input.GetMouseButtonDown(0)) turning = !Input.pointerOverUI;
        if (turning && (Input.GetMouseButton(0) || Input.GetMouseButtonDown(0))) turn += new Vector3(-Input.mouseDelta.Y, -Input.mouseDelta.X, 0) * TurnSpeed;
        turn.X = Math.Clamp(turn.X, -75, 75);
        if (!Input.pointerOverUI) distance = Math.Clamp(distance * MathF.Pow(0.9f, Input.scroll.Y), MinDistance, MaxDistance);
    }

    protected override void LateUpdate() { if (held is not null) PlaceHand(); }

    private void MakeButtons(Canvas canvas)
    {
        buttons = Widgets.Group(canvas.transform, "Guns").Filling();
        foreach (GunDisplay gun in guns)
        {
            Button place = Widgets.BareButton(buttons, gun.gunItemID.ToString(), ButtonSkin.Bare);
            place.onClick.AddListener(() => Take(gun));
            Widgets.Label(place.transform, "Name", GunManager.instance.GetGunData(gun.gunItemID)!.displayName, Style.Hint with { align = TextAlign.Center },
                Style.Text2)
                .AcrossBottom(-60, -34, -60, 26);
        }
        Resize();
    }

    private void Resize()
    {
        ((RenderTexture)gunImage.sprite!.texture!).Resize(Screen.width, Screen.height);
        for (int i = 0; i < guns.Count; i++)
        {
            Matrix4x4 place = guns[i].gunModel.transform.localToWorld;
            Vector3 left = view.WorldToViewport(Vector3.Transform(guns[i].bounds.Min, place)),
                right = view.WorldToViewport(Vector3.Transform(guns[i].bounds.Max, place));
            var button = (RectTransform)buttons.GetChild(i);
            (button.anchorMin, button.anchorMax) = (new(left.X, left.Y), new(right.X, right.Y));
            (button.offsetMin, button.offsetMax) = (new(-8), new(8));
        }
    }

    /// <summary>Takes a gun off the wall to look at it.</summary>
    private void Take(GunDisplay chosen)
    {
        PutBack();
        held = GunManager.instance.SpawnShootingRangeGun(chosen.build)!;
        held.transform.SetParent(hand, keepWorldPose: false);
        held.sceneObject.SetLayerRecursively(HandLayer);
        ShowWall(false);
        distance = Math.Clamp(MathF.Max(held.bounds.Size.Z * 2.3f, held.bounds.Size.Y * 3.6f), MinDistance, MaxDistance);
        turn = Rest;
        PlaceHand();
        chosen.sceneObject.SetActive(false);
        (view.focusDistance, view.aperture) = (distance, 0.12f);
        bench.Show(held);
    }

    private void PutBack()
    {
        if (held is null) return;
        GunDisplay place = guns.Find(gun => gun.gunItemID == held.itemID)!;
        place.sceneObject.SetActive(true);
        place.Show(held.build);
        SceneObject.Destroy(held.sceneObject);
        held = null;
        view.focusDistance = 0;
        bench.Hide();
        ShowWall(true);
    }

    private void PlaceHand()
    {
        // Centred in the area that the UI leaves free.
        hand.localPosition = new Vector3(0.022f, 0.025f, 1) * distance;
        hand.localRotation = Quaternion.Conjugate(Angles.ToRotation(turn));
        // Cancels the clips' offset, so that the gun rotates around its centre.
        held!.transform.localPosition = -held.body.localPosition - Vector3.Transform(held.bounds.Center, held.body.localRotation);
    }

    private void ShowWall(bool whole)
    {
        gunImage.sceneObject.SetActive(!whole);
        buttons.sceneObject.SetActive(whole);
        title.text = held?.displayName ?? "Gun wall";
    }
}
