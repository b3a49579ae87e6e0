/*
 * Moving images are post-processed straight into the back buffer and mark the cache as stale.
 * Others go through a cached target of the back buffer's size, which is processed again only when
 * it is stale, resized or the image was refined, and is then copied.
 */
namespace Tolerance.Engine.Gpu;

/// <summary>Post-processes the cameras' image into the window's back buffer. A still image is cached and only copied.</summary>
internal sealed class Compositor(PostProcessor postProcessor)
{
    private PostTargets? targets;
    private GpuTarget? cached;
    private bool cacheIsValid;

    public void ReleaseTargets()
    {
        targets?.Release();
        cached?.Release();
        (targets, cached) = (null, null);
    }

    public void Draw(in PostInput input, ImageChange change, GpuTarget backBuffer)
    {
        if (change == ImageChange.Moved)
        {
            cacheIsValid = false;
            postProcessor.Apply(input, ref targets, backBuffer);
            return;
        }
        // With no cache yet, the null width differs from the back buffer's, so this also creates
        // the first one.
        if (cached?.Width != backBuffer.Width || cached.Height != backBuffer.Height)
        {
            cached?.Release();
            (cached, cacheIsValid) = (GpuTarget.Create(TextureFormat.Color, backBuffer.Width, backBuffer.Height), false);
        }
        if (change == ImageChange.Refined || !cacheIsValid) postProcessor.Apply(input, ref targets, cached);
        cacheIsValid = true;
        postProcessor.Blit(cached.Color!, backBuffer);
    }
}
