using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Where a camera stands and how it is turned to see something.</summary>
/// <param name="Distance">Metres to what it looks at.</param>
public readonly record struct View(Vector3 Position, Vector3 Degrees, float Distance)
{
    /// <summary>Nothing is looked at from nearer than this.</summary>
    private const float Nearest = 0.16f;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(Degrees));

    /// <summary>The same look from so many times nearer.</summary>
    public View From(float nearer) => this with { Position = Position + Forward * (Distance * (1 - 1 / nearer)), Distance = Distance / nearer };

    /// <summary>The one rule for all looks at a gun: its subject stands in the middle of the free part of the picture and fills a share of it.</summary>
    /// <param name="place">Where the subject's box lies in the world.</param>
    /// <param name="degrees">How the camera is turned.</param>
    /// <param name="share">1 lets the subject touch the edges of the frame.</param>
    public static View Filling(RectTransform frame, Camera camera, Bounds subject, in Matrix4x4 place, Vector3 degrees, float share)
    {
        Interface.LayOut();
        Span<Vector3> corners = stackalloc Vector3[4];
        frame.GetWorldCorners(corners);
        // The frame in the camera's own measure: how far aside and up it reaches at a distance of 1.
        float up = MathF.Tan(camera.fieldOfView / 2 * Angles.ToRadians);
        Vector2 unit = new(up * Screen.width / Screen.height, up), screen = Screen.size;
        Vector2 low = (new Vector2(corners[0].X, corners[0].Y) / screen * 2 - Vector2.One) * unit,
            high = (new Vector2(corners[2].X, corners[2].Y) / screen * 2 - Vector2.One) * unit;
        Vector2 middle = (low + high) / 2, room = Vector2.Max((high - low) / 2 * share, new(0.01f));

        Quaternion turn = Angles.ToRotation(degrees), back = Quaternion.Conjugate(turn);
        Vector3 center = Vector3.Transform(subject.Center, place);
        float distance = Nearest;
        for (int i = 0; i < 8; i++)
        {
            var corner = new Vector3((i & 1) == 0 ? subject.Min.X : subject.Max.X, (i & 2) == 0 ? subject.Min.Y : subject.Max.Y,
                (i & 4) == 0 ? subject.Min.Z : subject.Max.Z);
            Vector3 seen = Vector3.Transform(Vector3.Transform(corner, place) - center, back);
            distance = MathF.Max(distance, MathF.Max(MathF.Abs(seen.X - middle.X * seen.Z) / room.X, MathF.Abs(seen.Y - middle.Y * seen.Z) / room.Y) - seen.Z);
        }
        return new(center - Vector3.Transform(new Vector3(middle, 1) * distance, turn), degrees, distance);
    }
}
