/*
 * Creates the touchable parts of one gun and connects them to the handlers of its simulator rig.
 * The constructor goes through the known moves; Add returns null for a move that the gun's
 * mechanism lacks, so each binding is skipped where there is nothing to bind. AddPulled and
 * AddPressed build on Add for parts that are dragged or pressed. What was made collects in one
 * list, which AddTo returns, while the handlers keep using the mechanism afterwards.
 */
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Makes a gun's working parts touchable and binds them to its rig.</summary>
internal sealed class InteractiveParts
{
    /// <summary>The travel at which a magazine has left its well.</summary>
    public const float OutOfWell = 0.25f;
    private const float PressSeconds = 0.05f, FoldSeconds = 0.25f, HandleLead = 4;

    /// <summary>What the player works the action by: the first that the gun has.</summary>
    private static readonly (string Move, string Label)[] Handles =
        [(Moves.Slide, "Slide"), (Moves.Pump, "Pump"), (Moves.Lever, "Lever"), (Moves.ChargingHandle, "Charging handle"), (Moves.Bolt, "Bolt")];

    /// <summary>Furniture that stays as it is left.</summary>
    private static readonly (string Move, string Label)[] Folding =
    [
        (Moves.DustCover, "Dust cover"), (Moves.SightFold, "Folding sights"), (Moves.Stock, "Stock"), (Moves.Bipod, "Bipod"), (Moves.Zoom, "Zoom ring"),
        (Moves.Magnifier, "Magnifier"),
    ];

    private readonly SceneObject holder;
    private readonly GunMechanism works;
    private readonly List<GunSimulatorCollider> parts = [];

    /// <summary>
    /// Each call makes a new holder with a full set of parts, so call it once per gun.
    /// </summary>
    public static List<GunSimulatorCollider> AddTo(GunObject gun) => new InteractiveParts(gun).parts;

    private InteractiveParts(GunObject gun)
    {
        (holder, works) = (new("Touch Parts", gun.transform), gun.mechanism);
        GunSimulator rig = gun.simulator;
        if (Add(Moves.Trigger, "Trigger") is { } trigger)
            (trigger.worksAnyTime, trigger.onHoldEvent, trigger.onReleaseEvent) = (true, rig.OnTriggerDown, rig.OnTriggerRelease);
        // The count is tested first, so a gun with a single firing mode gets no selector part at
        // all.
        if (gun.firingModes.Count > 1 && Add(Moves.Selector, "Selector") is { } selector)
            (selector.worksAnyTime, selector.triggerEvent) = (true, rig.OnFiringModeButton);
        // The two branches share the catch move but give it different work: a cylinder release
        // that reloads on a revolver, a slide stop or bolt catch elsewhere.
        if (rig is GunSimulator_Revolver revolver) AddRevolver(revolver); else AddAction(rig);
        foreach ((string move, string label) in Folding)
            if (Add(move, label) is { } part)
                (part.worksAnyTime, part.triggerEvent) = (true, () =>
                {
                    // The position is read at each tap, and the part goes to the far end: from 0.7
                    // it folds to 0, from 0.5 or less it goes to 1.
                    part.folding = works.Animate(move, works.Get(move) > 0.5f ? 0 : 1, FoldSeconds);
                    Click();
                });
        if (AddPulled(Moves.LauncherTube, "Launcher tube") is { } tube) tube.triggerEvent = Click;
        if (AddPressed(Moves.LauncherTrigger, "Launcher trigger", GunSimulatorManager.instance.shootingController.OnSecondaryFire) is { } launcher)
            launcher.worksAnyTime = true; // or it would stay squeezed until the next grenade is loaded
    }

    private void AddAction(GunSimulator rig)
    {
        // The order of Handles decides: a gun with both a slide and a bolt is worked by its slide.
        // If none fits, Find returns a tuple of nulls, which the pattern rejects. The bolt and its
        // handle are linked to follow, except the one that is itself the handle: a charging handle
        // links both, a bolt only the bolt handle.
        if (Array.Find(Handles, handle => works.Has(handle.Move)) is { Move: { } handle, Label: { } label } && AddPulled(handle, label) is { } action)
        {
            (action.onTouchEvent, action.onLimitEvent, action.triggerEvent) = (rig.OnChargeHandleTouch, rig.PlayBoltPull, rig.ChargePulledEvent);
            // A turning handle unlocks the bolt before it has moved far.
            action.linked = [.. new[] { (Move: Moves.Bolt, Pace: 1f), (Move: Moves.BoltHandle, Pace: HandleLead) }.Where(other => other.Move != handle)];
        }
        // A fixed magazine can't be pulled out, so a tap reloads it. Add can't return null here,
        // because Find has just matched the same move.
        if (works.Find(Moves.Magazine) is { isFixed: true }) Add(Moves.Magazine, "Magazine tube")!.triggerEvent = rig.ReloadEvent;
        else if (AddPulled(Moves.Magazine, "Magazine") is { } magazine)
            (magazine.triggerEvent, magazine.triggerEventWhenMaxValReached, magazine.actionTriggerThreshold) = (rig.ReloadEvent, true, OutOfWell);
        AddPressed(Moves.MagazineRelease, "Magazine release", rig.ReloadEvent);
        AddPressed(Moves.Catch, works.Has(Moves.Slide) ? "Slide stop" : "Bolt catch", rig.OnBolt);
        // The string works in the opposite sense to the other pulled parts, so both the comparison
        // and the threshold are mirrored: a threshold of 0.8 would become 0.2, to be passed
        // downwards. The rig's gun must have an active gear part with a string piece, the last of
        // which replaces the target that Add has set.
        if (AddPulled(Moves.String, "String") is { } bow)
        {
            (bow.triggerEvent, bow.triggerEventWhenMaxValReached) = (rig.ReloadEvent, true);
            (bow.triggerIfValueLarger, bow.actionTriggerThreshold) = (false, 1 - bow.actionTriggerThreshold);
            // The limbs move, too, but only the string itself comes back with the hand.
            bow.targetObj = rig.gun.GetCurrentActiveGunPartData(PART_CATEGORY.GEAR)!.model.moving.FindLast(static piece => piece.move == Moves.String)!;
        }
        if (AddPulled(Moves.FeedCover, "Feed cover") is { } cover) cover.triggerEvent = Click;
    }

    private static void Click() => AudioManager.instance.PlayFireSelector();

    private void AddRevolver(GunSimulator_Revolver rig)
    {
        if (AddPulled(Moves.Hammer, "Hammer") is { } hammer) hammer.triggerEvent = rig.OnHammer;
        if (AddPulled(Moves.Crane, "Cylinder") is { } crane)
            (crane.onTouchEvent, crane.triggerEvent, crane.triggerEventWhenMaxValReached) = (rig.PlayRevolverOpenSFX, rig.ReloadEvent, true);
        AddPressed(Moves.Catch, "Cylinder release", rig.ReloadEvent);
    }

    /// <summary>
    /// Besides returning the part, this enters it in the list, so callers must not add it again.
    /// Null means that the gun has no such piece.
    /// </summary>
    private GunSimulatorCollider? Add(string move, string label, SIM_INTERACTION_TYPE type = SIM_INTERACTION_TYPE.TAP)
    {
        if (works.Find(move) is not { } piece) return null;
        var part = holder.AddComponent<GunSimulatorCollider>();
        (part.targetObj, part.label, part.interactionType) = (piece, label, type);
        parts.Add(part);
        return part;
    }

    /// <summary>A part that is dragged and springs back.</summary>
    private GunSimulatorCollider? AddPulled(string move, string label)
    {
        GunSimulatorCollider? part = Add(move, label, SIM_INTERACTION_TYPE.DRAG);
        if (part is not null) part.canRebound = true;
        return part;
    }

    /// <summary>A button, which gives way under the finger.</summary>
    private GunSimulatorCollider? AddPressed(string move, string label, Action action)
    {
        GunSimulatorCollider? part = Add(move, label);
        // The touch pushes the button in at once, apart from the action itself, and the rebound
        // lets it out again.
        if (part is not null) (part.canRebound, part.onTouchEvent, part.triggerEvent) = (true, () => works.Animate(move, 1, PressSeconds), action);
        return part;
    }
}
