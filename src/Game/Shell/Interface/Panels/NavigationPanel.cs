using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The strip for switching between ranges, the simulator and the workshop.</summary>
public sealed class NavigationPanel
{
    private const string CardAddress = "Scene Navi Button Prefab";
    private const float TutorialAlpha = 0.1f;

    public required Canvas Canvas { get; init; }
    public required SceneObject Root { get; init; }
    public required RectTransform Strip { get; init; }
    public required RectTransform Cards { get; init; }
    public required Button Edit { get; init; }
    public required SceneObject EditBlock { get; init; }
    public required Button Close { get; init; }
    /// <summary>Whether the selected gun is displayed in the main menu.</summary>
    public required Toggle InMenu { get; init; }
    /// <summary>The switch with its label.</summary>
    public required CanvasGroup InMenuRow { get; init; }
    public required CanvasGroup EditLabel { get; init; }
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
            SceneNaviButton? button = i < buttons.Count ? buttons[i] : await InstantiateSceneNaviButtonAsync();
            if (button is null) return;
            button.Assign(ranges[i]);
            button.sceneObject.SetActive(true);
        }
    }

    private async Task<SceneNaviButton?> InstantiateSceneNaviButtonAsync()
    {
        SceneObject? made = await GameManager.instance.InstantiateAsset(CardAddress, Cards);
        if (made?.GetComponent<SceneNaviButton>() is not { } button) return null;
        buttons.Add(button);
        return button;
    }

    /// <param name="enableLoading">The profile of a newly selected gun follows; otherwise the last one is drawn again.</param>
    /// <param name="sceneNaviButton">True in a range or the simulator, where no gun is selected that could be edited or put in the menu.</param>
    public void Show(bool enableLoading, bool sceneNaviButton)
    {
        Canvas.enabled = true;
        Root.SetActive(true);
        Strip.SetActive(true);
        if (enableLoading) Profile.EnableLoadingPanel(); else Profile.DisableLoadingPanel();
        bool inTutorial = GameManager.instance.tutorialActive;
        Edit.SetActive(!sceneNaviButton);
        InMenuRow.SetActive(!sceneNaviButton);
        Edit.interactable = InMenu.interactable = !inTutorial;
        EditBlock.SetActive(inTutorial);
        Close.SetActive(!inTutorial);
        InMenuRow.alpha = EditLabel.alpha = inTutorial ? TutorialAlpha : 1;
        if (enableLoading) return;
        if (Profile.CheckGunProfileStatus()) Profile.DisableGunProfile(); else Profile.UpdateStatsVisual(true);
    }

    public void Hide()
    {
        Canvas.enabled = false;
        Root.SetActive(false);
        Strip.SetActive(false);
        Profile.EnableLoadingPanel();
    }
}
