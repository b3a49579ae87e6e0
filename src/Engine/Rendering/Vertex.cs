using System.Numerics;
using System.Runtime.InteropServices;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>One corner of a mesh, in the very form the graphics card reads. The material is baked into it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public Vector3 Position;
    private readonly uint normal;
    public Vector2 Uv;
    /// <summary>Red lowest; the highest byte is 255 where a finish may cover it.</summary>
    public uint Color;
    private readonly uint surface;  // metal, roughness, grain, depth of the grain
    private readonly uint exposure; // wear, open light
    /// <summary>Place in the picture that holds a room's light.</summary>
    internal uint LightUv;

    public Vertex(Vector3 position, Vector3 normal, Vector2 uv, Substance substance, float wear = 0, float light = 1)
    {
        Position = position;
        this.normal = Signed(normal.X) | Signed(normal.Y) << 10 | Signed(normal.Z) << 20;
        Uv = uv;
        var rgb = substance.Rgb;
        Color = (rgb >> 16 & 255) | (rgb & 0xFF00) | (rgb & 255) << 16 | (substance.Paintable ? 0xFF000000u : 0);
        surface = Byte(substance.Metal) | Byte(substance.Rough) << 8 | (uint)substance.Grain << 16 | Byte(substance.Depth / 4) << 24;
        exposure = Byte(wear) | Byte(light) << 8;
    }

    public readonly Vector3 Normal => new(Single(normal), Single(normal >> 10), Single(normal >> 20));

    /// <summary>How much red, green and blue light it throws back.</summary>
    internal readonly Vector3 Albedo => new Vector3(Squared(Color), Squared(Color >> 8), Squared(Color >> 16));

    internal const int Size = 40;
    internal static readonly VertexField[] Fields =
    [
        new(0, 3, Gl.Float, false, 0), new(1, 4, Gl.Int2101010, true, 12), new(2, 2, Gl.Float, false, 16), new(3, 4, Gl.UnsignedByte, true, 24),
        new(4, 4, Gl.UnsignedByte, true, 28), new(5, 4, Gl.UnsignedByte, true, 32), new(6, 2, Gl.UnsignedShort, true, 36),
    ];

    private static float Squared(uint bits) => (bits & 255) * (bits & 255) / 65025f;
    private static uint Signed(float value) => (uint)(int)MathF.Round(Math.Clamp(value, -1, 1) * 511) & 1023;
    private static float Single(uint bits) => ((int)(bits << 22) >> 22) / 511f;
    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
