using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The strip for switching between ranges, the simulator and the workshop.</summary>
public sealed class NavigationPanel
{
    private const string CardAddress = "Scene Navi Button Prefab";
    private const float BlockedAlpha = 0.5f;

    public required Canvas Canvas { get; init; }
    public required SceneObject Ground { get; init; }
    public required RectTransform Strip { get; init; }
    public required RectTransform Cards { get; init; }
    public required Button Edit { get; init; }
    public required SceneObject EditBlock { get; init; }
    public required Button Close { get; init; }
    /// <summary>Whether the selected gun is displayed in the main menu.</summary>
    public required Toggle InMenu { get; init; }
    /// <summary>Graphics that are dimmed during the tutorial.</summary>
    public required Graphic[] Guided { get; init; }
    /// <summary>The gun's stats and radar chart.</summary>
    public required UI_StatsRadarChart Profile { get; init; }
    private readonly List<SceneNaviButton> places = [];
    private Task update = Task.CompletedTask;

    /// <summary>Builds the strip from the list of ranges. Overlapping calls are queued, so that no button is created twice.</summary>
    public void Fill() => (update = FillAfter(update)).Forget("Building the navigation strip");

    private async Task FillAfter(Task earlier)
    {
        await earlier;
        foreach (SceneNaviButton place in places) place.sceneObject.SetActive(false);
        List<ShootingRangeData> ranges = ShootingRangeManager.instance.shootingRanges;
        for (int i = 0; i < ranges.Count; i++)
        {
            SceneNaviButton? place = i < places.Count ? places[i] : await Make();
            if (place is null) return;
            place.Assign(ranges[i]);
            place.sceneObject.SetActive(true);
        }
    }

    public async Task<SceneNaviButton?> Make()
    {
        SceneObject? made = await GameManager.instance.InstantiateAsset(CardAddress, Cards);
        if (made?.GetComponent<SceneNaviButton>() is not { } place) return null;
        places.Add(place);
        return place;
    }

    /// <param name="between">True in a range, where the gun can't be edited.</param>
    public void Show(bool between)
    {
        Canvas.enabled = true;
        Ground.SetActive(true);
        Strip.SetActive(true);
        bool guided = GameManager.instance.tutorialActive;
        Edit.SetActive(!between);
        Edit.interactable = !guided;
        EditBlock.SetActive(guided);
        Close.SetActive(!guided);
        foreach (Graphic graphic in Guided) graphic.color = Color.white.WithAlpha(guided ? BlockedAlpha : 1);
    }

    public void Hide()
    {
        Canvas.enabled = false;
        Ground.SetActive(false);
        Strip.SetActive(false);
    }
}
