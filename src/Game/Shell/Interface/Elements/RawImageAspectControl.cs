using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Fits an image to its parent's width, keeping its aspect ratio. No scene of the game uses it.</summary>
public sealed class RawImageAspectControl : Component
{
    public RawImage? rawImage;
    private float seenWidth;

    protected override void Awake() => Fit();
    protected override void Update() => Fit();

    private void Fit()
    {
        if (rawImage?.texture is not { } texture || rawImage.transform.parent is not RectTransform outer || outer.width == seenWidth) return;
        seenWidth = outer.width;
        rawImage.rectTransform.SetSize(new Vector2(seenWidth, seenWidth * texture.height / texture.width));
    }
}
