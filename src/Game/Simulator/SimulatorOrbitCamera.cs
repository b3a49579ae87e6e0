using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Drag-controlled orbit camera with inertia. Keeps the gun framed in the screen area not covered by the UI.</summary>
internal sealed class SimulatorOrbitCamera(Camera camera, SwipeDetector swipe, RectTransform frame)
{
    private const float TapPause = 0.5f, RestSeconds = 0.08f, EasePerFrame = 0.08f, Margin = 1.12f, Blur = 0.018f;

    /// <summary>Min and max pitch in degrees.</summary>
    public Vector2 simCamRotLimitY = new(-8, 75);
    private Vector2 momentum;
    private float sinceDrag = TapPause, sinceMove;
    private bool rested;

    /// <summary>The orbit's pivot, and the subject's size in side view.</summary>
    public Vector3 center;
    public Vector2 size = new(0.5f, 0.3f);

    /// <param name="held">A gun part is being dragged, so the camera ignores the drag.</param>
    public void Advance(bool held)
    {
        sinceDrag += Time.deltaTime;
        sinceMove += Time.deltaTime;
        if (!held && !swipe.IsPinching()) Rotate();
        Vector3 angles = camera.transform.localEulerAngles;
        camera.transform.localEulerAngles = new(Util.ClampAngle(angles.X, simCamRotLimitY.X, simCamRotLimitY.Y), angles.Y, 0);
        UpdatePosition();
    }

    private void Rotate()
    {
        if (swipe.GetDragDirection() != DraggedDirection.None)
        {
            if (sinceDrag >= TapPause) sinceDrag = 0;
            sinceMove = 0;
            swipe.lastDir = swipe.GetDragDirection();
            momentum = Vector2.Zero;
            Vector3 drag = swipe.GetDragVector();
            camera.transform.Rotate(new Vector3(-drag.Y, drag.X, 0) * swipe.swipeForce);
            return;
        }
        // No inertia if the pointer had stopped before it was released.
        if (swipe.fingerOnScreen) rested = sinceMove > RestSeconds;
        float release = rested ? 0 : swipe.GetDragReleaseMomentum();
        momentum = swipe.lastDir switch
        {
            DraggedDirection.Up => momentum with { Y = -release },
            DraggedDirection.Down => momentum with { Y = release },
            DraggedDirection.Right => momentum with { X = release },
            DraggedDirection.Left => momentum with { X = -release },
            _ => momentum,
        };
        if (sinceDrag >= TapPause && swipe.GetDoubleTap()) { Straighten(); return; }
        camera.transform.Rotate(new(momentum.Y * Time.deltaTime, momentum.X, 0));
    }

    /// <summary>Eases back to the side view by the shortest rotation.</summary>
    private void Straighten()
    {
        momentum = Vector2.Zero;
        Vector3 angles = camera.transform.localEulerAngles;
        camera.transform.localEulerAngles = new(Signed(angles.X) * (1 - EasePerFrame), Signed(angles.Y) * (1 - EasePerFrame), 0);
        static float Signed(float degrees) => degrees > 180 ? degrees - 360 : degrees;
    }

    /// <summary>Positions the camera so that the gun fills the frame and is centred in it.</summary>
    private void UpdatePosition()
    {
        UISystem.LayOut(); // the window may have been resized since the last frame
        Span<Vector3> corners = stackalloc Vector3[4];
        frame.GetWorldCorners(corners);
        Vector2 low = new Vector2(corners[0].X, corners[0].Y) / Screen.size, high = new Vector2(corners[2].X, corners[2].Y) / Screen.size;
        float halfHeight = MathF.Tan(camera.fieldOfView / 2 * Angles.ToRadians), halfWidth = halfHeight * camera.aspect;
        float distance = MathF.Max(size.X / ((high.X - low.X) * 2 * halfWidth), size.Y / ((high.Y - low.Y) * 2 * halfHeight)) * Margin;
        Vector2 middle = low + high - Vector2.One;
        Transform eye = camera.transform;
        eye.position = center - eye.forward * distance - (eye.right * (middle.X * halfWidth) + eye.up * (middle.Y * halfHeight)) * distance;
        // The aperture scales with distance, so the whole gun stays in focus.
        (camera.focusDistance, camera.aperture) = (distance, distance * Blur);
    }

    public void Stop() => (momentum, sinceDrag) = (Vector2.Zero, TapPause);
}
