using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A panel that slides off screen and back to its initial position. On its way out it takes no clicks; off screen it is inactive.</summary>
/// <param name="hiddenOffset">The offset from the shown to the hidden position.</param>
public sealed class SlidingPanel(RectTransform panel, Vector2 hiddenOffset)
{
    private const float Seconds = 0.22f;

    private readonly Vector2 shownPosition = panel.anchoredPosition;
    private readonly CanvasGroup clicks = panel.sceneObject.AddComponent<CanvasGroup>();
    private bool isShown = panel.sceneObject.activeSelf;

    public void Slide(bool shown)
    {
        if (isShown == shown) return;
        isShown = clicks.blocksRaycasts = shown;
        if (shown && !panel.sceneObject.activeSelf) { panel.SetActive(true); panel.anchoredPosition = shownPosition + hiddenOffset; }
        Tweens.To(() => panel.anchoredPosition, at =>
            panel.anchoredPosition = at, shown ? shownPosition : shownPosition + hiddenOffset, Seconds, panel, "slide")
            .OnComplete(() => panel.SetActive(shown));
    }
}
