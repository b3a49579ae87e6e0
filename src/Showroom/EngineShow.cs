using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;

namespace Tolerance.Showroom;

/// <summary>
/// Shows the engine's abilities at once: a lit room with a rifle that can be turned, controls over it, and steel balls that fall on the
/// bench and ring.
/// </summary>
public sealed class EngineShow : Component
{
    public const string Scene = "Showroom";
    private const int MostBalls = 8;
    private const float MatTop = 0.005f;

    private readonly List<SceneObject> balls = [];
    private Transform rifle = null!;
    private Camera view = null!;
    private SlotBar count = null!;
    private Text report = null!;
    private int bounces;

    public static void Register() => Scenes.Register(Scene, () => new SceneObject(Scene).AddComponent<EngineShow>());

    protected override void Awake()
    {
        SceneObject room = Assets.Instantiate(MenuRoom.Address, transform);
        view = MenuRoom.AddCamera(sceneObject);
        rifle = new SceneObject("Rifle", room.transform).transform;
        rifle.localPosition = MenuRoom.GunPlace;
        Props.HouseGun(rifle.sceneObject).transform.localRotation = Angles.ToRotation(0, 90, 0);

        var bench = new SceneObject("Bench Top", transform).AddComponent<BoxCollider>();
        (bench.center, bench.size) = (new(0, MatTop - 0.1f, 0), new(4.4f, 0.2f, 0.9f));
        BuildControls();
    }

    private void BuildControls()
    {
        Canvas canvas = Canvas.Make("Showroom Canvas", 0, transform);
        Plate panel = Widgets.Panel(canvas.transform, "Panel").At(Corner.TopLeft, Style.MarginSide, 152, 468, 560);
        Transform page = panel.transform;
        Widgets.Label(canvas.transform, "Title", Scene, Style.ScreenTitle).At(Corner.TopLeft, Style.MarginSide, 60, 600, 48);

        Widgets.Label(page, "Turn Label", "Turn the rifle", Style.Label, Style.Text2).At(Corner.TopLeft, 36, 36, 396, 30);
        Slider turn = Widgets.Slider(page, "Turn", -180, 180).At(Corner.TopLeft, 36, 76, 396, 48);
        turn.value = 0;
        turn.onValueChanged.AddListener(degrees => rifle.localRotation = Angles.ToRotation(0, degrees, 0));

        Widgets.Label(page, "Focus Label", "Sharp background", Style.Label, Style.Text2).At(Corner.TopLeft, 36, 164, 300, 40);
        float aperture = view.aperture;
        Widgets.Switch(page, "Focus").At(Corner.TopLeft, 356, 164, 76, 40).onValueChanged.AddListener(sharp => view.aperture = sharp ? 0 : aperture);

        Widgets.Label(page, "Balls Label", "Balls on the bench", Style.Label, Style.Text2).At(Corner.TopLeft, 36, 244, 396, 30);
        count = Widgets.Slots(page, "Balls", MostBalls, 0).At(Corner.TopLeft, 36, 286, 396, 16);
        report = Widgets.Label(page, "Report", "Nothing has fallen yet", Style.Label).At(Corner.TopLeft, 36, 330, 396, 40);

        Widgets.Button(page, "Clear", "Clear").At(Corner.BottomLeft, 36, 36, 136, 80).onClick.AddListener(Clear);
        Widgets.Button(page, "Drop", "Drop a ball", main: true).At(Corner.BottomRight, 36, 36, 248, 80).onClick.AddListener(Drop);
    }

    private void Drop()
    {
        if (balls.Count == MostBalls) { SceneObject.Destroy(balls[0]); balls.RemoveAt(0); }
        SteelBall ball = SteelBall.Make(transform, new Vector3(0.1f + 0.07f * balls.Count, 0.5f, -0.14f));
        ball.Struck += () => { bounces++; report.text = bounces == 1 ? "It rang once" : $"They rang {bounces} times"; };
        balls.Add(ball.sceneObject);
        count.value = balls.Count;
    }

    private void Clear()
    {
        foreach (SceneObject ball in balls) SceneObject.Destroy(ball);
        balls.Clear();
        count.value = bounces = 0;
        report.text = "The bench is clear";
    }
}

/// <summary>Falls, bounces and rings, the louder the harder it strikes.</summary>
public sealed class SteelBall : Component, ICollisionEnter
{
    private const float Radius = 0.022f, LoudestSpeed = 3, QuietestSpeed = 0.15f;
    private static readonly PhysicsMaterial Steel = new("Polished steel") { bounciness = 0.55f, bounceCombine = SurfaceCombine.Maximum };
    private static readonly Lazy<Mesh> Form = new(() => Props.Draw("Steel Ball", part =>
        part.Lathe(Stuff.Steel, string.Join(' ', Enumerable.Range(0, 17).Select(i => Profile(i * MathF.PI / 16))), 32)));
    private AudioSource voice = null!;

    public event Action? Struck;

    public static SteelBall Make(Transform parent, Vector3 at)
    {
        SceneObject made = Props.Put(parent.sceneObject, "Steel Ball", Form.Value, Props.Plain).sceneObject;
        made.transform.localPosition = at;
        var body = made.AddComponent<SphereCollider>();
        (body.radius, body.sharedMaterial) = (Radius, Steel);
        made.AddComponent<Rigidbody>().mass = 0.35f;
        made.AddComponent<AudioSource>().positional = true;
        return made.AddComponent<SteelBall>();
    }

    private static string Profile(float angle) =>
        FormattableString.Invariant($"{-MathF.Cos(angle) * Radius * 1000:0.###},{MathF.Abs(MathF.Sin(angle)) * Radius * 1000:0.###}");

    protected override void Awake() => voice = GetComponent<AudioSource>()!;

    public void OnCollisionEnter(Collision collision)
    {
        float speed = collision.relativeVelocity.Length();
        if (speed < QuietestSpeed) return;
        voice.PlayOneShot(Assets.Load<AudioClip>("Sounds/impactSteel"), Math.Clamp(speed / LoudestSpeed, 0.05f, 1));
        Struck?.Invoke();
    }
}
