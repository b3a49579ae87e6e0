/*
 * Registers a scene in which the proving ground can be walked through in first person. The
 * registered callback builds the camera, the arms, the walker and a crosshair, and hands the
 * walker to the crosshair as its controller, which reads the movement state through IPlayerState.
 * Start adds the capsule around the eye, and Update then turns the keys into heading, speed and
 * fall for each frame and passes the speed on to the arms' animator.
 */
using System.Numerics;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Content.Screens.Range;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.UIModules.UIElements.Crosshair;

namespace Tolerance.Showroom;

/// <summary>A simple first-person walker for the proving ground: arrow keys move and turn, Shift sprints.</summary>
public sealed class PreviewWalker : Component, IPlayerState
{
    public const string Scene = "Proving Ground Walk";
    private const float EyeHeight = 1.69f, TurnPerSecond = 95, Gravity = 9.81f;

    private CharacterController body = null!;
    private float heading, speed, falling;
    private bool runs;

    /// <summary>
    /// Speed is eased and only creeps towards zero, so anything up to 0.3 counts as standing still.
    /// </summary>
    private bool Goes => MathF.Abs(speed) > 0.3f;
    public ControllerState GetState() => !Goes ? ControllerState.Idle : runs ? ControllerState.Sprinting : ControllerState.Walking;
    public bool CompareState(ControllerState state) => GetState() == state;
    /// <summary>
    /// Tests bits, so a mask of several states matches when it contains the current one.
    /// </summary>
    public bool HasState(ControllerState state) => (GetState() & state) != 0;

    public static void Register() => Scenes.Register(Scene, static () =>
    {
        Assets.Instantiate(ProvingGround.Address);
        var eye = new SceneObject("Eye").AddComponent<Camera>();
        OutdoorContent.SetUpCamera(eye);
        (eye.nearClip, eye.vignette) = (0.03f, 0.3f);
        eye.transform.position = new(-13.2f, EyeHeight, 0.4f);
        ArmsPreview.Begin(eye, GunID.M4);
        var stroller = eye.sceneObject.AddComponent<PreviewWalker>();
        Canvas canvas = Canvas.Make("Crosshair Canvas");
        RectTransform[] arms = HudWidgets.Arms(Widgets.Group(canvas.transform, "Crosshair").At(Corner.Center, 0, 0, 0, 0), 0);
        var crosshair = canvas.sceneObject.AddComponent<Crosshair>();
        (crosshair.controller, crosshair.crosshairPreset) = (stroller,
            new GunCrosshairPreset { upElement = arms[0], downElement = arms[1], leftElement = arms[2], rightElement = arms[3] });
    });

    protected override void Start()
    {
        // Takes over the yaw the eye already has, because Update rewrites the whole rotation from
        // heading.
        heading = transform.eulerAngles.Y;
        body = sceneObject.AddComponent<CharacterController>();
        (body.radius, body.height, body.stepOffset) = (0.26f, 1.8f, 0.4f);
        // The transform is the eye, not the feet, so the capsule hangs below it. Its centre lies
        // at 0.9 + skinWidth - 1.69, which puts its bottom one skin width above the floor when the
        // eye is 1.69 up.
        body.center = new(0, body.height / 2 + body.skinWidth - EyeHeight, 0);
    }

    protected override void Update()
    {
        float ahead = (Input.GetKey(KeyCode.UpArrow) ? 1 : 0) - (Input.GetKey(KeyCode.DownArrow) ? 0.6f : 0);
        // Sprinting works forwards only. Backwards the input is -0.6, which gives at most 0.6 *
        // 2.2 = 1.32 units a second.
        runs = Input.GetKey(KeyCode.LeftShift) && ahead > 0;
        heading += ((Input.GetKey(KeyCode.RightArrow) ? 1 : 0) - (Input.GetKey(KeyCode.LeftArrow) ? 1 : 0)) * TurnPerSecond * Time.deltaTime;
        // Closes a share of the gap to the wanted speed each frame. The cap of 1 stops a frame
        // longer than 1/9 second from overshooting it.
        speed += (ahead * (runs ? 5.5f : 2.2f) - speed) * MathF.Min(1, Time.deltaTime * 9);
        transform.rotation = Angles.ToRotation(0, heading, 0);
        // On the ground a constant push of 1 keeps the body pressed to the floor. In the air the
        // fall speed builds up from there.
        falling = body.isGrounded ? 1 : falling + Gravity * Time.deltaTime;
        body.Move((transform.forward * speed - Vector3.UnitY * falling) * Time.deltaTime);
        if (sceneObject.GetComponentInChildren<FirstPersonArms>()?.animator is not { } hands) return;
        hands.SetFloat(ArmClips.Speed, Goes ? MathF.Abs(speed) : 0);
        hands.SetBool(ArmClips.IsSprinting, Goes && runs);
    }
}
