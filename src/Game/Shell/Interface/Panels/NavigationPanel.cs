using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The strip that leads from range to range, to the simulator and to the workshop.</summary>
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
    /// <summary>Whether the gun on the rack lies on the menu's bench.</summary>
    public required Toggle InMenu { get; init; }
    /// <summary>What fades while the guide keeps the player from it.</summary>
    public required Graphic[] Guided { get; init; }
    /// <summary>What the gun is good at.</summary>
    public required UI_StatsRadarChart Profile { get; init; }
    private readonly List<SceneNaviButton> places = [];
    private Task update = Task.CompletedTask;

    /// <summary>Builds the strip from the list of ranges. A call during another one waits for it, so that no button is made twice.</summary>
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

    /// <param name="between">In a range, from where the gun can't be edited.</param>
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
