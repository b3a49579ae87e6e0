/*
 * Draws a UI draw list into a target, one call for each command that is visible. A list's vertices
 * stay on the graphics card between frames and are uploaded again only when its version changes.
 * Width and height are the size that the list was laid out for, and clip rectangles are scaled
 * from it to the target.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws the UI's draw lists.</summary>
internal sealed unsafe class UIPass(GpuTexture white)
{
    private readonly GpuProgram program = new("ui.vs", "ui.fs", ["image"]);
    /// <summary>
    /// The keys are weak, so this cache doesn't keep a discarded list alive.
    /// </summary>
    private readonly ConditionalWeakTable<DrawList, Upload> uploads = [];

    private sealed class Upload
    {
        public readonly GpuMesh Mesh = new(20,
            new VertexAttribute(0, 2, Gl.Float, false, 0), new VertexAttribute(1, 2, Gl.Float, false, 8), new VertexAttribute(2, 4, Gl.UnsignedByte, true, 16));
        /// <summary>
        /// Differs from a new list's version, so that the first draw uploads.
        /// </summary>
        public int Version = -1;
    }

    /// <summary>Blends a list over a target, scaling it if it was laid out for another size.</summary>
    public void Draw(DrawList list, int width, int height, GpuTarget into)
    {
        if (list.IndexCount == 0) return;
        var upload = uploads.GetOrCreateValue(list);
        if (upload.Version != list.Version)
        {
            upload.Mesh.Upload<UIVertex>(list.Vertices.AsSpan(0, list.VertexCount), list.Indices.AsSpan(0, list.IndexCount), isStatic: false);
            upload.Version = list.Version;
        }
        into.Bind();
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceMode);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        Gl.Enable(Gl.ScissorTest);
        program.Use();
        // The x axis, y axis and origin of the list's pixels in clip space.
        program.Set("transform", list.ToClip is { } m
            ? [Row(m.M11, m.M12, m.M13, m.M14), Row(m.M21, m.M22, m.M23, m.M24), Row(m.M41, m.M42, m.M43, m.M44)]
            : [Row(2f / width, 0, 0, 0), Row(0, -2f / height, 0, 0), Row(-1, 1, 0, 1)]);
        foreach (var command in list.Commands)
        {
            // Cut to the layout's area, so that no negative size reaches Gl.Scissor.
            var scissor = command.Scissor.Intersect(new(0, 0, width, height));
            if (scissor.IsEmpty || command.IndexCount == 0) continue;
            // Multiplying first keeps whole-number precision: 101 of 1000 on a target 1500 wide
            // gives 151.
            int left = scissor.Left * into.Width / width, right = scissor.Right * into.Width / width;
            // OpenGL counts rows from the bottom, so y is flipped: Bottom 450 of 500 on a target
            // 1000 high gives 50 * 1000 / 500 = 100.
            int bottom = (height - scissor.Bottom) * into.Height / height, top = (height - scissor.Top) * into.Height / height;
            Gl.Scissor(left, bottom, right - left, top - bottom);
            (command.Texture?.Uploaded ?? white).Bind(0);
            program.Set("options", new Vector4(command.Texture is RenderTexture ? 1 : 0, command.Detail, 0, 0));
            upload.Mesh.Draw(command.FirstIndex, command.IndexCount);
        }
        // Left on, the last command's rectangle would also clip later drawing and clearing.
        Gl.Disable(Gl.ScissorTest);
        Gl.Disable(Gl.Blend);

        static Vector4 Row(float x, float y, float z, float w) => new(x, y, z, w);
    }
}
