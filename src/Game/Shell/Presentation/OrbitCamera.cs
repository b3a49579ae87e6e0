using System.Numerics;

namespace Tolerance.Game;

/// <summary>Drag-controlled orbit camera with inertia. It looks at the gun from a constant distance.</summary>
internal sealed class OrbitCamera(Camera camera, SwipeDetector swipe)
{
    private const float TapPause = 0.5f, EasePerFrame = 0.08f, Blur = 0.025f;
    /// <summary>The gun's far end, from any side, in distances to its middle. Only what lies behind is out of focus.</summary>
    private const float FarEnd = 1.3f;

    /// <summary>Min and max pitch in degrees.</summary>
    public Vector2 simCamRotLimitY = new(-8, 75);
    private Vector2 momentum;
    private float sinceDrag = TapPause;

    /// <summary>The orbit's pivot, and the camera's distance from it.</summary>
    public Vector3 center;
    public float simCamDistance = 1;

    /// <param name="held">A gun part is being dragged, so the camera ignores the drag.</param>
    public void Advance(bool held)
    {
        sinceDrag += Time.deltaTime;
        if (held) momentum = Vector2.Zero; // or a view that still turned would never stop
        else if (!swipe.IsPinching()) Rotate();
        camera.transform.position = center - camera.transform.forward * simCamDistance;
        // The aperture scales with distance, so every gun stands out from the room alike.
        camera.focusDistance = simCamDistance * FarEnd;
        camera.aperture = camera.focusDistance * Blur;
    }

    private void Rotate()
    {
        if (swipe.GetDragDirection() != DraggedDirection.None)
        {
            if (sinceDrag >= TapPause) sinceDrag = 0;
            swipe.lastDir = swipe.GetDragDirection();
            momentum = Vector2.Zero;
            // Scaled to 1080p, so sensitivity doesn't depend on resolution.
            Vector3 drag = swipe.GetDragVector() * swipe.swipeForce * 1080 / Screen.height;
            Turn(-drag.Y, drag.X);
            return;
        }
        float release = swipe.GetDragReleaseMomentum();
        momentum = swipe.lastDir switch
        {
            DraggedDirection.Up => momentum with { Y = -release },
            DraggedDirection.Down => momentum with { Y = release },
            DraggedDirection.Right => momentum with { X = release },
            DraggedDirection.Left => momentum with { X = -release },
            _ => momentum,
        };
        if (sinceDrag >= TapPause && swipe.GetDoubleTap())
        {
            momentum = Vector2.Zero;
            camera.transform.localEulerAngles = new(0, camera.transform.localEulerAngles.Y * (1 - EasePerFrame), 0);
        }
        else Turn(momentum.Y * Time.deltaTime, momentum.X);
    }

    /// <summary>Turns by degrees. The pitch is clamped before the camera turns: past the pole it would show the gun from its other side.</summary>
    private void Turn(float pitch, float yaw)
    {
        Vector3 angles = camera.transform.localEulerAngles;
        float tilted = Math.Clamp(Angles.Delta(0, angles.X) + pitch, simCamRotLimitY.X, simCamRotLimitY.Y);
        camera.transform.localEulerAngles = new(tilted, angles.Y + yaw, 0);
    }

    public void Stop() => (momentum, sinceDrag) = (Vector2.Zero, TapPause);
}
