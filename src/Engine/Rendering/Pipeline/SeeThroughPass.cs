/*
 * Blends sprites and see-through meshes over the finished opaque image by walking the draw queue
 * from its end to its start. WriteSprites first puts the geometry of all sprites into one mesh and
 * queues a batch for each sprite renderer; Draw then walks the items again and takes one batch per
 * sprite renderer. Both loops must keep the same order and the same type test, or sprites would be
 * drawn with another's range and texture.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws what one can see through, farthest first: glass, particles, trails and marks.</summary>
internal sealed unsafe class SeeThroughPass(SurfacePass surfaces)
{
    private readonly record struct Batch(Texture? Texture, int First, int Count);

    private readonly GpuProgram program = new("sprite.vs", "sprite.fs", ["picture"]);
    private readonly PixelTexture pictures = SpritePictures.Make();
    /// <summary>
    /// The fields take 12, 8 and 16 bytes, 36 in all, and must match the layout of SpriteVertex.
    /// </summary>
    private readonly GpuMesh mesh = new(36,
        new VertexField(0, 3, Gl.Float, false, 0), new VertexField(1, 2, Gl.Float, false, 12), new VertexField(2, 4, Gl.Float, false, 20));
    private readonly SpriteList sprites = new();
    private readonly Queue<Batch> batches = new();

    public void Draw(ReadOnlySpan<Renderer> items, Camera camera, Lighting lighting)
    {
        WriteSprites(items, camera, lighting);
        Gl.Enable(Gl.Blend);
        // Colours come already multiplied by alpha: alpha 1 replaces what is behind, and alpha 0
        // with some colour only adds light.
        Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        // Depth is still tested, but see-through things don't hide one another.
        Gl.DepthMask(0);
        Gl.Disable(Gl.CullFaceMode);
        var meshesBefore = false;
        for (var i = items.Length - 1; i >= 0; i--)
        {
            if (items[i] is SpriteRenderer)
            {
                DrawSprites(batches.Dequeue());
                // Sprites switch to their own program, so the next mesh needs surfaces.Begin
                // again. Mesh, mesh, sprite, mesh calls it twice.
                meshesBefore = false;
            }
            else if (items[i] is MeshRenderer { mesh: not null, sharedMaterial: { SeeThrough: true } material } renderer)
            {
                if (!meshesBefore) surfaces.Begin();
                meshesBefore = true;
                surfaces.Draw(renderer, material);
            }
        }
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>All of them in one go, in the order in which they will be drawn.</summary>
    private void WriteSprites(ReadOnlySpan<Renderer> items, Camera camera, Lighting lighting)
    {
        sprites.Clear();
        var eye = camera.transform;
        (sprites.Eye, sprites.Right, sprites.Up, sprites.Forward) = (eye.position, eye.right, eye.up, eye.forward);
        Span<Vector4> ambient = stackalloc Vector4[3];
        for (var i = items.Length - 1; i >= 0; i--)
        {
            if (items[i] is not SpriteRenderer renderer) continue;
            var (surroundings, studio) = lighting.StudioFor(renderer.lightLayers);
            Lighting.WriteAmbient(renderer.bounds.Center, surroundings, studio?.ambient ?? 0, ambient);
            // A sprite has no single normal, so only the W parts, the light that doesn't depend on
            // direction, are used.
            sprites.Around = new Vector3(ambient[0].W, ambient[1].W, ambient[2].W) + lighting.KeyAt(renderer.bounds.Center) * 0.25f;
            var first = sprites.IndexCount;
            renderer.Write(sprites);
            // Queued even when nothing was written, because Draw takes a batch for every sprite
            // renderer; DrawSprites skips empty ones.
            batches.Enqueue(new(renderer.texture, first, sprites.IndexCount - first));
        }
        if (sprites.IndexCount == 0) return;
        mesh.Fill<SpriteVertex>(sprites.Vertices.AsSpan(0, sprites.VertexCount), sprites.Indices.AsSpan(0, sprites.IndexCount), once: false);
    }

    private void DrawSprites(Batch batch)
    {
        if (batch.Count == 0) return;
        program.Use();
        (batch.Texture?.OnCard ?? pictures.OnCard).Bind(0);
        mesh.Draw(batch.First, batch.Count);
    }
}
