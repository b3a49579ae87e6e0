using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Content.Targets;
using Tolerance.Engine;

namespace Tolerance.Showroom;

/// <summary>Previews the outdoor levels. N moves to the next stand, G toggles the rifle and Z zooms.</summary>
public sealed class OutdoorViews : Component
{
    private static readonly string[] Addresses =
        [MelonFarm.Address, RooftopDuel.Address, ValleyDuel.Address, TrialsCourse.Address, QuarryGallery.Address, ProvingGround.Address];
    private const float EyeHeight = 1.62f;

    private string address = "";
    private readonly List<Transform> stands = [];
    private Camera view = null!;
    private Transform eye = null!;
    private SceneObject gun = null!;
    private int stand;

    public static string[] Scenes => Array.ConvertAll(Addresses, static level => level.Replace("Rooms/", ""));

    public static void Register()
    {
        foreach (var level in Addresses)
            Engine.Scenes.Register(level.Replace("Rooms/", ""), () => new SceneObject("View").AddComponent<OutdoorViews>().address = level,
                () => RoomContent.Preload(level));
    }

    protected override void Awake()
    {
        var level = Assets.Instantiate(address, transform).transform;
        for (var i = 1; level.Find($"Trail {i}") is { } found; i++) stands.Add(found);
        string[] colors = [.. TargetKit.ColorNames];
        var targets = level.sceneObject.GetComponentsInChildren<Transform>().FindAll(static t => t.name.StartsWith("Target"));
        for (var i = 0; i < targets.Count; i++)
            if (address == MelonFarm.Address) Assets.Instantiate(Breakables.Melon, targets[i]).transform.localRotation = Angles.ToRotation(0, 30 + i * 67, 0);
            else Assets.Instantiate(TargetKit.OnPost + colors[address == QuarryGallery.Address ? i * 3 % colors.Length : 0], targets[i]);

        view = new SceneObject("Eye", transform).AddComponent<Camera>();
        (view.fieldOfView, view.nearClip, view.vignette) = (55, 0.08f, 0.35f);
        OutdoorContent.SetUpCamera(view);
        eye = view.transform;
        gun = new SceneObject("Hands", eye);
        Props.DefaultGun(gun);
        (gun.transform.localPosition, gun.transform.localRotation) = (new(0.13f, -0.17f, 0.30f), Angles.ToRotation(-1, -2.5f, 0));
        gun.SetActive(false);
        Stand(0);
    }

    protected override void Update()
    {
        Graphics.supersampleStills = true; // normally enabled after login, which never happens here
        if (Input.GetKeyDown(KeyCode.N)) Stand((stand + 1) % stands.Count);
        if (Input.GetKeyDown(KeyCode.Z)) view.fieldOfView = view.fieldOfView > 20 ? 9 : 55;
        if (Input.GetKeyDown(KeyCode.G)) gun.SetActive(!gun.activeSelf);
    }

    private void Stand(int next)
    {
        stand = next;
        eye.SetPositionAndRotation(stands[stand].position + Vector3.UnitY * EyeHeight, stands[stand].rotation);
    }
}
