using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

public enum SIM_INTERACTION_TYPE { DRAG, TAP }

/// <summary>
/// An interactive part of the gun. It is clicked, held, or dragged along its travel; clicking a draggable part cycles it once at its normal speed.
/// </summary>
public sealed class GunSimulatorCollider(GunSimulator rig, string move, string name, SIM_INTERACTION_TYPE interactionType = SIM_INTERACTION_TYPE.DRAG)
{
    private const float End = 0.94f, Home = 0.04f, Near = 0.1f, Away = 0.3f, MinTravelPixels = 90, TapPixels = 6, PressSeconds = 0.05f;

    public string move { get; } = move;
    /// <summary>Shown as a tooltip.</summary>
    public string name { get; } = name;
    public SIM_INTERACTION_TYPE interactionType { get; } = interactionType;
    /// <summary>Raises events on press and release instead of on click.</summary>
    public bool holdToTriggerEvent { get; init; }
    /// <summary>Spring-loaded: returns when released.</summary>
    public bool canRebound { get; init; }
    /// <summary>A click cycles it out and back, although it stays put after a drag.</summary>
    public bool returns { get; init; }
    /// <summary>The position it settles at when released. If null, a spring-loaded part returns to 0 and any other stays put.</summary>
    public Func<float>? restsAt { get; init; }
    /// <summary>The gun can't fire unless this part is at rest.</summary>
    public bool mustBeClosed { get; init; }
    /// <summary>Seconds for the full travel when animated, and for the spring return.</summary>
    public float seconds { get; init; } = 0.25f;
    public float reboundTime { get; init; } = 0.12f;
    /// <summary>The travel at which the action triggers, and whether the drag ends there.</summary>
    public float actionTriggerThreshold { get; init; } = End;
    public bool slipsAway { get; init; }
    /// <summary>A channel that moves with this part, and a second stage that takes over at the end of its travel.</summary>
    public string? carries { get; init; }
    public GunSimulatorCollider? then { get; init; }
    public Func<bool>? interactable { get; init; }
    /// <summary>Stays interactable during reload and cycling clips.</summary>
    public bool worksAnyTime { get; init; }
    /// <summary>Opens the action, exposing the chambered round.</summary>
    public bool opensAction { get; init; }
    public Action? onHoldEvent { get; init; }
    public Action? onReleaseEvent { get; init; }
    /// <summary>Raised on click or at the trigger threshold; the second on returning to rest.</summary>
    public Action? triggerEvent { get; init; }
    public Action? homeEvent { get; init; }

    private readonly GunMechanism mechanism = rig.gun.mechanism;
    private bool eventWasTriggered, away;
    private float travelled;
    private Tween? tween;
    /// <summary>The grab point, in the piece's local space.</summary>
    private Vector3 grip;

    public float amount => mechanism.Get(move);
    public bool isInteractable => (worksAnyTime || !rig.isBusy) && (interactable?.Invoke() ?? true);
    /// <summary>Animating after a click or a spring return.</summary>
    public bool isMoving => tween is { IsActive: true } || then is { isMoving: true };

    public void OnPointerDown(Vector3 at)
    {
        grip = Vector3.Transform(at, mechanism.Find(move)!.transform.worldToLocal);
        (eventWasTriggered, travelled) = (false, 0);
        if (then is not null) then.eventWasTriggered = false;
        if (opensAction) rig.OnChargeHandleTouch();
        if (interactionType == SIM_INTERACTION_TYPE.DRAG) { mechanism.Stop(move); return; }
        if (holdToTriggerEvent) onHoldEvent?.Invoke(); else if (canRebound) mechanism.Animate(move, 1, PressSeconds);
    }

    public void OnDrag(Camera view, Vector2 by)
    {
        if (interactionType != SIM_INTERACTION_TYPE.DRAG || slipsAway && eventWasTriggered || !worksAnyTime && rig.isBusy) return;
        travelled += by.Length();
        float own = ProjectDrag(view, by, grip, move);
        if (then is not null && amount >= End)
        {
            float further = then.ProjectDrag(view, by, grip, move);
            if (then.amount > Near || further > MathF.Abs(own)) { then.DragTo(then.amount + further); return; }
            then.DragTo(0);
        }
        DragTo(amount + own);
    }

    /// <summary>Converts a pointer delta into a fraction of the part's travel, by projecting it onto the on-screen travel direction.</summary>
    private float ProjectDrag(Camera view, Vector2 by, Vector3 held, string heldOn)
    {
        Vector2 travel = TravelOnScreen(view, held, heldOn);
        // Seen end-on, the travel has almost no length on screen; the minimum keeps the drag controllable.
        return Vector2.Dot(by, travel) / MathF.Max(travel.LengthSquared(), MinTravelPixels * MinTravelPixels);
    }

    /// <summary>The screen-space tangent at the current position, in pixels per full travel.</summary>
    public Vector2 TravelOnScreen(Camera view) => TravelOnScreen(view, grip, move);

    private Vector2 TravelOnScreen(Camera view, Vector3 held, string heldOn)
    {
        const float Step = 0.04f;
        float now = amount;
        Vector2 travel = (SeenAt(now + Step) - SeenAt(now - Step)) / (2 * Step);
        mechanism.Set(move, now);
        return travel;

        Vector2 SeenAt(float there)
        {
            mechanism.Set(move, there);
            Vector3 seen = view.WorldToScreen(Vector3.Transform(held, mechanism.Find(heldOn)!.transform.localToWorld));
            return new(seen.X, seen.Y);
        }
    }

    private void DragTo(float to)
    {
        to = Math.Clamp(to, 0, 1);
        mechanism.Stop(move);
        Set(to);
        if (to >= actionTriggerThreshold && !eventWasTriggered) { eventWasTriggered = true; triggerEvent?.Invoke(); }
        if (to <= Home) OnReturnedHome();
    }

    private void Set(float to)
    {
        mechanism.Set(move, to);
        if (carries is not null) mechanism.Set(carries, rig.isHeldOpen ? 1 : to);
        if (to > Home) away = true;
        if (mustBeClosed) rig.SetOpen(move, to > Home);
    }

    private void OnReturnedHome()
    {
        if (!away) return;
        (away, eventWasTriggered) = (false, false);
        if (opensAction) rig.OnChargeHandleTouch();
        homeEvent?.Invoke();
    }

    public void OnPointerUp()
    {
        if (interactionType == SIM_INTERACTION_TYPE.TAP)
        {
            if (holdToTriggerEvent) { onReleaseEvent?.Invoke(); return; }
            if (canRebound) mechanism.Animate(move, 0, PressSeconds * 2);
            triggerEvent?.Invoke();
            return;
        }
        if (slipsAway && eventWasTriggered || !worksAnyTime && rig.isBusy) return;
        if (travelled < TapPixels) { Cycle(); return; }
        then?.Settle();
        Settle();
    }

    /// <summary>After a release: springs back, settles, or stays put.</summary>
    private void Settle()
    {
        if (canRebound) Rebound(reboundTime * amount);
        else if (restsAt is not null) Animate(restsAt(), seconds * MathF.Abs(restsAt() - amount));
    }

    /// <summary>Animates the part's full motion, as on a click.</summary>
    public void Cycle()
    {
        if (then is not null && amount < Home) { Animate(1, seconds).OnComplete(() => then.Cycle(back: () => Animate(0, seconds))); return; }
        Cycle(back: null);
    }

    private void Cycle(Action? back)
    {
        if (amount > Away) { Animate(0, seconds); return; }
        Animate(MathF.Min(actionTriggerThreshold / End, 1), seconds).OnComplete(() =>
        {
            if (!eventWasTriggered) triggerEvent?.Invoke();
            eventWasTriggered = false;
            if (canRebound) Rebound(reboundTime);
            else if (back is not null) Animate(0, seconds).OnComplete(back);
            else if (returns) Animate(0, seconds);
        });
    }

    private void Rebound(float time) => Animate(restsAt?.Invoke() ?? 0, time).SetEase(Ease.OutBack);

    private Tween Animate(float to, float time) =>
        tween = Tweens.Value(amount, to, time, Set, mechanism, move).OnComplete(() => { if (to <= Home) OnReturnedHome(); });

    /// <summary>Snaps back to rest.</summary>
    public void Reset()
    {
        mechanism.Stop(move);
        Set(0);
        away = false;
    }
}
