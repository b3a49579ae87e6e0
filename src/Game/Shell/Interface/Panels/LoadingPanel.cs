using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The dark screen between two places, with a magazine that fills.</summary>
public sealed class LoadingPanel
{
    private const float FadeSeconds = 0.2f;

    public required CanvasGroup Screen { get; init; }
    public required SceneObject IconBottom { get; init; }
    public required SceneObject IconMiddle { get; init; }
    private readonly List<Action> gone = [];

    public bool IsShown => Screen.sceneObject.activeInHierarchy && Screen.enabled;

    public void Show(bool icon = true, bool inMiddle = false)
    {
        Tween.Kill(Screen);
        Screen.alpha = 1;
        IconMiddle.SetActive(icon && inMiddle);
        IconBottom.SetActive(icon && !inMiddle);
        Screen.sceneObject.SetActive(true);
    }

    public void Hide()
    {
        Tween.Kill(Screen);
        Screen.alpha = 1;
        IconBottom.SetActive(false);
        Tweens.To(() => Screen.alpha, a => Screen.alpha = a, 0, FadeSeconds, Screen, "alpha").OnComplete(() =>
        {
            Screen.sceneObject.SetActive(false);
            Action[] waiting = [.. gone];
            gone.Clear();
            foreach (Action callback in waiting) callback();
        });
    }

    /// <summary>Each callback runs once, when the screen is gone, even if it was asked for again meanwhile.</summary>
    public void ShowFor(float seconds, Action? callback, bool icon)
    {
        if (callback is not null) gone.Add(callback);
        Show(icon);
        Tweens.After(seconds, Hide, Screen, "end");
    }
}
