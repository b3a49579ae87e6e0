/*
 * Draws what is see-through over the solid picture, sprites and meshes mixed by distance. All
 * sprites are first written into one mesh, with a queue entry for each renderer's range of
 * indices. A second walk over the same items then draws those ranges and the transparent meshes in
 * turn. Both walks must visit sprites in the same order, since the queue alone links a renderer to
 * its range.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws transparent meshes, particles, trails and decals back to front, with premultiplied alpha.</summary>
internal sealed unsafe class TransparentPass(OpaquePass opaque)
{
    private readonly record struct Batch(Texture? Texture, int First, int Count);

    private readonly GpuProgram program = new("sprite.vs", "sprite.fs", ["image"]);
    private readonly PixelTexture atlas = SpriteAtlas.Generate();
    private readonly GpuMesh mesh = new(36,
        new VertexAttribute(0, 3, Gl.Float, false, 0), new VertexAttribute(1, 2, Gl.Float, false, 12), new VertexAttribute(2, 4, Gl.Float, false, 20));
    private readonly SpriteBatch sprites = new();
    private readonly Queue<Batch> batches = new();

    public void Draw(ReadOnlySpan<Renderer> items, Camera camera, Lighting lighting)
    {
        WriteSprites(items, camera, lighting);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        // Transparent things are tested against depth but don't write it, so they can't hide each
        // other. It is turned on again at the end, as clearing depth obeys this mask too.
        Gl.DepthMask(0);
        Gl.Disable(Gl.CullFaceMode);
        var meshStateBound = false;
        // Running backwards gives back to front, which blending needs, because the items come
        // nearest first.
        for (var i = items.Length - 1; i >= 0; i--)
        {
            if (items[i] is SpriteRenderer)
            {
                DrawSprites(batches.Dequeue());
                meshStateBound = false;
            }
            else if (items[i] is MeshRenderer { mesh: not null, sharedMaterial: { IsTransparent: true } material } renderer)
            {
                // A sprite replaces the program and slot 0, so the first mesh after one must begin
                // anew. Meshes in a row share the state.
                if (!meshStateBound) opaque.Begin();
                meshStateBound = true;
                opaque.Draw(renderer, material);
            }
        }
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Builds and uploads all sprites at once, in drawing order.</summary>
    private void WriteSprites(ReadOnlySpan<Renderer> items, Camera camera, Lighting lighting)
    {
        sprites.Clear();
        var eye = camera.transform;
        (sprites.Eye, sprites.Right, sprites.Up, sprites.Forward) = (eye.position, eye.right, eye.up, eye.forward);
        // The size of one pixel at distance 1: with M22 = 2 and 1000 pixels, 2 / 2000 = 0.001.
        sprites.PixelAtOne = 2 / (camera.projection.M22 * camera.pixelHeight);
        Span<Vector4> ambient = stackalloc Vector4[3];
        for (var i = items.Length - 1; i >= 0; i--)
        {
            if (items[i] is not SpriteRenderer renderer) continue;
            var (environment, source) = lighting.EnvironmentFor(renderer.lightLayers);
            var sunVisibility = Lighting.WriteAmbient(renderer.bounds.Center, environment, source?.ambient ?? 0, ambient);
            sprites.Ambient = new Vector3(ambient[0].W, ambient[1].W, ambient[2].W) + lighting.KeyLightAt(renderer.bounds.Center) * (0.25f * sunVisibility);
            var first = sprites.IndexCount;
            renderer.Write(sprites);
            // Queued even if nothing was written, or the later Dequeue calls would hand out the
            // wrong ranges.
            batches.Enqueue(new(renderer.texture, first, sprites.IndexCount - first));
        }
        if (sprites.IndexCount == 0) return;
        mesh.Upload<SpriteVertex>(sprites.Vertices.AsSpan(0, sprites.VertexCount), sprites.Indices.AsSpan(0, sprites.IndexCount), isStatic: false);
    }

    private void DrawSprites(Batch batch)
    {
        if (batch.Count == 0) return;
        program.Use();
        (batch.Texture?.Uploaded ?? atlas.Uploaded).Bind(0);
        mesh.Draw(batch.First, batch.Count);
    }
}
