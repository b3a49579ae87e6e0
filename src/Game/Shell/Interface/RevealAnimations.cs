using System.Numerics;
using System.Runtime.CompilerServices;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Short reveal animations shared by the pages.</summary>
public static class RevealAnimations
{
    private const float TileSeconds = 0.18f, TileStagger = 0.06f, ButtonDelay = 0.2f;

    /// <summary>Pops tiles in one after another, then shows the continue button, if there is one.</summary>
    public static void PopIn(IReadOnlyList<RectTransform> tiles, Component? next)
    {
        for (int i = 0; i < tiles.Count; i++)
        {
            CenterPivot(tiles[i]);
            tiles[i].localScale = Vector3.Zero;
            tiles[i].TweenScale(1, TileSeconds).SetEase(Ease.OutBack).SetDelay(i * TileStagger);
        }
        if (next is null) return;
        next.SetActive(false);
        Tweens.After(tiles.Count * TileStagger + TileSeconds + ButtonDelay, () => next.SetActive(true), next, "appear");
    }

    /// <summary>Fades a panel out, replaces its content and fades it back in.</summary>
    /// <param name="sliding">Slides in from the left during the fade-in.</param>
    public static void FadeAndRefill(CanvasGroup panel, Action fill, RectTransform? sliding = null)
    {
        const float fade = 0.1f, back = 0.2f, distance = 40;
        Tweens.To(() => panel.alpha, alpha => panel.alpha = alpha, 0, fade, panel, "refill").OnComplete(() =>
        {
            fill();
            Tweens.To(() => panel.alpha, alpha => panel.alpha = alpha, 1, back, panel, "refill");
            if (sliding is null) return;
            // Remember the rest position, so that a restart in mid-slide still ends there.
            StrongBox<float> rest = Resting.GetValue(sliding, static s => new(s.anchoredPosition.X));
            sliding.anchoredPosition = sliding.anchoredPosition with { X = rest.Value - distance };
            Tweens.To(() => sliding.anchoredPosition.X, x => sliding.anchoredPosition = sliding.anchoredPosition with { X = x }, rest.Value, back,
                sliding, "slide")
                .OnComplete(() => Resting.Remove(sliding));
        });
    }
    private static readonly ConditionalWeakTable<RectTransform, StrongBox<float>> Resting = [];

    /// <summary>Centres the pivot without moving the element, so that it scales from its centre.</summary>
    public static void CenterPivot(RectTransform element)
    {
        Vector2 shift = element.size * (new Vector2(0.5f) - element.pivot);
        element.pivot = new(0.5f);
        element.anchoredPosition += shift;
    }
}
