using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>
/// Centres a gun or crate in the screen area that the UI leaves free and scales it to fit, at any aspect ratio. Children rotate around the subject's centre.
/// </summary>
public sealed class FramedSubject : Component
{
    /// <summary>The camera that shows the subject.</summary>
    public Camera view = null!;
    /// <summary>An empty UI element that marks the free area.</summary>
    public RectTransform frame = null!;
    /// <summary>Metres from the camera. Constant for all subjects, so that one light rig suits them all.</summary>
    public float distance = 1.6f;
    /// <summary>Width and height in metres that must fit.</summary>
    public Vector2 size = new(0.9f, 0.3f);
    /// <summary>The subject's Euler angles in degrees, relative to the camera.</summary>
    public Vector3 eulerAngles;
    /// <summary>Whether the rotation is in world space, ignoring the camera's tilt.</summary>
    public bool upright;
    /// <summary>An optional table that follows under the subject; groundTop is the height of its top above its origin.</summary>
    public Transform? ground;
    public float groundTop;
    /// <summary>The fraction of the frame to fill, leaving a margin for perspective when the subject is rotated.</summary>
    private const float Fill = 0.92f;
    /// <summary>Extent towards the camera; it adds to the apparent height when the camera is tilted.</summary>
    private float depth;
    private readonly Vector3[] corners = new Vector3[4];

    /// <summary>Attaches a gun with its right side to the camera and its muzzle to the right.</summary>
    public void Hold(SceneObject gun, Bounds bounds)
    {
        gun.transform.SetParent(transform, keepWorldPose: false);
        Quaternion side = Angles.ToRotation(0, 90, 0);
        gun.transform.SetLocalPose(-Vector3.Transform(bounds.Center, side), side);
        (size, depth) = (new(bounds.Size.Z, bounds.Size.Y), bounds.Size.X);
        Fit();
    }

    protected override void LateUpdate() => Fit();

    private void Fit()
    {
        UISystem.LayOut(); // the layout may have changed since the last frame
        frame.GetWorldCorners(corners);
        Vector2 low = new Vector2(corners[0].X, corners[0].Y) / Screen.size,
            high = new Vector2(corners[2].X, corners[2].Y) / Screen.size, center = (low + high) / 2;
        Vector3 left = view.ViewportToWorld(new(low.X, center.Y, distance)), right = view.ViewportToWorld(new(high.X, center.Y, distance));
        Vector3 bottom = view.ViewportToWorld(new(center.X, low.Y, distance)), top = view.ViewportToWorld(new(center.X, high.Y, distance));
        float height = size.Y + (upright ? depth * MathF.Abs(view.transform.forward.Y) : 0);
        float scale = MathF.Min((right - left).Length() / size.X, (top - bottom).Length() / height) * Fill;
        if (!float.IsFinite(scale) || scale <= 0) return;
        transform.position = (left + right) / 2;
        transform.rotation = upright ? Angles.ToRotation(eulerAngles) : view.transform.rotation * Angles.ToRotation(eulerAngles);
        transform.localScale = new(scale);
        if (ground is not null) ground.position = transform.position - new Vector3(0, size.Y / 2 * scale + groundTop, 0);
    }
}
