using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Scrolls an image's UVs endlessly. No scene of the game uses it.</summary>
public sealed class UILoopScroller : Component
{
    public RawImage? rawImage;
    public float x, y;

    protected override void Update()
    {
        if (rawImage is not null) rawImage.uvRect = rawImage.uvRect with { Min = rawImage.uvRect.Min + new Vector2(x, y) * Time.deltaTime };
    }
}
