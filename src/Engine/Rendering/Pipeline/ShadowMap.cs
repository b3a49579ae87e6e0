using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>How far the key light reaches in each direction. Drawn again only when something in its light has moved.</summary>
internal sealed unsafe class ShadowMap(int size)
{
    private readonly GpuTarget target = new(null, GpuTexture.Flat(PixelKind.Depth, size, size).Comparing());
    private readonly GpuProgram program = new("depth.vs", "depth.fs", []);
    private readonly DrawQueue casters = new();
    private ulong drawn;

    public int Size => size;
    public GpuTexture Depth => target.Depth!;

    /// <summary>The way into the map for a lamp, seen from a camera.</summary>
    public static Matrix4x4 Place(Light light, Vector3 eye, Vector3 forward)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(light.transform.rotation));
        if (light.type != LightType.Sun)
        {
            var half = light.type == LightType.Spot ? MathF.Tan(MathF.Min(light.spotAngle, 150) / 2 * Angles.ToRadians) : 1.7f;
            return Matrix4x4.CreateTranslation(-light.transform.position) * turn * Camera.Perspective(half, half, MathF.Max(0.02f, light.range * 0.01f), light.range);
        }
        // A sun's area goes along with the camera in steps, so that edges don't swim.
        var reach = light.shadowArea / 2;
        var center = Vector3.Transform(eye + forward * reach * 0.8f, turn);
        var step = light.shadowArea / 64;
        center = new(MathF.Floor(center.X / step) * step, MathF.Floor(center.Y / step) * step, MathF.Floor(center.Z / step) * step);
        return turn * Matrix4x4.CreateTranslation(-center.X, -center.Y, -center.Z + reach * 3) * Camera.Flat(reach, reach, 0, reach * 6);
    }

    public ulong Find(in Matrix4x4 toShadow, Vector3 from, int layers)
    {
        casters.Fill(toShadow, from, layers, shadowsOnly: true);
        return casters.Signature;
    }

    /// <summary>Draws what <see cref="Find"/> found. The frame's data must hold the same place.</summary>
    public void Draw(ulong signature, float allowedError)
    {
        if (drawn == signature) return;
        drawn = signature;
        target.Bind();
        Gl.DepthMask(1);
        Gl.Enable(Gl.DepthTest);
        Gl.Clear(Gl.DepthBufferBit);
        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(1.5f, 2);
        program.Use();
        Span<Vector4> rows = stackalloc Vector4[3];
        foreach (var caster in casters.Items)
        {
            if (caster is not MeshRenderer { mesh: { } mesh }) continue;
            ObjectData.WritePlace(caster.transform.localToWorld, rows);
            program.Set("object", rows);
            mesh.Draw(allowedError);
        }
        Gl.Disable(Gl.PolygonOffsetFill);
    }
}
