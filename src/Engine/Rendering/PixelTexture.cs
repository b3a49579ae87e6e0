namespace Tolerance.Engine;

/// <summary>A picture whose pixels the processor writes (four bytes each, top row first). The renderer uploads it when its version has moved on.</summary>
public sealed class PixelTexture : Texture
{
    public uint[] Pixels { get; }
    public int Version { get; private set; }

    /// <summary>The rows that changed since the renderer last called <see cref="TakeChanges"/>.</summary>
    private int firstChanged, endChanged;

    public PixelTexture(int width, int height)
    {
        this.width = width;
        this.height = height;
        Pixels = new uint[width * height];
        MarkChanged(0, height);
    }

    public void MarkChanged(int firstRow, int rows)
    {
        firstChanged = endChanged == 0 ? firstRow : Math.Min(firstChanged, firstRow);
        endChanged = Math.Max(endChanged, firstRow + rows);
        Version++;
    }

    /// <summary>Tells which rows have to be uploaded, and forgets them.</summary>
    public bool TakeChanges(out int firstRow, out int rows)
    {
        firstRow = firstChanged;
        rows = endChanged - firstChanged;
        firstChanged = endChanged = 0;
        return rows > 0;
    }
}
