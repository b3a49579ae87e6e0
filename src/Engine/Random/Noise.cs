using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Tolerance.Engine;

/// <summary>Deterministic noise, and the hash of lattice points that tiling noise is made of.</summary>
public static class Noise
{
    // Each coordinate's factor in the hash.
    private const int StepX = 374761393, StepY = 668265263, StepZ = 1442695041;

    /// <summary>The random bits of a lattice point.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static uint Hash(int x, int y, int z)
    {
        uint hash = (uint)(x * StepX + y * StepY + z * StepZ);
        hash = (hash ^ hash >> 13) * 1274126177;
        hash = (hash ^ hash >> 15) * 2246822519;
        return hash ^ hash >> 16;
    }

    /// <summary>The same as a value from 0 to 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float ValueAt(int x, int y, int z) => Hash(x, y, z) / (float)uint.MaxValue;

    /// <summary>3D value noise from 0 to 1. Skies and clothes take millions of samples, so all eight corners of a lattice cell are hashed at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float Value(Vector3 p)
    {
        int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y), z = (int)MathF.Floor(p.Z);
        Vector256<uint> hash = (Vector256.Create(x * StepX + y * StepY + z * StepZ) + Vector256.Create(0, StepY, StepZ, StepY + StepZ,
            StepX, StepX + StepY, StepX + StepZ, unchecked(StepX + StepY + StepZ))).AsUInt32();
        hash = (hash ^ hash >> 13) * 1274126177;
        hash = (hash ^ hash >> 15) * 2246822519;
        Vector256<float> corners = Vector256.ConvertToSingle(hash ^ hash >> 16) / uint.MaxValue;
        Vector128<float> edges = Vector128.Lerp(corners.GetLower(), corners.GetUpper(), Vector128.Create(Ease(p.X - x)));
        float across = Ease(p.Y - y);
        return float.Lerp(float.Lerp(edges[0], edges[1], across), float.Lerp(edges[2], edges[3], across), Ease(p.Z - z));

        static float Ease(float t) => t * t * (3 - 2 * t);
    }

    /// <summary>2D Perlin noise from 0 to 1; 0.5 at integer coordinates.</summary>
    public static float Perlin(float x, float y)
    {
        int column = (int)MathF.Floor(x), row = (int)MathF.Floor(y);
        (x, y) = (x - column, y - row);
        float across = Fade(x);
        float near = float.Lerp(Gradient(column, row, x, y), Gradient(column + 1, row, x - 1, y), across);
        float far = float.Lerp(Gradient(column, row + 1, x, y - 1), Gradient(column + 1, row + 1, x - 1, y - 1), across);
        return Math.Clamp(0.5f + float.Lerp(near, far, Fade(y)) * 0.7071f, 0, 1);
    }

    private static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    /// <summary>The dot product of an offset with a lattice point's hashed gradient.</summary>
    private static float Gradient(int column, int row, float x, float y)
    {
        uint hash = (uint)column * 0x9E3779B1 ^ (uint)row * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        (float sine, float cosine) = MathF.SinCos((hash >> 8) * (MathF.Tau / 0x1000000));
        return x * cosine + y * sine;
    }
}
