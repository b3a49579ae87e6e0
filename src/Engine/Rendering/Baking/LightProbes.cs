using System.Numerics;

namespace Tolerance.Engine.Baking;

/// <summary>The light at points spread through a room.</summary>
internal sealed class LightProbes
{
    private const float Spacing = 1.2f;

    private readonly Vector3 first, step;
    private readonly int across, up, along;

    /// <summary>Red, green and blue of each point: gain per unit of the normal, and what comes in any case.</summary>
    public readonly Vector4[] Light;
    /// <summary>How much of it reaches each point.</summary>
    public readonly float[] Sun;

    public LightProbes(Bounds room)
    {
        var size = Vector3.Max(room.Size, new(0.1f));
        (across, up, along) = (Points(size.X), Points(size.Y), Points(size.Z));
        step = size / new Vector3(across, up, along);
        first = room.Min + step / 2;
        Light = new Vector4[Count * 3];
        Sun = new float[Count];
        Array.Fill(Sun, 1);

        static int Points(float length) => Math.Clamp((int)MathF.Ceiling(length / Spacing), 1, 40);
    }

    public int Count => across * up * along;

    public Vector3 PlaceOf(int index) => first + step * new Vector3(index % across, index / across % up, index / (across * up));

    public void Set(int index, Vector3 x, Vector3 y, Vector3 z, Vector3 even)
    {
        for (var i = 0; i < 3; i++) Light[index * 3 + i] = new(x[i], y[i], z[i], even[i]);
    }

    public void Shade(int index) => Sun[index] = 0;

    /// <summary>Blends the eight points around a place.</summary>
    /// <returns>How much of a mixed sun reaches it.</returns>
    public float Read(Vector3 place, Span<Vector4> into)
    {
        var at = Vector3.Clamp((place - first) / step, Vector3.Zero, new(across - 1, up - 1, along - 1));
        int x = (int)at.X, y = (int)at.Y, z = (int)at.Z;
        var f = at - new Vector3(x, y, z);
        into[0] = into[1] = into[2] = default;
        var sunny = 0f;
        for (var corner = 0; corner < 8; corner++)
        {
            int dx = corner & 1, dy = corner >> 1 & 1, dz = corner >> 2;
            var weight = (dx == 0 ? 1 - f.X : f.X) * (dy == 0 ? 1 - f.Y : f.Y) * (dz == 0 ? 1 - f.Z : f.Z);
            if (weight == 0) continue;
            var index = ((z + dz) * up + y + dy) * across + x + dx;
            for (var i = 0; i < 3; i++) into[i] += Light[index * 3 + i] * weight;
            sunny += Sun[index] * weight;
        }
        return sunny;
    }
}
