using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

public enum SIM_INTERACTION_TYPE { DRAG, TAP }

/// <summary>
/// A working part of the gun: it is clicked, held, or dragged along its travel, and drives the rig by its events. A drag follows the travel as it is seen on
/// the screen.
/// </summary>
public sealed class GunSimulatorCollider : Component
{
    private const float MinTravelPixels = 90, MinClearPixels = 8, Settled = 0.002f;

    /// <summary>What moves. Its travel runs from 0 at rest to 1.</summary>
    public MovingPiece targetObj = null!;
    /// <summary>Pieces that go along, each at its own multiple of the pace.</summary>
    public (string Move, float Pace)[] linked = [];
    /// <summary>Shown as a tooltip.</summary>
    public string label = "";
    public SIM_INTERACTION_TYPE interactionType;

    /// <summary>Returns to rest when released, by this fraction of the way in each frame.</summary>
    public bool canRebound;
    public float reboundTime = 0.25f;
    /// <summary>The travel beyond which a drag counts as the part's action, on release or as soon as it is reached.</summary>
    public float actionTriggerThreshold = 0.94f;
    /// <summary>False for a bow: it is modelled drawn, and its string is pulled from 1 to 0.</summary>
    public bool triggerIfValueLarger = true;
    public bool triggerEventWhenMaxValReached;

    /// <summary>On every press.</summary>
    public Action? onTouchEvent;
    /// <summary>Each time that a drag reaches the end of the travel.</summary>
    public Action? onLimitEvent;
    /// <summary>The part's action. A part that is held has the other two instead.</summary>
    public Action? triggerEvent, onHoldEvent, onReleaseEvent;

    /// <summary>Can be worked while a clip reloads or cycles the gun.</summary>
    public bool worksAnyTime;
    public bool interactable => worksAnyTime || !GunSimulatorManager.instance.shootingController.isReloading;

    private GunSimulator rig = null!;
    private GunMechanism mechanism => rig.gun.mechanism;
    private bool pointerDown;
    /// <summary>On its way back to rest.</summary>
    public bool rebounding { get; private set; }
    /// <summary>The motion that a click has started.</summary>
    public Tween? folding;
    /// <summary>The action has run during this press.</summary>
    public bool eventWasTriggered { get; private set; }
    /// <summary>The grab point, in the piece's local space. In its middle, because the near side of a cylinder doesn't sink as it swings out.</summary>
    private Vector3 grip;

    public string move => targetObj.move;
    public float amount => mechanism.Get(move);
    /// <summary>It moves by itself, and may leave the pointer or come under it.</summary>
    public bool isSettling => rebounding || folding is { IsActive: true };
    /// <summary>The hand has moved it, and it isn't back yet.</summary>
    public bool isMoved => interactionType == SIM_INTERACTION_TYPE.DRAG && (pointerDown || rebounding);
    private bool holdToTriggerEvent => onHoldEvent is not null;

    protected override void Awake() => rig = GetComponentInParent<GunSimulator>()!;

    public void OnPointerDown(Vector3 at)
    {
        grip = Vector3.Transform(at, targetObj.transform.worldToLocal) with { X = 0 };
        (rebounding, eventWasTriggered, pointerDown) = (false, false, true);
        if (interactionType == SIM_INTERACTION_TYPE.DRAG) mechanism.Stop(move);
        onTouchEvent?.Invoke();
        onHoldEvent?.Invoke();
    }

    public void OnDrag(Camera view, Vector2 by)
    {
        if (!pointerDown || !interactable || interactionType != SIM_INTERACTION_TYPE.DRAG) return;
        if (!triggerIfValueLarger && amount == 0) return; // the latch holds a string that is drawn
        if (rig.anim.enabled) rig.ToggleAnim(false);
        Vector2 travel = TravelOnScreen(view);
        float length = travel.Length();
        bool wasAtLimit = CheckIfLimitReachTriggerEvent();
        // Seen end-on or held at its hinge, a part travels a short way on the screen, or none in a clear direction: the minima keep the drag controllable.
        MoveTo(Math.Clamp(amount + Vector2.Dot(by, travel) / (MathF.Max(length, MinTravelPixels) * MathF.Max(length, MinClearPixels)), 0, 1));
        if (!CheckIfLimitReachTriggerEvent()) return;
        if (!wasAtLimit) onLimitEvent?.Invoke();
        if (!triggerEventWhenMaxValReached) return;
        (pointerDown, eventWasTriggered) = (false, true); // the rest of this drag moves nothing
        triggerEvent?.Invoke();
    }

    public bool CheckIfLimitReachTriggerEvent() => interactionType == SIM_INTERACTION_TYPE.DRAG && amount > actionTriggerThreshold == triggerIfValueLarger;

    public void OnPointerUp()
    {
        (pointerDown, rebounding) = (false, canRebound);
        if (canRebound) mechanism.Stop(move); // a button that is still on its way down would stay there
        if (!interactable) return;
        if (holdToTriggerEvent) onReleaseEvent?.Invoke();
        else if (!eventWasTriggered && (interactionType == SIM_INTERACTION_TYPE.TAP || CheckIfLimitReachTriggerEvent())) triggerEvent?.Invoke();
    }

    protected override void Update()
    {
        if (!rebounding || !interactable) return;
        float to = float.Lerp(amount, Rest, Math.Clamp(reboundTime, 0, 1));
        rebounding = MathF.Abs(to - Rest) > Settled;
        MoveTo(rebounding ? to : Rest);
    }

    /// <summary>Puts the part back at rest.</summary>
    public void Reset()
    {
        (pointerDown, rebounding) = (false, false);
        MoveTo(Rest);
    }

    private float Rest => IsHeldOpen(move) || IsSlack ? 1 : 0;
    /// <summary>The catch holds the slide or bolt back after the last round.</summary>
    private bool IsHeldOpen(string piece) => piece is Moves.Slide or Moves.Bolt && mechanism.Get(Moves.Catch) > 0;
    private bool IsSlack => !triggerIfValueLarger && GunSimulatorManager.instance.shootingController.GetAmmoCount() <= 0;

    private void MoveTo(float to)
    {
        mechanism.Set(move, to);
        foreach ((string other, float pace) in linked) if (!IsHeldOpen(other)) mechanism.Set(other, MathF.Min(to * pace, 1));
    }

    /// <summary>Where the grab point goes over the full travel, in pixels. A straight line: along the arc, a steady pull would get stuck half-way.</summary>
    public Vector2 TravelOnScreen(Camera view)
    {
        float now = amount;
        Vector2 travel = SeenAt(1) - SeenAt(0);
        mechanism.Set(move, now);
        return travel;

        Vector2 SeenAt(float there)
        {
            mechanism.Set(move, there);
            Vector3 seen = view.WorldToScreen(Vector3.Transform(grip, targetObj.transform.localToWorld));
            return new(seen.X, seen.Y);
        }
    }
}
