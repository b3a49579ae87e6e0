namespace Tolerance.Engine;

/// <summary>A picture that can be drawn with: loaded from content, written by the processor, or the target of a camera.</summary>
public abstract class Texture
{
    public int width { get; protected set; }
    public int height { get; protected set; }

    /// <summary>True where the first row of pixels is the bottom one, as in the target of a camera.</summary>
    public virtual bool bottomUp => false;
}
