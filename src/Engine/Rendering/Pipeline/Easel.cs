namespace Tolerance.Engine.Gpu;

/// <summary>The pictures between a camera's light and its finished picture, for one size.</summary>
internal sealed class Easel
{
    public readonly GpuTarget Light, LightOnly, Behind, Blurred, Quarter, Eighth, Glow, Toned;

    public Easel(int width, int height)
    {
        Light = GpuTarget.Make(PixelKind.Light, width, height, depth: true);
        LightOnly = new GpuTarget(Light.Color, null);
        Behind = Smaller(4);
        Blurred = Smaller(4);
        Quarter = Smaller(4);
        Eighth = Smaller(8);
        Glow = Smaller(8);
        Toned = GpuTarget.Make(PixelKind.Color, width, height);

        GpuTarget Smaller(int parts) => GpuTarget.Make(PixelKind.Light, Math.Max(1, width / parts), Math.Max(1, height / parts));
    }

    public void Release()
    {
        foreach (var target in new[] { Light, LightOnly, Behind, Blurred, Quarter, Eighth, Glow, Toned }) target.Release();
    }
}
