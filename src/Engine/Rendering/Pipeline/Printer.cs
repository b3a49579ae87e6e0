namespace Tolerance.Engine.Gpu;

/// <summary>Post-processes the cameras' image into the window's back buffer. A still image is cached and only copied.</summary>
internal sealed class Printer(Darkroom darkroom)
{
    private Tray? tray;
    private GpuTarget? kept;
    private bool keptIsNew;

    public void ReleaseTargets()
    {
        tray?.Release();
        kept?.Release();
        (tray, kept) = (null, null);
    }

    public void Make(in Negative picture, PictureChange change, GpuTarget window)
    {
        if (change == PictureChange.Moved)
        {
            keptIsNew = false;
            darkroom.Print(picture, ref tray, window);
            return;
        }
        if (kept?.Width != window.Width || kept.Height != window.Height)
        {
            kept?.Release();
            (kept, keptIsNew) = (GpuTarget.Make(PixelKind.Color, window.Width, window.Height), false);
        }
        if (change == PictureChange.Refined || !keptIsNew) darkroom.Print(picture, ref tray, kept);
        keptIsNew = true;
        darkroom.Copy(kept.Color!, window);
    }
}
