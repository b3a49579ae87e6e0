/*
 * Builds a character's HUD in code and keeps it in step with the weapon, the health and the object
 * in view. Build reads the character's components first and then lays out the parts, with readouts
 * and crosshair under one group that fades on death. Start subscribes to death, revival, the
 * respawn timer and newly equipped weapons, whose shots and hits reach the crosshair through
 * Fired, Hurt and Killed. LateUpdate compares the weapon in hand with the one shown, switches
 * readouts and crosshair when they differ, and then refreshes the prompt.
 */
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
    /// <summary>Room in the prompt for the key, and for the word "Hold" before it.</summary>
    private const float KeyWidth = 86, HoldWidth = 84;
    private static readonly CrosshairSpread HitMark = new(26, 60), KillMark = new(46, 60), FireSpread = new(90, 12);

    /// <summary>Relayed from the equipped weapon: a shot, a hit, a kill.</summary>
    public event Action? Fired, Hurt, Killed;

    private InventorySystem inventory = null!;
    private InteractiveObjectViewer interaction = null!;
    private GrabbingSystem grabs = null!;
    private SceneObject prompt = null!, useKey = null!, heldKey = null!, grabKey = null!;
    private SpareAmmoReadout spareAmmo = null!;
    private Text promptText = null!, respawnText = null!;
    private LongPressImageFill holdBar = null!;
    private InteractiveObjectUISwitcher promptStates = null!;
    private WeaponReadout weapon = null!;
    private InventoryReadout inventoryReadout = null!;
    private Crosshair crosshair = null!;
    private ProceduralTransitionHandler hudFade = null!;
    private CrosshairPreset defaultPreset = null!, shotgunPreset = null!;
    private CharacterHealth health = null!;
    private PlayerView view = null!;
    [NotCloned] private Transform? shown;

    /// <returns>The HUD's root, to be active only while this character is.</returns>
    public static SceneObject Build(IPlayerMotor player)
    {
        Canvas canvas = Canvas.Make("Walker Canvas", CanvasOrder.Menu);
        var hud = canvas.sceneObject.AddComponent<ProvingHud>();
        // The motor has to be a component. Its object carries the inventory, viewer and health,
        // which are stored before the Build methods below run, because BuildHealth and
        // BuildDamageEffect read health.
        SceneObject body = ((Component)player).sceneObject;
        (hud.inventory, hud.interaction, hud.health) =
            (body.GetComponent<WeaponInventorySystem>()!, body.GetComponent<InteractiveObjectViewer>()!, body.GetComponent<FPHealth>()!);
        hud.view = player.View.GetCamera().GetComponent<PlayerView>()!;
        PlayerSettings.Bind(canvas);
        // What goes under this group fades on death. The prompt and the respawn text hang on the
        // canvas itself and so stay out of the fade.
        RectTransform own = Widgets.Group(canvas.transform, "Own").Filling();
        hud.BuildDamageEffect(own, player.View.GetCamera());
        hud.BuildCrosshair(own, player);
        Transform bar = Widgets.Group(own, "Readouts").Filling().sceneObject.AddComponent<ReadoutBar>().transform;
        hud.BuildHealth(bar);
        (hud.weapon, hud.inventoryReadout) = (WeaponReadout.Build(bar), InventoryReadout.Build(bar, body.GetComponent<WeaponInventorySystem>()!));
        hud.BuildPrompt(canvas.transform);
        hud.grabs = body.GetComponent<GrabbingSystem>()!;
        Plate help = HudWidgets.Backing(own, "Help", Style.ChipCut).At(Corner.TopLeft, Style.MarginSide, Style.MarginTop, 330, 52);
        Widgets.Label(help.transform, "Keys", "F1  Controls      ESC  Pause", Style.Hint with { align = TextAlign.Center }, Style.Text1).Filling();
        // The HUD fades out on death.
        var fade = own.sceneObject.AddComponent<GroupTransition>();
        (fade.group, fade.handleInteraction) = (own.sceneObject.AddComponent<CanvasGroup>(), false);
        hud.hudFade = own.sceneObject.AddComponent<ProceduralTransitionHandler>();
        hud.respawnText = Widgets.Label(canvas.transform, "Back In", "", Style.ScreenTitle with { align = TextAlign.Center })
            .At(Corner.Center, 0, -120, 900, 80);
        HudWidgets.Outline(hud.respawnText);
        // Follows the body from the start; PausePage later switches the two together.
        canvas.sceneObject.SetActive(body.activeSelf);
        return canvas.sceneObject;
    }

    /// <summary>Low-health effect: red edges, vignette, desaturation and chromatic aberration.</summary>
    private void BuildDamageEffect(Transform canvas, Camera eye)
    {
        Image blood = Widgets.Add<Image>(canvas, "Hurt").Filling();
        (blood.raycastTarget, blood.color, blood.sprite) = (false, new(0.55f, 0.02f, 0.02f, 0), HudWidgets.DamageVignette());
        var hurt = blood.sceneObject.AddComponent<DamageEffect>();
        var profile = new PostProcessProfile { vignette = 0.85f, saturation = 0.3f, chromaticAberration = new() };
        var volume = eye.sceneObject.AddComponent<PostProcessVolume>();
        (volume.camera, volume.profile) = (eye, profile);
        (hurt.characterHealth, hurt.image, hurt.maxAlpha, hurt.postProcessVolume, hurt.postProcessProfile) = (health, blood, 0.7f, volume, profile);
    }

    private void BuildCrosshair(Transform canvas, IPlayerMotor player)
    {
        // For the rigidbody player the default crosshair is painted in immediate mode, and for
        // other motors it is made of the plates below. The shotgun's ring is painted for both.
        bool paints = player is PlayerRigidbodyController;
        RectTransform center = Widgets.Group(canvas, "Crosshair").At(Corner.Center, 0, 0, 0, 0),
            marks = Widgets.Group(canvas, "Hit Marker").At(Corner.Center, 0, 0, 0, 0);
        marks.localRotation = Angles.ToRotation(0, 0, 45);
        RectTransform[] arms = HudWidgets.Arms(center, 0), hits = HudWidgets.Arms(marks, 0), kills = HudWidgets.Arms(marks, 4);
        // Red with a white rim can be told from a hit even while the screen is red.
        foreach (RectTransform arm in kills) (arm.GetComponent<Plate>()!.color, arm.Find("White")!.GetComponent<Plate>()!.color) = (Color.white, Style.Loss);
        crosshair = paints ? center.sceneObject.AddComponent<Painted>() : center.sceneObject.AddComponent<Crosshair>();
        crosshair.controller = player;
        // The order of the arms is up, down, left, right here and in the hit and kill presets, and
        // has to match what HudWidgets.Arms returns.
        crosshair.crosshairPreset = new GunCrosshairPreset { upElement = arms[0], downElement = arms[1],
            leftElement = arms[2], rightElement = arms[3] };
        // LateUpdate goes back to this preset for anything but a shotgun.
        defaultPreset = paints ? PaintedCrosshairs.Arms(canvas, player) : crosshair.crosshairPreset;
        shotgunPreset = PaintedCrosshairs.Ring(canvas, player);
        crosshair.hitPreset = new GunCrosshairPreset { upElement = hits[0], downElement = hits[1], leftElement = hits[2], rightElement = hits[3] };
        crosshair.killPreset = new GunCrosshairPreset { upElement = kills[0], downElement = kills[1], leftElement = kills[2], rightElement = kills[3] };
        (crosshair.hitHideValue, crosshair.killHideValue) = (4, 4);
        // Binds by name to this HUD's own event, not to a gun's. SubscribeToWeapon raises it for
        // each gun, so a change of weapon needs no new binding.
        crosshair.fireEvent.Bind(this, nameof(Fired), FireSpread);
        // The painted crosshair takes its spreads as fields and its effects as handlers; the other
        // one binds to the events with the spread as an argument.
        if (crosshair is Painted painted)
        {
            (painted.hitSpread, painted.killSpread) = (HitMark with { speed = 7 }, KillMark with { speed = 7 });
            Hurt += painted.ShowHitEffect;
            Killed += painted.ShowKillEffect;
        }
        else
        {
            crosshair.hitEvent.Bind(this, nameof(Hurt), HitMark);
            crosshair.killEvent.Bind(this, nameof(Killed), KillMark);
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
                // Crouched is a flag added to the state, and tightens the spread to 60 percent:
                // idle goes from 14 to 8.4, sprinting from 80 to 48.
                yield return (state | ControllerState.Crouched, spread * 0.6f);
            }
        }
    }

    private void BuildHealth(Transform canvas)
    {
        Transform parent = HudWidgets.Backing(canvas, "Health", Style.CardCut).At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 400, 118).transform;
        Text points = Widgets.Label(parent, "Points", "100", Style.Value with { size = 52 }, Style.Text1).At(Corner.TopLeft, 28, 14, 160, 60);
        points.sceneObject.AddComponent<HealthPointsReceiver>().source = health;
        // The number has the normal text colour at 60 points and the loss colour at 20, the two
        // ends of the blend.
        var alarm = points.sceneObject.AddComponent<BlendColor>();
        (alarm.minNumber, alarm.minNumberColor, alarm.maxNumber, alarm.maxNumberColor) = (20, Style.Loss, 60, Style.Text1);
        Slider bar = Widgets.Bar(parent, "Health Bar", 1).At(Corner.BottomLeft, 28, 22, 344, 12);
        bar.sceneObject.AddComponent<HealthSlider>().source = health;
    }

    private void BuildPrompt(Transform canvas)
    {
        Plate plate = Widgets.Add<Plate>(canvas, "Use").At(Corner.Center, 0, 190, 690, 84);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) = (false, Style.Ink9.WithAlpha(0.68f), Style.LineStrong, Style.ButtonCut);
        prompt = plate.sceneObject;
        Transform keys = Widgets.Group(plate.transform, "Use Key").Filling();
        (useKey, grabKey) = (keys.sceneObject, Key(plate.transform, "Grab Object"));
        promptText = Widgets.Label(plate.transform, "Does", "", Style.Value with { size = 32, weight = FontWeight.Medium, minScale = 0.6f }, Style.Text1)
            .Filling(KeyWidth, 0, 20, 0);
        Image fill = PageWidgets.ProgressBar(plate.transform, "Held", Style.Signal);
        PageWidgets.Track(fill).AcrossBottom(2, 2, 2, 4);
        holdBar = fill.sceneObject.AddComponent<LongPressImageFill>();
        spareAmmo = SpareAmmoReadout.Build(plate.transform);
        // Apart from useKey, its parent: promptStates switches this object and ShowPrompt the
        // parent, and the key is visible only if both are on.
        heldKey = Key(keys, "Interact");
        // Moves the key right to make room for the word: Hold spans 0 to 84, and the key 84 to
        // 144.
        heldKey.GetComponent<Text>()!.At(Corner.Left, HoldWidth, 0, 60, 50);
        Widgets.Label(heldKey.transform, "Hold", "Hold", Style.Value with { size = 28, weight = FontWeight.Medium, align = TextAlign.Right }, Style.Text2)
            .At(Corner.Left, -HoldWidth, 0, HoldWidth, 50);
        // The key is hidden while the item can't be taken.
        promptStates = plate.sceneObject.AddComponent<InteractiveObjectUISwitcher>();
        promptStates.states = [new(1, heldKey), new(2, heldKey)];
        prompt.SetActive(false);

        static SceneObject Key(Transform parent, string action) => HudWidgets.ShowBinding(
            Widgets.Label(parent, "Key", "", Style.Value with { size = 28, align = TextAlign.Center, minScale = 0.5f }, Style.Signal)
                .At(Corner.Left, 14, 0, 60, 50), action).sceneObject;
    }

    protected override void Start()
    {
        health.OnDeadCallback += hudFade.FadeOut;
        health.OnReviveCallback += () =>
        {
            hudFade.FadeIn();
            respawnText.text = "";
        };
        ((RespawnEngineEvent)health.characterRespawnEvent!).wakeUpTimer.AddListener(CountDown);
        inventory.OnEquipPerformedCallback += SubscribeToWeapon;
    }
    /// <summary>
    /// Guns that already have handlers. Without this a gun equipped twice would raise Fired twice
    /// per shot.
    /// </summary>
    [NotCloned] private readonly HashSet<WeaponShootingSystem> subscribed = [];
    private void SubscribeToWeapon(EquippableItem item)
    {
        // Add runs only once a gun is found, and returns false for a known one. Empty hands or an
        // item without a shooting system end here, too.
        if (inventory.equippedTransfrom?.GetComponent<WeaponShootingSystem>() is not { } gun || !subscribed.Add(gun)) return;
        gun.OnFireCallback += () => Fired?.Invoke();
        // Guns that launch bullets and guns that cast rays report hits through different
        // callbacks; both end in Hurt and Killed.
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

    /// <summary>
    /// The number now in the text, so that it is rewritten once a second and not at each tick of
    /// the timer.
    /// </summary>
    [NotCloned] private int secondsLeft;
    private void CountDown(float left)
    {
        // Rounds up, so 2.3 seconds left reads 3, and 0 appears only when the time is up.
        int now = (int)MathF.Ceiling(left);
        // An empty text is written in any case, because secondsLeft may still hold the same number
        // from an earlier countdown.
        if (now == secondsLeft && respawnText.text.Length > 0) return;
        respawnText.text = $"Respawn in {secondsLeft = now}";
    }

    protected override void LateUpdate()
    {
        // An equipped weapon whose object is inactive counts as empty hands.
        Transform? held = inventory.equippedTransfrom is { sceneObject.activeSelf: true } equipped ? equipped : null;
        if (held != shown)
        {
            weapon.Show(shown = held);
            // Null matches neither type, so empty hands and other items get the default crosshair.
            bool isShotgun = held?.GetComponent<WeaponShootingSystem>() is WeaponPhysicsShotgunShootingSystem or WeaponRayShotgunShootingSystem;
            crosshair.SetCrosshairPreset(isShotgun ? shotgunPreset : defaultPreset);
            inventoryReadout.Show(held?.GetComponent<EquippableObjectIdentifier>());
        }
        // Seen from outside, the gun's sights are no help.
        defaultPreset.hideState = shotgunPreset.hideState = view.thirdPerson ? default : ControllerState.Zooming;
        // Comes after the weapon check, because ShowPrompt passes shown to the spare ammo readout.
        ShowPrompt(interaction.GetActiveObject());
    }

    private void ShowPrompt(InteractiveObject? seen)
    {
        // An object in view goes before grabbing. FindTarget comes last, so it searches only if
        // grabbing is on and nothing is held by it.
        bool canGrab = seen is null && grabs.enabled && !grabs.IsGrabbing() && grabs.FindTarget() is not null;
        // Objects without IUsePrompt, and those whose PromptFor returns null, give an empty text,
        // which hides the prompt.
        string text = canGrab ? "Grab crate" : (seen as IUsePrompt)?.PromptFor(seen!.GetMessageCode()) ?? "";
        prompt.SetActive(text.Length > 0);
        // The parts can stay as they were, since their parent is hidden and the next text sets
        // them anew.
        if (text.Length == 0) return;
        promptText.text = text;
        grabKey.SetActive(canGrab);
        // Grabbing requires seen to be null, so the two keys are never shown together.
        useKey.SetActive(seen is { invokeType: InvokeType.Viewer });
        holdBar.transform.parent!.sceneObject.SetActive(useKey.activeSelf);
        // An ammo pickup hands on the weapon in hand; for other objects the readout gets null.
        spareAmmo.Show(seen is AmmoPickup ? shown : null);
        if (seen is not null)
        {
            holdBar.SetInteractiveObject(seen);
            promptStates.SetInteractiveObject(seen);
        }
        // Comes after the switches above, as it asks whether the key is really visible. With Hold
        // the text starts at 84 + 86 - 14 = 156, 12 past the key's end at 144; without it at 86,
        // 12 past the grab key's end at 74.
        promptText.Filling(heldKey.activeInHierarchy ? HoldWidth + KeyWidth - 14 : KeyWidth, 0, 20, 0);
    }
}
