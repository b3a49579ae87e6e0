using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>What all shaders of one camera's picture share; the fields are those of frame.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameData
{
    public Matrix4x4 ToClip, ToShadow;
    public Vector4 Eye, Key, KeyLight, KeyCone, KeyShadow, ShadowTaps, Studio, Middle, Screen, Haze, Clip;
}

/// <summary>The block of memory through which shaders read it.</summary>
internal sealed unsafe class FrameBlock
{
    private readonly uint buffer;

    public FrameBlock()
    {
        uint made;
        Gl.GenBuffers(1, &made);
        buffer = made;
    }

    public void Set(in FrameData data)
    {
        Gl.BindBuffer(Gl.UniformBuffer, buffer);
        fixed (FrameData* first = &data) Gl.BufferData(Gl.UniformBuffer, sizeof(FrameData), first, Gl.StreamDraw);
        Gl.BindBufferBase(Gl.UniformBuffer, 0, buffer);
    }
}
