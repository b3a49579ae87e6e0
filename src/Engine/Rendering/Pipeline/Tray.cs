namespace Tolerance.Engine.Gpu;

/// <summary>The pictures between a camera's light and its finished picture, for one size.</summary>
internal sealed class Tray(int width, int height)
{
    private readonly List<GpuTarget> all = [];
    private GpuTarget? quarter, glow, toned, past, present;

    public GpuTarget Quarter => quarter ??= Make(PixelKind.Light, 4);
    public GpuTarget Glow => glow ??= Make(PixelKind.Light, 8);
    /// <summary>A finished picture that isn't yet where it belongs.</summary>
    public GpuTarget Toned => toned ??= Make(PixelKind.Color, 1);
    /// <summary>The average of the last finished pictures, and where the next one is made.</summary>
    public GpuTarget Past => past ??= Make(PixelKind.Light, 1);
    public GpuTarget Present => present ??= Make(PixelKind.Light, 1);
    public bool HasPast { get; private set; }
    public void Pass() => (past, present, HasPast) = (present, past, true);

    /// <summary>The one used until now, or a new one in its place if the light has another size.</summary>
    public static Tray For(GpuTarget light, Tray? used)
    {
        if (used?.Fits(light) == true) return used;
        used?.Release();
        return new(light.Width, light.Height);
    }

    private bool Fits(GpuTarget light) => width == light.Width && height == light.Height;

    public void Release()
    {
        foreach (var target in all) target.Release();
    }

    private GpuTarget Make(PixelKind kind, int parts)
    {
        var target = GpuTarget.Make(kind, Math.Max(1, width / parts), Math.Max(1, height / parts));
        all.Add(target);
        return target;
    }
}
