using System.Numerics;

namespace Tolerance.Engine.Baking;

/// <summary>A regular grid of light probes, which light dynamic objects in a baked scene.</summary>
internal sealed class LightProbes
{
    private const float Spacing = 1.2f;

    private readonly Vector3 first, step;
    private readonly int countX, countY, countZ;

    /// <summary>L1 spherical harmonics, one vector per probe and colour channel: linear terms in xyz, the constant in w.</summary>
    public readonly Vector4[] Coefficients;
    /// <summary>Per probe, for a mixed sun.</summary>
    public readonly float[] SunVisibility;

    public LightProbes(Bounds volume)
    {
        var size = Vector3.Max(volume.Size, new(0.1f));
        (countX, countY, countZ) = (Points(size.X), Points(size.Y), Points(size.Z));
        step = size / new Vector3(countX, countY, countZ);
        first = volume.Min + step / 2;
        Coefficients = new Vector4[Count * 3];
        SunVisibility = new float[Count];
        Array.Fill(SunVisibility, 1);

        static int Points(float length) => Math.Clamp((int)MathF.Ceiling(length / Spacing), 1, 40);
    }

    public int Count => countX * countY * countZ;
    /// <summary>From a probe to the corners of the space that it lights.</summary>
    public float Reach => step.Length() / 2;

    public Vector3 PositionOf(int index) => first + step * new Vector3(index % countX, index / countX % countY, index / (countX * countY));

    public void Set(int index, Vector3 x, Vector3 y, Vector3 z, Vector3 constant)
    {
        for (var i = 0; i < 3; i++) Coefficients[index * 3 + i] = new(x[i], y[i], z[i], constant[i]);
    }

    public void MarkShadowed(int index) => SunVisibility[index] = 0;

    /// <summary>Interpolates trilinearly between eight probes.</summary>
    /// <returns>The visibility of a mixed sun.</returns>
    public float Sample(Vector3 position, Span<Vector4> into)
    {
        var at = Vector3.Clamp((position - first) / step, Vector3.Zero, new(countX - 1, countY - 1, countZ - 1));
        int x = (int)at.X, y = (int)at.Y, z = (int)at.Z;
        var f = at - new Vector3(x, y, z);
        into[0] = into[1] = into[2] = default;
        var sunVisibility = 0f;
        for (var corner = 0; corner < 8; corner++)
        {
            int dx = corner & 1, dy = corner >> 1 & 1, dz = corner >> 2;
            var weight = (dx == 0 ? 1 - f.X : f.X) * (dy == 0 ? 1 - f.Y : f.Y) * (dz == 0 ? 1 - f.Z : f.Z);
            if (weight == 0) continue;
            var index = ((z + dz) * countY + y + dy) * countX + x + dx;
            for (var i = 0; i < 3; i++) into[i] += Coefficients[index * 3 + i] * weight;
            sunVisibility += SunVisibility[index] * weight;
        }
        return sunVisibility;
    }
}
