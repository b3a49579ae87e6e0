using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A panel that slides out beyond the picture's edge and back to where it was built. Away from the picture it is switched off.</summary>
/// <param name="away">From its place to where it can't be seen.</param>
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

    /// <summary>The same at once, for a page that is only being opened.</summary>
    public void Snap(bool shown)
    {
        Tween.Kill(panel, "slide");
        isShown = shown;
        panel.anchoredPosition = shown ? place : place + away;
        panel.SetActive(shown);
    }
}
