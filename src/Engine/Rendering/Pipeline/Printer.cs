namespace Tolerance.Engine.Gpu;

/// <summary>What the window is to show.</summary>
/// <param name="Picture">What cameras see; null where there are none.</param>
/// <param name="Interface">Lies over it, and is as large as the window.</param>
internal readonly record struct Print(Negative? Picture, PictureChange Change, GpuTarget Interface);

/// <summary>Fills the window.</summary>
/// <param name="aside">Whether it works on a thread that may wait, beside the game's own.</param>
internal sealed unsafe class Printer(bool aside)
{
    private readonly Darkroom darkroom = new(aside);
    private Tray? tray;
    private GpuTarget? window, kept; // the picture while nothing moves
    private bool keptIsNew;

    public void Make(in Print print)
    {
        Garbage.Here.Clear();
        GpuTexture.Forget();
        var (width, height) = (print.Interface.Width, print.Interface.Height);
        if (window?.Width != width || window.Height != height) window = GpuTarget.Window(width, height);
        if (print.Picture is { } picture) Show(picture, print.Change, print.Interface);
        else darkroom.Copy(print.Interface.Color!, window);
    }

    /// <summary>What the window will show next.</summary>
    public PixelTexture Read()
    {
        var picture = window!.Read();
        foreach (ref var pixel in picture.Pixels.AsSpan()) pixel |= 0xFF000000;
        return picture;
    }

    /// <summary>A moving picture goes straight into the window; one that stands still is kept, and only copied from then on.</summary>
    private void Show(in Negative picture, PictureChange change, GpuTarget cover)
    {
        if (change == PictureChange.Moved)
        {
            keptIsNew = false;
            darkroom.Print(picture, ref tray, window!, cover);
            return;
        }
        if (kept?.Width != window!.Width || kept.Height != window.Height)
        {
            kept?.Release();
            (kept, keptIsNew) = (GpuTarget.Make(PixelKind.Color, window.Width, window.Height), false);
        }
        if (change == PictureChange.Refined || !keptIsNew) darkroom.Print(picture, ref tray, kept);
        keptIsNew = true;
        darkroom.Copy(kept.Color!, window, cover);
    }
}
