using System.Numerics;
using System.Runtime.InteropServices;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine;

/// <summary>One corner of a mesh, in the very form the graphics card reads. The material is baked into it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public Vector3 Position;
    private uint normal;
    public Vector2 Uv;
    /// <summary>Colour; alpha is 1 where a finish may cover it.</summary>
    public uint Color;
    /// <summary>Metal, roughness, grain, depth of the grain.</summary>
    private uint surface;
    /// <summary>Wear, open light; two bytes spare.</summary>
    private uint exposure;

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

    private static uint Signed(float value) => (uint)(int)MathF.Round(Math.Clamp(value, -1, 1) * 511) & 1023;
    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
