using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The name and image that the loading screen shows for a destination.</summary>
public sealed record LoadingCard(string Name, Func<Texture> Image);

/// <summary>The loading screen with its indicator. For scene loads it also shows the destination.</summary>
public sealed class LoadingPanel
{
    private const float FadeSeconds = 0.2f;

    public required CanvasGroup Screen { get; init; }
    public required SceneObject IconBottom { get; init; }
    public required SceneObject IconMiddle { get; init; }
    /// <summary>Groups the destination's name, image and tips.</summary>
    public required CanvasGroup Destination { get; init; }
    public required RawImage Background { get; init; }
    public required Text SceneName { get; init; }
    public required IReadOnlyDictionary<SceneId, LoadingCard> Cards { get; init; }
    /// <summary>Cards of the pages that share the menu's scene.</summary>
    public required IReadOnlyDictionary<GameArea, LoadingCard> PageCards { get; init; }
    private readonly List<Action> onHidden = [];

    public bool IsShown => Screen.sceneObject.activeInHierarchy && Screen.enabled;

    /// <summary>Shows the scene's card until the loading screen is hidden.</summary>
    public void ShowCard(SceneId scene) { if (Cards.TryGetValue(scene, out LoadingCard? card)) ShowCard(card); }
    /// <summary>Shows the page's own card, if it has one, in place of its scene's.</summary>
    public void ShowCard(GameArea page) { if (PageCards.TryGetValue(page, out LoadingCard? card)) ShowCard(card); }

    private void ShowCard(LoadingCard card)
    {
        Texture texture = Background.texture = card.Image();
        // Crop to cover the screen at any aspect ratio.
        float wide = texture.height / (texture.width * UIManager.instance.GetCurrentAspectRatio());
        Vector2 part = wide < 1 ? new(wide, 1) : new(1, 1 / wide);
        Background.uvRect = new((Vector2.One - part) / 2, part);
        SceneName.text = card.Name;
        Destination.SetActive(true);
    }

    public void Show(bool icon = true, bool inMiddle = false)
    {
        Tween.Kill(Screen);
        if (Screen.alpha < 1) Destination.SetActive(false); // still fading from an earlier load
        (Screen.alpha, Screen.blocksRaycasts) = (1, true);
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
            Destination.SetActive(false);
            Action[] waiting = [.. onHidden];
            onHidden.Clear();
            foreach (Action callback in waiting) callback();
        });
    }

    /// <summary>Each callback runs once when the screen is hidden, even if it was shown again in between.</summary>
    public void ShowFor(float seconds, Action? callback, bool icon)
    {
        if (callback is not null) onHidden.Add(callback);
        Show(icon);
        Tweens.After(seconds, HideOnArrival, Screen, "end");
    }

    /// <summary>A scene may take longer to load than the screen was meant to stay. Until then there is nothing else to see.</summary>
    private void HideOnArrival()
    {
        if (Scenes.isLoading) { Tweens.After(0, HideOnArrival, Screen, "end"); return; }
        Hide();
        // A new scene takes input as soon as it is visible. After a shorter wait, the second half of a double click could still follow.
        Screen.blocksRaycasts = !Destination.sceneObject.activeSelf;
    }
}
