using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A camera pose that frames a subject.</summary>
/// <param name="Distance">Metres to the subject.</param>
public readonly record struct CameraShot(Vector3 Position, Vector3 Degrees, float Distance)
{
    private const float MinDistance = 0.16f;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(Degrees));

    /// <summary>Dollies in: divides the distance by a zoom factor.</summary>
    public CameraShot Zoomed(float zoom) => this with { Position = Position + Forward * (Distance * (1 - 1 / zoom)), Distance = Distance / zoom };

    /// <summary>Fits a subject into a UI rect: centres it there and picks the distance at which it fills the given fraction.</summary>
    public static CameraShot Fit(RectTransform frame, Camera camera, Bounds subject, in Matrix4x4 toWorld, Vector3 degrees, float fill) =>
        Fit(frame, camera, [subject], toWorld, degrees, fill);

    /// <param name="subjects">Several boxes leave less space around them than one around them all.</param>
    /// <param name="toWorld">The subject's local-to-world matrix.</param>
    /// <param name="degrees">The camera's Euler angles.</param>
    /// <param name="fill">1 lets the subject touch the edges of the frame.</param>
    public static CameraShot Fit(RectTransform frame, Camera camera, ReadOnlySpan<Bounds> subjects, in Matrix4x4 toWorld, Vector3 degrees, float fill)
    {
        UISystem.LayOut();
        Span<Vector3> corners = stackalloc Vector3[4];
        frame.GetWorldCorners(corners);
        // The frame in view space, at a distance of 1.
        float up = MathF.Tan(camera.fieldOfView / 2 * Angles.ToRadians);
        Vector2 unit = new(up * Screen.width / Screen.height, up), screen = Screen.size;
        Vector2 low = (new Vector2(corners[0].X, corners[0].Y) / screen * 2 - Vector2.One) * unit,
            high = (new Vector2(corners[2].X, corners[2].Y) / screen * 2 - Vector2.One) * unit;
        Vector2 middle = (low + high) / 2, room = Vector2.Max((high - low) / 2 * fill, new(0.01f));

        Quaternion rotation = Angles.ToRotation(degrees), back = Quaternion.Conjugate(rotation);
        Bounds all = subjects[0];
        foreach (Bounds subject in subjects) all = all.Including(subject);
        Vector3 center = Vector3.Transform(all.Center, toWorld);
        float distance = MinDistance;
        for (int i = 0; i < 8 * subjects.Length; i++)
        {
            Bounds subject = subjects[i / 8];
            var corner = new Vector3((i & 1) == 0 ? subject.Min.X : subject.Max.X, (i & 2) == 0 ? subject.Min.Y : subject.Max.Y,
                (i & 4) == 0 ? subject.Min.Z : subject.Max.Z);
            Vector3 seen = Vector3.Transform(Vector3.Transform(corner, toWorld) - center, back);
            distance = MathF.Max(distance, MathF.Max(MathF.Abs(seen.X - middle.X * seen.Z) / room.X, MathF.Abs(seen.Y - middle.Y * seen.Z) / room.Y) - seen.Z);
        }
        return new(center - Vector3.Transform(new Vector3(middle, 1) * distance, rotation), degrees, distance);
    }
}
