using System.Numerics;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Range;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.UIModules.UIElements.Animation;
using VantorFPSRuntime.UIModules.UIElements.Crosshair;
using VantorFPSRuntime.UIModules.UIElements.HUD;
using VantorFPSRuntime.WeaponModules;
using Painted = VantorFPSRuntime.UIModules.IMGUI.Crosshair.Crosshair;

namespace Tolerance.Content.Proving;

/// <summary>The proving ground's HUD: crosshair, health, weapons and the interaction prompt.</summary>
internal sealed class ProvingHud : Component
{
    private static readonly CrosshairSpread HitMark = new(26, 60), KillMark = new(46, 60), ShotOpens = new(90, 12);

    /// <summary>Relayed from the equipped weapon: a shot, a hit, a kill.</summary>
    public event Action? Fired, Hurt, Killed;

    private InventorySystem hands = null!;
    private InteractiveObjectViewer look = null!;
    private GrabbingSystem grabs = null!;
    private SceneObject prompt = null!, useKey = null!, grabKey = null!;
    private SpareAmmoReadout cartridges = null!;
    private Text promptText = null!, backText = null!;
    private LongPressImageFill holdBar = null!;
    private InteractiveObjectUISwitcher signs = null!;
    private WeaponReadout weapon = null!;
    private InventoryReadout belt = null!;
    private Crosshair crosshair = null!;
    private ProceduralTransitionHandler signsOfLife = null!;
    private CrosshairPreset usual = null!, ring = null!;
    private CharacterHealth health = null!;
    [NotCloned] private Transform? shown;

    /// <returns>The HUD's root, to be active only while this character is.</returns>
    public static SceneObject Build(IWalker walker)
    {
        Canvas canvas = Canvas.Make("Walker Canvas", Order.Menu);
        var display = canvas.sceneObject.AddComponent<ProvingHud>();
        SceneObject body = ((Component)walker).sceneObject;
        (display.hands, display.look, display.health) =
            (body.GetComponent<WeaponInventorySystem>()!, body.GetComponent<InteractiveObjectViewer>()!, body.GetComponent<FPHealth>()!);
        PlayerSettings.Follow(canvas);
        RectTransform own = Widgets.Group(canvas.transform, "Own").Filling();
        display.BuildHurt(own, walker.View.GetCamera());
        display.BuildCrosshair(own, walker);
        Transform bar = Widgets.Group(own, "Readouts").Filling().sceneObject.AddComponent<ReadoutBar>().transform;
        display.BuildHealth(bar);
        DamageIndicator.Build(own, display.health);
        (display.weapon, display.belt) = (WeaponReadout.Build(bar), InventoryReadout.Build(bar, body.GetComponent<WeaponInventorySystem>()!));
        display.BuildPrompt(canvas.transform);
        display.grabs = body.GetComponent<GrabbingSystem>()!;
        Text help = Widgets.Label(own, "Help", "F1  Controls      ESC  Pause", Style.Hint, Style.Text1)
            .At(Corner.TopLeft, Style.MarginSide, Style.MarginTop, 500, 30);
        (help.outline, help.outlineColor) = (2, Style.Ink9.WithAlpha(0.5f));
        // The HUD fades out on death.
        var fade = own.sceneObject.AddComponent<GroupTransition>();
        (fade.group, fade.handleInteraction) = (own.sceneObject.AddComponent<CanvasGroup>(), false);
        display.signsOfLife = own.sceneObject.AddComponent<ProceduralTransitionHandler>();
        display.backText = Widgets.Label(canvas.transform, "Back In", "", Style.ScreenTitle with { align = TextAlign.Center })
            .At(Corner.Center, 0, -120, 900, 80);
        canvas.sceneObject.SetActive(body.activeSelf);
        return canvas.sceneObject;
    }

    /// <summary>Low-health effect: a red overlay, vignette, desaturation and chromatic aberration.</summary>
    private void BuildHurt(Transform canvas, Camera eye)
    {
        Image blood = Widgets.Add<Image>(canvas, "Hurt").Filling();
        (blood.raycastTarget, blood.color) = (false, new(0.55f, 0.02f, 0.02f, 0));
        var hurt = blood.sceneObject.AddComponent<DamageEffect>();
        var mood = new PostProcessProfile { vignette = 0.85f, saturation = 0.3f, chromaticAberration = new() };
        var volume = eye.sceneObject.AddComponent<PostProcessVolume>();
        (volume.camera, volume.profile) = (eye, mood);
        (hurt.characterHealth, hurt.image, hurt.maxAlpha, hurt.postProcessVolume, hurt.postProcessProfile) = (health, blood, 0.3f, volume, mood);
    }

    private void BuildCrosshair(Transform canvas, IWalker walker)
    {
        bool paints = walker is PlayerRigidbodyController;
        RectTransform middle = Widgets.Group(canvas, "Crosshair").At(Corner.Center, 0, 0, 0, 0),
            marks = Widgets.Group(canvas, "Hit Marker").At(Corner.Center, 0, 0, 0, 0);
        marks.localRotation = Angles.ToRotation(0, 0, 45);
        RectTransform[] arms = HudParts.Arms(middle, 0), hits = HudParts.Arms(marks, 0), kills = HudParts.Arms(marks, 4);
        foreach (RectTransform arm in kills) arm.Find("White")!.GetComponent<Plate>()!.color = Style.Loss;
        crosshair = paints ? middle.sceneObject.AddComponent<Painted>() : middle.sceneObject.AddComponent<Crosshair>();
        crosshair.controller = walker;
        crosshair.crosshairPreset = new GunCrosshairPreset { upElement = arms[0], downElement = arms[1],
            leftElement = arms[2], rightElement = arms[3], hideState = ControllerState.Zooming };
        usual = paints ? PaintedCrosshairs.Arms(canvas, walker) : crosshair.crosshairPreset;
        ring = PaintedCrosshairs.Ring(canvas, walker);
        crosshair.hitPreset = new GunCrosshairPreset { upElement = hits[0], downElement = hits[1], leftElement = hits[2], rightElement = hits[3] };
        crosshair.killPreset = new GunCrosshairPreset { upElement = kills[0], downElement = kills[1], leftElement = kills[2], rightElement = kills[3] };
        (crosshair.hitHideValue, crosshair.killHideValue, crosshair.killHideSpeed) = (4, 4, 4);
        Bind(crosshair.fireEvent, nameof(Fired), ShotOpens);
        if (crosshair is Painted painted)
        {
            (painted.hitSpread, painted.killSpread) = (HitMark with { speed = 7 }, KillMark with { speed = 4 });
            Hurt += painted.ShowHitEffect;
            Killed += painted.ShowKillEffect;
        }
        else
        {
            Bind(crosshair.hitEvent, nameof(Hurt), HitMark);
            Bind(crosshair.killEvent, nameof(Killed), KillMark);
        }
        crosshair.crosshairStates = [.. Spreads().Select(static entry => new CrosshairState(entry.State, new(entry.Spread, 7)))];

        static IEnumerable<(ControllerState State, float Spread)> Spreads()
        {
            foreach ((ControllerState state, float spread) in new[]
                {
                    (ControllerState.Idle, 14f), (ControllerState.Walking, 26f), (ControllerState.Running, 44f), (ControllerState.Sprinting, 80f),
                    (ControllerState.InAir, 80f)
                })
            {
                yield return (state, spread);
                yield return (state | ControllerState.Crouched, spread * 0.6f);
            }
        }

        void Bind(Crosshair.SpreadEvent bound, string what, CrosshairSpread spread)
        {
            bound.SetTarget(this);
            bound.SetEventName(what);
            bound.SetArg(spread);
        }
    }

    private void BuildHealth(Transform canvas)
    {
        Plate plate = Widgets.Add<Plate>(canvas, "Health").At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 400, 118);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) = (false, Style.Ink9.WithAlpha(0.62f), Style.LineStrong, Style.CardCut);
        Transform place = plate.transform;
        Text points = Widgets.Label(place, "Points", "100", Style.Value with { size = 52 }, Style.Text1).At(Corner.TopLeft, 28, 14, 160, 60);
        points.sceneObject.AddComponent<HealthPointsReceiver>().source = health;
        var alarm = points.sceneObject.AddComponent<BlendColor>();
        (alarm.minNumber, alarm.minNumberColor, alarm.maxNumber, alarm.maxNumberColor) = (20, Style.Loss, 60, Style.Text1);
        Slider bar = Widgets.Bar(place, "Health Bar", 1).At(Corner.BottomLeft, 28, 22, 344, 12);
        bar.sceneObject.AddComponent<HealthSlider>().source = health;
    }

    private void BuildPrompt(Transform canvas)
    {
        Plate plate = Widgets.Add<Plate>(canvas, "Use").At(Corner.Center, 0, 190, 620, 84);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) = (false, Style.Ink9.WithAlpha(0.68f), Style.LineStrong, Style.ButtonCut);
        prompt = plate.sceneObject;
        Transform keys = Widgets.Group(plate.transform, "Use Key").Filling();
        (useKey, grabKey) = (keys.sceneObject, Key(plate.transform, "Grab Object"));
        promptText = Widgets.Label(plate.transform, "Does", "", Style.Value with { size = 32, weight = FontWeight.Medium }, Style.Text1).Filling(86, 0, 20, 0);
        Image fill = PageParts.Fill(plate.transform, "Held", Style.Signal);
        PageParts.Track(fill).AcrossBottom(2, 2, 2, 4);
        holdBar = fill.sceneObject.AddComponent<LongPressImageFill>();
        cartridges = SpareAmmoReadout.Build(plate.transform);
        SceneObject key = Key(keys, "Interact");
        // The key is hidden while the item can't be taken.
        signs = plate.sceneObject.AddComponent<InteractiveObjectUISwitcher>();
        signs.states = [new(1, key), new(2, key)];
        prompt.SetActive(false);

        static SceneObject Key(Transform parent, string action) => HudParts.Follow(
            Widgets.Label(parent, "Key", "", Style.Value with { size = 28, align = TextAlign.Center, smallest = 0.5f }, Style.Signal)
                .At(Corner.Left, 14, 0, 60, 50), action).sceneObject;
    }

    protected override void Start()
    {
        health.OnDeadCallback += signsOfLife.FadeOut;
        health.OnReviveCallback += () =>
        {
            signsOfLife.FadeIn();
            backText.text = "";
        };
        ((RespawnEngineEvent)health.characterRespawnEvent!).wakeUpTimer.AddListener(CountDown);
        hands.OnEquipPerformedCallback += Listen;
    }
    [NotCloned] private readonly HashSet<WeaponShootingSystem> heard = [];
    private void Listen(EquippableItem item)
    {
        if (hands.equippedTransfrom?.GetComponent<WeaponShootingSystem>() is not { } gun || !heard.Add(gun)) return;
        gun.OnFireCallback += () => Fired?.Invoke();
        if (gun is WeaponPhysicsShootingSystem thrower)
        {
            thrower.OnBulletHealthCollisionCallback += _ => Hurt?.Invoke();
            thrower.OnBulletHealthCollisionKillCallback += _ => Killed?.Invoke();
        }
        if (gun is WeaponRayShootingSystem caster)
        {
            caster.OnHealthHitCallback += _ => Hurt?.Invoke();
            caster.OnHealthKillCallback += _ => Killed?.Invoke();
        }
    }

    [NotCloned] private int secondsLeft;
    private void CountDown(float left)
    {
        int now = (int)MathF.Ceiling(left);
        if (now == secondsLeft && backText.text.Length > 0) return;
        backText.text = $"Respawn in {secondsLeft = now}";
    }

    protected override void LateUpdate()
    {
        Transform? held = hands.equippedTransfrom is { sceneObject.activeSelf: true } out_ ? out_ : null;
        if (held != shown)
        {
            weapon.Show(shown = held);
            bool isShotgun = held?.GetComponent<WeaponShootingSystem>() is WeaponPhysicsShotgunShootingSystem or WeaponRayShotgunShootingSystem;
            crosshair.SetCrosshairPreset(isShotgun ? ring : usual);
            belt.Show(held?.GetComponent<EquippableObjectIdentifier>());
        }
        ShowPrompt(look.GetActiveObject());
    }

    private void ShowPrompt(InteractiveObject? seen)
    {
        bool canGrab = seen is null && grabs.enabled && !grabs.IsGrabbing() && grabs.FindTarget() is not null;
        string words = canGrab ? "Grab crate" : (seen as IUsePrompt)?.PromptFor(seen!.GetMessageCode()) ?? "";
        prompt.SetActive(words.Length > 0);
        if (words.Length == 0) return;
        promptText.text = words;
        grabKey.SetActive(canGrab);
        useKey.SetActive(seen is { invokeType: InvokeType.Viewer });
        holdBar.transform.parent!.sceneObject.SetActive(useKey.activeSelf);
        cartridges.Show(seen is AmmoPickup ? shown : null);
        if (seen is null) return;
        holdBar.SetInteractiveObject(seen);
        signs.SetInteractiveObject(seen);
    }
}
