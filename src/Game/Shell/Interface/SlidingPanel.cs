using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A panel that slides off screen and back to its initial position. It is inactive while off screen.</summary>
/// <param name="away">The offset from the shown to the hidden position.</param>
public sealed class SlidingPanel(RectTransform panel, Vector2 away, float seconds = SlidingPanel.UsualSeconds)
{
    public const float UsualSeconds = 0.22f;
    private readonly Vector2 place = panel.anchoredPosition;

    public RectTransform panel { get; } = panel;
    public bool isShown { get; private set; } = panel.sceneObject.activeSelf;

    public void Slide(bool shown)
    {
        if (isShown == shown) return;
        isShown = shown;
        if (shown && !panel.sceneObject.activeSelf) { panel.SetActive(true); panel.anchoredPosition = place + away; }
        Tweens.To(() => panel.anchoredPosition, at => panel.anchoredPosition = at, shown ? place : place + away, seconds, panel, "slide")
            .OnComplete(() => panel.SetActive(shown));
    }

    /// <summary>Shows or hides the panel without animation, for a page that is just opening.</summary>
    public void Snap(bool shown)
    {
        Tween.Kill(panel, "slide");
        isShown = shown;
        panel.anchoredPosition = shown ? place : place + away;
        panel.SetActive(shown);
    }
}
