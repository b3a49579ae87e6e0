/*
 * Puts a walker's heads-up display on a canvas and keeps it in step with his inventory, health and
 * the object he looks at. Build takes those components from the walker's body first, because the
 * parts built after them are wired to them. Start then subscribes to death and equipping, and
 * Listen ties the crosshair to a gun's shots and hits. LateUpdate polls the rest: it redraws
 * weapon, belt and crosshair when the held object changes, and refreshes the prompt and the
 * respawn countdown.
 */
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
using VantorFPSRuntime.UIModules.UIElements.Crosshair;
using VantorFPSRuntime.UIModules.UIElements.HUD;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>What the walker sees over the picture: his aim, his health, what he holds and what he could use.</summary>
internal sealed class WalkerDisplay : Component
{
    private static readonly CrosshairSpread HitMark = new(26, 60), ShotOpens = new(90, 12);

    /// <summary>
    /// Build fills these references from the body. The look viewer may later be swapped for another
    /// one by LateUpdate.
    /// </summary>
    private InventorySystem hands = null!;
    private InteractiveObjectViewer look = null!;
    /// <summary>What only the armed walker needs. The others see what they could use.</summary>
    private SceneObject own = null!;
    private SceneObject prompt = null!;
    private Text promptText = null!, backText = null!;
    private LongPressImageFill holdBar = null!;
    private InteractiveObjectUISwitcher signs = null!;
    private WeaponReadout weapon = null!;
    private BeltReadout belt = null!;
    private Crosshair crosshair = null!;
    private CrosshairPreset usual = null!, ring = null!;
    private CharacterHealth health = null!;
    /// <summary>
    /// The object the readouts were last drawn for, or null for empty hands. LateUpdate compares
    /// against it, so the readouts are refreshed on a change and not in every frame.
    /// </summary>
    [NotCloned] private Transform? shown;
    /// <summary>
    /// Game time of the last death, from which the countdown is reckoned.
    /// </summary>
    [NotCloned] private float fellAt;

    /// <returns>What is to be seen only while this player is.</returns>
    public static SceneObject Build(IWalker walker)
    {
        Canvas canvas = Canvas.Make("Walker Canvas", Order.Menu);
        var display = canvas.sceneObject.AddComponent<WalkerDisplay>();
        // The walker has to be a component, or this cast throws: the inventory, viewer and health
        // are looked up on its object.
        SceneObject body = ((Component)walker).sceneObject;
        (display.hands, display.look, display.health) = (body.GetComponent<WeaponInventorySystem>()!, body.GetComponent<InteractiveObjectViewer>()!,
            body.GetComponent<FPHealth>()!);
        // Whatever hangs under this group disappears when the inventory is disabled. The prompt
        // and the respawn text hang on the canvas itself and so stay.
        RectTransform own = Widgets.Group(canvas.transform, "Own").Filling();
        display.own = own.sceneObject;
        // Starts fully transparent and ignores the pointer, as it fills the whole group.
        // DamageEffect gets the image and the health, with 0.5 as its highest alpha.
        Image blood = Widgets.Add<Image>(own, "Hurt").Filling();
        (blood.raycastTarget, blood.color) = (false, new(0.55f, 0.02f, 0.02f, 0));
        var hurt = blood.sceneObject.AddComponent<DamageEffect>();
        (hurt.characterHealth, hurt.image, hurt.maxAlpha) = (display.health, blood, 0.5f);
        display.BuildCrosshair(own, walker);
        display.BuildHealth(own);
        ShotDirection.Build(own, display.health);
        (display.weapon, display.belt) = (WeaponReadout.Build(own), BeltReadout.Build(own, body.GetComponent<WeaponInventorySystem>()!));
        display.BuildPrompt(canvas.transform);
        display.backText = Widgets.Label(canvas.transform, "Back In", "", Style.ScreenTitle with { align = TextAlign.Center })
            .At(Corner.Center, 0, -120, 900, 80);
        // The display begins as visible as the body is. Later switching is up to the caller, who
        // gets the canvas object for it.
        canvas.sceneObject.SetActive(body.activeSelf);
        return canvas.sceneObject;
    }

    private void BuildCrosshair(Transform canvas, IWalker walker)
    {
        RectTransform middle = Widgets.Group(canvas, "Crosshair").At(Corner.Center, 0, 0, 0, 0),
            marks = Widgets.Group(canvas, "Hit Marker").At(Corner.Center, 0, 0, 0, 0);
        // Turns the upright cross of arms into a diagonal one, so that a hit mark stands apart
        // from the crosshair beneath it.
        marks.localRotation = Angles.ToRotation(0, 0, 45);
        RectTransform[] arms = HudParts.Arms(middle, 0), hits = HudParts.Arms(marks, 0);
        crosshair = middle.sceneObject.AddComponent<Crosshair>();
        crosshair.controller = walker;
        crosshair.crosshairPreset = new GunCrosshairPreset { upElement = arms[0], downElement = arms[1], leftElement = arms[2], rightElement = arms[3],
            hideState = ControllerState.Zooming };
        // Reads the preset set just above, so it has to come after it. Both choices are kept,
        // because LateUpdate switches between this one and the ring.
        usual = walker is PlayerRigidbodyController ? PaintedAims.Arms(canvas, walker) : crosshair.crosshairPreset;
        ring = PaintedAims.Ring(canvas, walker);
        crosshair.hitPreset = new GunCrosshairPreset { upElement = hits[0], downElement = hits[1], leftElement = hits[2], rightElement = hits[3] };
        crosshair.hitHideValue = 4;
        // Makes ten states of five: the standing ones and their crouched twins.
        crosshair.crosshairStates = [.. Spreads().Select(static entry => new CrosshairState(entry.State, new(entry.Spread, 7)))];

        static IEnumerable<(ControllerState State, float Spread)> Spreads()
        {
            foreach ((ControllerState state, float spread) in new[] { (ControllerState.Idle, 14f), (ControllerState.Walking, 26f), (ControllerState.Running, 44f), (ControllerState.Sprinting, 80f), (ControllerState.InAir, 80f) })
            {
                yield return (state, spread);
                // Crouching narrows the spread to 60 percent: walking has 26 upright and 15.6
                // crouched.
                yield return (state | ControllerState.Crouched, spread * 0.6f);
            }
        }
    }

    private void BuildHealth(Transform canvas)
    {
        Plate plate = Widgets.Add<Plate>(canvas, "Health").At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 400, 118);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) = (false, Style.Ink9.WithAlpha(0.62f), Style.LineStrong, Style.CardCut);
        Transform place = plate.transform;
        Text points = Widgets.Label(place, "Points", "100", Style.Value with { size = 52 }, Style.Text1).At(Corner.TopLeft, 28, 14, 160, 60);
        points.sceneObject.AddComponent<HealthPointsReceiver>().source = health;
        Slider bar = Widgets.Bar(place, "Health Bar", 1).At(Corner.BottomLeft, 28, 22, 344, 12);
        bar.sceneObject.AddComponent<HealthSlider>().source = health;
    }

    private void BuildPrompt(Transform canvas)
    {
        Plate plate = Widgets.Add<Plate>(canvas, "Use").At(Corner.Center, 0, 190, 620, 84);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) = (false, Style.Ink9.WithAlpha(0.68f), Style.LineStrong, Style.ButtonCut);
        prompt = plate.sceneObject;
        Text key = Widgets.Label(plate.transform, "Key", "", Style.Value with { size = 28, align = TextAlign.Center }, Style.Signal)
            .At(Corner.Left, 14, 0, 60, 50);
        promptText = Widgets.Label(plate.transform, "Does", "", Style.Value with { size = 32, weight = FontWeight.Medium }, Style.Text1).Filling(86, 0, 20, 0);
        Image fill = PageParts.Fill(plate.transform, "Held", Style.Signal);
        PageParts.Track(fill).AcrossBottom(2, 2, 2, 4);
        holdBar = fill.sceneObject.AddComponent<LongPressImageFill>();
        // The key's label starts empty and is tied to the Interact action here, so the text isn't
        // written in this method.
        HudParts.Follow(key, "Interact");
        // What can't be taken now has no key.
        signs = plate.sceneObject.AddComponent<InteractiveObjectUISwitcher>();
        // Both states share one label. A state without an entry here has no sign of its own.
        signs.states = [new(1, key.sceneObject), new(2, key.sceneObject)];
        // Hidden until ShowPrompt finds words for what is looked at.
        prompt.SetActive(false);
    }

    protected override void Start()
    {
        health.OnDeadCallback += () => fellAt = Time.time;
        hands.OnEquipPerformedCallback += Listen;
    }
    /// <summary>
    /// Guns that already have their handlers. Equipping the same gun again would otherwise add a
    /// second set, and one shot would then open the crosshair twice.
    /// </summary>
    [NotCloned] private readonly HashSet<WeaponPhysicsShootingSystem> heard = [];
    private void Listen(EquippableItem item)
    {
        // Goes by the object in hand, not by the item passed in. Empty hands, or an object without
        // this shooting system, end here; so does a gun that Add reports as known.
        if (hands.equippedTransfrom?.GetComponent<WeaponPhysicsShootingSystem>() is not { } gun || !heard.Add(gun)) return;
        gun.OnFireCallback += () => crosshair.ApplyCustomSpread(ShotOpens);
        gun.OnBulletHealthCollisionCallback += _ => crosshair.ShowHitEffect(HitMark);
        // A killing hit has its own callback and shows the same mark.
        gun.OnBulletHealthCollisionKillCallback += _ => crosshair.ShowHitEffect(HitMark);
    }

    protected override void LateUpdate()
    {
        own.SetActive(hands.isActiveAndEnabled);
        // When the current viewer is off, the first one found takes its place, so a prompt can
        // come from another player's look. If none is found, the old one stays.
        if (!look.isActiveAndEnabled && SceneObject.FindAll<InteractiveObjectViewer>() is [var other, ..]) look = other;
        // An equipped object that is switched off counts as empty hands.
        Transform? held = hands.equippedTransfrom is { sceneObject.activeSelf: true } out_ ? out_ : null;
        if (held != shown)
        {
            weapon.Show(shown = held);
            // Empty hands give null here too and so get the usual crosshair; the ring is for the
            // physics shotgun.
            crosshair.SetCrosshairPreset(held?.GetComponent<WeaponPhysicsShotgunShootingSystem>() is null ? usual : ring);
            belt.Show(held?.GetComponent<EquippableObjectIdentifier>());
        }
        ShowPrompt(look.GetActiveObject());
        // Remaining time is the delay less the time since the fall, rounded up: with a delay of 5
        // and a fall at 100, the clock at 102.3 leaves 2.7 and shows 3. It stops at 1, so no zero
        // appears if the respawn comes a little late. A dead walker needs a respawn event, or this
        // throws.
        backText.text = health.IsAlive() ? ""
            : $"Back on your feet in {MathF.Max(1, MathF.Ceiling(health.characterRespawnEvent!.delay - Time.time + fellAt)):0}";
    }

    private void ShowPrompt(InteractiveObject? seen)
    {
        // Nothing in view, an object that isn't an INamedFind and one without words for its
        // present message code all end as an empty text, which hides the prompt.
        string words = (seen as INamedFind)?.WordsFor(seen!.GetMessageCode()) ?? "";
        prompt.SetActive(words.Length > 0);
        // The hold bar and the signs keep their last object while the prompt is hidden; they get
        // the new one as soon as there are words again.
        if (words.Length == 0) return;
        promptText.text = words;
        holdBar.SetInteractiveObject(seen);
        signs.SetInteractiveObject(seen);
    }
}
