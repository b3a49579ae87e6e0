using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>Per-view shader constants. The layout matches the uniform block in frame.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameUniforms
{
    public Matrix4x4 ViewProjection, ShadowMatrix;
    public Vector4 Eye, KeyPosition, KeyColor, KeyCone, KeyShadow, ShadowTaps, Environment, EnvironmentCenter, Screen, Fog, Clip, SunFog, SkyLight;

    /// <summary>The planes at depth 0 and 1, and tangents of half the field of view.</summary>
    public static Vector4 ClipOf(Camera camera)
    {
        var (zero, one) = ReversedDepth.IsSupported ? (camera.farClip, camera.nearClip) : (camera.nearClip, camera.farClip);
        return new(zero, one, 1 / camera.projection.M11, 1 / camera.projection.M22);
    }
}

/// <summary>The uniform buffer that holds <see cref="FrameUniforms"/>.</summary>
internal sealed unsafe class FrameUniformBuffer
{
    private readonly uint buffer;

    public FrameUniformBuffer()
    {
        uint handle;
        Gl.GenBuffers(1, &handle);
        buffer = handle;
    }

    public void Set(in FrameUniforms data)
    {
        Gl.BindBuffer(Gl.UniformBuffer, buffer);
        fixed (FrameUniforms* first = &data) Gl.BufferData(Gl.UniformBuffer, sizeof(FrameUniforms), first, Gl.StreamDraw);
        Gl.BindBufferBase(Gl.UniformBuffer, 0, buffer);
    }
}
