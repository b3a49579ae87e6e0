using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public enum DraggedDirection { None, Up, Down, Right, Left }

/// <summary>
/// Detects drags, momentum, pinches, taps and double taps on a surface; screens poll its fields each frame. The left mouse button acts as the first finger, and
/// a wheel notch as a short pinch unless <see cref="Wheeled"/> has a listener.
/// </summary>
public sealed class SwipeDetector : Component, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag, IScroll
{
    private const float MomentumFactor = 0.02f, MomentumDecay = 2, MinMomentum = 0.1f, KnobSpeed = 5, PixelsPerNotch = 60;
    private const float RestSeconds = 0.08f;

    /// <summary>The factor that consumers apply to the drag.</summary>
    public float swipeForce = 1, swipeThreshHold, pinchThreshold;
    /// <summary>An optional on-screen stick that shows the drag.</summary>
    public Graphic? knobBG, knobIMG;
    public bool fingerOnScreen, momentumTime, tapped, doubleTapped, loggingTap, pinching;
    public SceneEvent onPinchUp { get; } = new();
    /// <summary>How far the pointer dragged in this frame; zero while it rests.</summary>
    public Vector2 dragVector => movedThisFrame ? movement : Vector2.Zero;
    public float dragDistance, dragEventMagnitude, dragReleaseMomentum, pinchDistance, previousDist, clickTimer, clickMaxTime = 0.5f;
    public DraggedDirection lastDir;
    public int firstFingerIndex = -1, secondFingerIndex = -1, fingerCount, clickCounter;
    public Vector2 firstFingerStartPos, firstFingerEndPos, secondFingerStartPos, secondFingerEndPos;
    [NotCloned] private PointerEvent? activeDragEvent;
    private Vector2 dragStart, frameDelta, movement;
    private int movedFrame;
    private float movedTime;
    private bool hasIMG, wheelPinch;

    // Asked for by frame number: most frames bring no event, and a screen may read the drag before or after this component's own update.
    private bool movedThisFrame => movedFrame == Time.frameCount;

    /// <summary>Raised on a release without a drag; true for a double tap.</summary>
    public event Action<bool>? Released;
    /// <summary>Raised with the wheel's notches; positive is away from the player.</summary>
    public event Action<float>? Wheeled;

    public void Initialize(Action? pinchUpEvent)
    {
        onPinchUp.RemoveAllListeners();
        if (pinchUpEvent is not null) onPinchUp.AddListener(pinchUpEvent);
        hasIMG = knobBG is not null && knobIMG is not null;
    }

    public Vector3 GetDragVector() => new(dragVector, 0);
    public float GetDragReleaseMomentum() => dragReleaseMomentum;
    public bool GetDoubleTap() => doubleTapped;
    public bool IsPinching() => pinching;
    public DraggedDirection GetDragDirection()
    {
        float x = MathF.Abs(dragVector.X), y = MathF.Abs(dragVector.Y);
        if (x == y) return DraggedDirection.None;
        if (x > y) return dragVector.X > 0 ? DraggedDirection.Right : DraggedDirection.Left;
        return dragVector.Y > 0 ? DraggedDirection.Up : DraggedDirection.Down;
    }

    public void OnPointerDown(PointerEvent e)
    {
        fingerOnScreen = true;
        StopMomentum();
        fingerCount++;
        dragDistance = dragEventMagnitude = 0;
        doubleTapped = false;
        if (firstFingerIndex == -1 && fingerCount == 1)
        {
            firstFingerIndex = e.pointerId;
            loggingTap = true;
            firstFingerStartPos = firstFingerEndPos = e.position;
        }
        else if (firstFingerIndex != -1 && secondFingerIndex == -1 && fingerCount == 2)
        {
            secondFingerIndex = e.pointerId;
            loggingTap = false;
            pinching = true;
            secondFingerStartPos = secondFingerEndPos = e.position;
        }
    }

    public void OnBeginDrag(PointerEvent e)
    {
        ShowStick(true);
        activeDragEvent = e;
        dragStart = e.pressPosition;
        loggingTap = false;
        StopMomentum();
        lastDir = GetDragDirection();
        dragEventMagnitude = 0;
    }

    public void OnDrag(PointerEvent e)
    {
        // A fast mouse reports several times in a frame.
        frameDelta = movedThisFrame ? frameDelta + e.delta : e.delta;
        (movedFrame, movedTime) = (Time.frameCount, Time.time);
        if (pinching)
        {
            if (e.pointerId == 0) firstFingerEndPos = e.position; else secondFingerEndPos = e.position;
            pinchDistance = (firstFingerStartPos - secondFingerStartPos).Length() - (firstFingerEndPos - secondFingerEndPos).Length();
            return;
        }
        if (dragEventMagnitude == 0) dragStart = e.position;
        movement = MathF.Abs(frameDelta.X) > MathF.Abs(frameDelta.Y) ? frameDelta with { Y = 0 } : frameDelta;
        dragEventMagnitude = frameDelta.Length();
        if (!hasIMG) return;
        Vector2 wanted = dragVector * knobBG!.rectTransform.size / 2, at = knobIMG!.rectTransform.anchoredPosition;
        knobIMG.rectTransform.anchoredPosition = Vector2.Lerp(at, wanted, Math.Clamp(Time.deltaTime * KnobSpeed, 0, 1));
    }

    public void OnEndDrag(PointerEvent e)
    {
        loggingTap = false;
        momentumTime = true;
        // A drag that has come to rest doesn't go on by itself.
        dragReleaseMomentum = Time.time - movedTime > RestSeconds ? 0 : (e.position - dragStart).Length() * MomentumFactor * swipeForce;
        dragEventMagnitude = pinchDistance = 0;
        movement = Vector2.Zero;
        ShowStick(false);
    }

    public void OnPointerUp(PointerEvent e)
    {
        fingerOnScreen = false;
        fingerCount = Math.Max(0, fingerCount - 1);
        bool endsPinch = pinching;
        if (e.pointerId == firstFingerIndex) { firstFingerIndex = -1; firstFingerEndPos = e.position; pinching = false; }
        else if (e.pointerId == secondFingerIndex) { secondFingerIndex = -1; secondFingerEndPos = e.position; pinching = false; }
        endsPinch &= !pinching;
        dragDistance = (firstFingerEndPos - firstFingerStartPos).Length();
        if (endsPinch) onPinchUp.Invoke();
        pinchDistance = 0;
        tapped = loggingTap;
        if (activeDragEvent is null)
        {
            if (++clickCounter > 1) (clickCounter, doubleTapped) = (0, true);
            Released?.Invoke(doubleTapped);
        }
        activeDragEvent = null;
    }

    public void OnScroll(PointerEvent e)
    {
        if (Wheeled is { } wheeled) { wheeled(e.scroll.Y); return; }
        pinching = wheelPinch = true;
        pinchDistance = -e.scroll.Y * PixelsPerNotch;
    }

    protected override void LateUpdate()
    {
        // Consumers have read this frame's values by now.
        if (wheelPinch)
        {
            pinching = wheelPinch = false;
            pinchDistance = 0;
            onPinchUp.Invoke();
        }
        if (activeDragEvent is not null && !movedThisFrame)
        {
            dragEventMagnitude = 0;
            if (pinching) pinchDistance = 0;
        }
        else if (momentumTime)
        {
            if (dragReleaseMomentum > MinMomentum) dragReleaseMomentum *= MathF.Exp(-MomentumDecay * Time.deltaTime);
            else StopMomentum();
        }
        // The window also runs out after a double tap: a later one must not be left with its remainder.
        if (clickCounter == 0 && clickTimer == 0) return;
        clickTimer += Time.deltaTime;
        if (clickTimer >= clickMaxTime) (clickCounter, clickTimer) = (0, 0);
    }

    public void ResetAll()
    {
        activeDragEvent = null;
        dragDistance = dragEventMagnitude = pinchDistance = previousDist = clickTimer = 0;
        movement = firstFingerStartPos = firstFingerEndPos = secondFingerStartPos = secondFingerEndPos = Vector2.Zero;
        StopMomentum();
        lastDir = DraggedDirection.None;
        fingerOnScreen = tapped = doubleTapped = loggingTap = pinching = wheelPinch = false;
        clickCounter = fingerCount = 0;
        firstFingerIndex = secondFingerIndex = -1;
        ShowStick(false);
    }

    private void StopMomentum() => (momentumTime, dragReleaseMomentum) = (false, 0);
    private void ShowStick(bool shown)
    {
        if (!hasIMG) return;
        knobBG!.SetActive(shown);
        if (!shown) knobIMG!.rectTransform.anchoredPosition = Vector2.Zero;
    }

    // The game doesn't call these: it uses the fields.
    public float GetDragDistance() => dragDistance;
    public float GetPinchDistance() => pinchDistance;
    public bool Tapped { get => tapped; set => tapped = value; }
    public float DragEventMagnitude { get => dragEventMagnitude; set => dragEventMagnitude = value; }
    public void OverrideLoggingTap(bool state) => loggingTap = state;
}
