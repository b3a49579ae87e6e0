/*
 * Draws an animated magazine of eight slanted rounds that light up from the bottom, then start
 * over. OnEnable notes the unscaled start time, Update turns elapsed time into a count of lit
 * rounds and asks for a redraw when it changes, and Draw paints the rounds through At, which maps
 * a height to a point on either edge.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The loading indicator: a magazine that fills round by round.</summary>
internal sealed class LoadingMagazine : Graphic
{
    private const int Rounds = 8;
    private const float SecondsPerRound = 0.1f, Empty = 0.22f, Gap = 0.22f;
    /// <summary>The two edges from top to bottom, in normalised coordinates.</summary>
    private static readonly Vector2[] Back = [new(0.12f, 1), new(0.2f, 0.5f), new(0.42f, 0)], Front = [new(0.56f, 1), new(0.64f, 0.56f), new(0.86f, 0.12f)];
    private double shownAt;
    private int loaded;

    protected override void OnEnable()
    {
        base.OnEnable();
        shownAt = Time.unscaledTimeAsDouble;
    }

    protected override void Update()
    {
        // The count runs from 1 to 8, so the magazine is never quite empty. At 0.35 s it is 1 + 3
        // % 8 = 4; at 0.8 s it is back to 1.
        int now = 1 + (int)((Time.unscaledTimeAsDouble - shownAt) / SecondsPerRound) % Rounds;
        if (now == loaded) return;
        loaded = now;
        SetDirty();
    }

    protected override void Draw(UIPainter painter)
    {
        for (int i = 0; i < Rounds; i++)
        {
            // Each round takes 78% of its eighth of the height, which leaves a gap below it.
            float top = (float)i / Rounds, bottom = (i + 1 - Gap) / Rounds;
            painter.Polygon([At(Back, top), At(Front, top), At(Front, bottom), At(Back, bottom)],
                i >= Rounds - loaded ? color : color.WithAlpha(color.a * Empty));
        }
    }

    private Vector2 At(Vector2[] side, float down)
    {
        // Picks the upper or lower half of the bent edge and rescales to it: 0.75 gives segment 1
        // at 0.75 * 2 - 1 = 0.5.
        int upper = down < 0.5f ? 0 : 1;
        return rectTransform.rect.Min + Vector2.Lerp(side[upper], side[upper + 1], down * 2 - upper) * rectTransform.rect.Size;
    }
}
