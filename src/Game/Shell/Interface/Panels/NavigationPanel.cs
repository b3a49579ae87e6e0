using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The strip for switching between ranges, the simulator and the workshop.</summary>
public sealed class NavigationPanel
{
    private const string CardAddress = "Scene Navi Button Prefab";
    private const float BlockedAlpha = 0.5f;

    public required Canvas Canvas { get; init; }
    public required SceneObject Root { get; init; }
    public required RectTransform Strip { get; init; }
    public required RectTransform Cards { get; init; }
    public required Button Edit { get; init; }
    public required SceneObject EditBlock { get; init; }
    public required Button Close { get; init; }
    /// <summary>Whether the selected gun is displayed in the main menu.</summary>
    public required Toggle InMenu { get; init; }
    /// <summary>Graphics that are dimmed during the tutorial.</summary>
    public required Graphic[] TutorialDimmed { get; init; }
    /// <summary>The gun's stats and radar chart.</summary>
    public required UI_StatsRadarChart Profile { get; init; }
    private readonly List<SceneNaviButton> buttons = [];
    private Task update = Task.CompletedTask;

    /// <summary>Builds the strip from the list of ranges. Overlapping calls are queued, so that no button is created twice.</summary>
    public void Fill() => (update = FillAfter(update)).Forget("Building the navigation strip");

    private async Task FillAfter(Task earlier)
    {
        await earlier;
        foreach (SceneNaviButton button in buttons) button.sceneObject.SetActive(false);
        List<ShootingRangeData> ranges = ShootingRangeManager.instance.shootingRanges;
        for (int i = 0; i < ranges.Count; i++)
        {
            SceneNaviButton? button = i < buttons.Count ? buttons[i] : await Make();
            if (button is null) return;
            button.Assign(ranges[i]);
            button.sceneObject.SetActive(true);
        }
    }

    public async Task<SceneNaviButton?> Make()
    {
        SceneObject? made = await GameManager.instance.InstantiateAsset(CardAddress, Cards);
        if (made?.GetComponent<SceneNaviButton>() is not { } button) return null;
        buttons.Add(button);
        return button;
    }

    /// <param name="between">True in a range, where the gun can't be edited.</param>
    public void Show(bool between)
    {
        Canvas.enabled = true;
        Root.SetActive(true);
        Strip.SetActive(true);
        bool inTutorial = GameManager.instance.tutorialActive;
        Edit.SetActive(!between);
        Edit.interactable = !inTutorial;
        EditBlock.SetActive(inTutorial);
        Close.SetActive(!inTutorial);
        foreach (Graphic graphic in TutorialDimmed) graphic.color = Color.white.WithAlpha(inTutorial ? BlockedAlpha : 1);
    }

    public void Hide()
    {
        Canvas.enabled = false;
        Root.SetActive(false);
        Strip.SetActive(false);
    }
}
