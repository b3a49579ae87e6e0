namespace Tolerance.Game;

/// <summary>What fills the picture. One area is open at a time; popups and the waiting ring stand over it.</summary>
public enum Area { Menu, GunSelection, GunBuilding, GunRacks, Shop, WeeklyEvent, Contest, Duels, Range, Simulator, ProvingGround }

/// <summary>
/// Leads the player from area to area, and is the only one who decides what a road sets: the scene, lamps, music and balances of where it
/// leads, and what the area left behind keeps. Managers furnish their areas and never reach into others.
/// </summary>
public sealed class Roads : Singleton<Roads>
{
    private const float MusicSeconds = 0.25f, DarkSeconds = 0.15f;

    /// <param name="Scene">The scene it needs; areas without one open over the present scene.</param>
    private sealed record Setting(Place? Scene, LampSet? LampSet, float Music, bool Balances);
    private static readonly Dictionary<Area, Setting> Settings = new()
    {
        [Area.Menu] = new(Place.Menu, LampSet.MainMenu, 1, true),
        [Area.GunSelection] = new(Place.Menu, LampSet.GunSelection, 1, true),
        [Area.GunBuilding] = new(Place.Workshop, LampSet.GunBuilding, 0, false),
        [Area.GunRacks] = new(Place.RackRoom, LampSet.GunRack, 1, true),
        [Area.Shop] = new(null, null, 1, true),
        [Area.WeeklyEvent] = new(Place.Menu, LampSet.ContestDisplay, 1, true),
        [Area.Contest] = new(Place.Menu, LampSet.ContestDisplay, 1, true),
        [Area.Duels] = new(Place.Menu, LampSet.ContestDisplay, 1, true),
        [Area.Range] = new(null, null, 0, false),
        [Area.Simulator] = new(Place.Simulator, LampSet.GunSimulator, 0, false),
        [Area.ProvingGround] = new(Place.ProvingGround, null, 0, false),
    };

    private sealed record Furniture(Action<bool> Show, Action? End);
    private readonly Dictionary<Area, Furniture> furniture = [];
    /// <summary>The areas to which the player will return, the nearest last. They keep what they hold, such as a gun on the bench.</summary>
    private readonly List<Area> wayBack = [];
    /// <summary>How many players have signed out: who did so on the way arrives nowhere.</summary>
    private int signOuts;

    public Area Current { get; private set; }
    /// <summary>On the way: the doors of both areas are shut.</summary>
    public bool IsTravelling { get; private set; }
    /// <summary>Where <see cref="Return"/> leads.</summary>
    public Area Before => wayBack.Count > 0 ? wayBack[^1] : Area.Menu;

    /// <param name="show">Shows or hides all that the area owns: canvases, cameras, its room. It runs after lamps, music and balances are set.</param>
    /// <param name="end">The player has left for good: what was kept for a return can go.</param>
    public void Furnish(Area area, Action<bool> show, Action? end = null) => furniture[area] = new(show, end);

    /// <summary>Leaves the present area for good. False if the player is still there.</summary>
    /// <param name="scene">For areas that have several scenes.</param>
    public Task<bool> Go(Area to, Place? scene = null) => Travel(to, scene, () =>
    {
        Area[] left = [.. wayBack, Current];
        wayBack.Clear();
        foreach (Area area in left.Distinct()) if (area != to) End(area);
    });

    /// <summary>Goes somewhere from where the player will come back.</summary>
    public Task<bool> Visit(Area to, Place? scene = null) => Travel(to, scene, () => wayBack.Add(Current));

    /// <summary>Goes back to where the present visit began, or to the menu.</summary>
    public Task<bool> Return() => Travel(Before, null, () =>
    {
        if (wayBack.Count > 0) wayBack.RemoveAt(wayBack.Count - 1);
        if (!wayBack.Contains(Current)) End(Current);
    });

    /// <summary>The player goes on from here: what lay between his first visit to this area and now is over.</summary>
    public void StayHere()
    {
        int first = wayBack.IndexOf(Current);
        if (first < 0) return;
        Area[] over = [.. wayBack.Skip(first + 1)];
        wayBack.RemoveRange(first, wayBack.Count - first);
        foreach (Area area in over.Distinct()) if (area != Current && !wayBack.Contains(area)) End(area);
    }

    /// <summary>The player has signed out: nothing of his stays open, and the menu waits for the next one.</summary>
    public void Forget()
    {
        signOuts++;
        Show(Current, false);
        foreach (Area area in wayBack.Append(Current).Distinct()) End(area);
        wayBack.Clear();
        Current = Area.Menu;
    }

    private async Task<bool> Travel(Area to, Place? scene, Action leave)
    {
        if (IsTravelling) return false;
        IsTravelling = true;
        int before = signOuts;
        try
        {
            Show(Current, false);
            Place? place = scene ?? Settings[to].Scene;
            // A short dark moment hides the change, and how long the first pictures of a page take; a new scene brings its own.
            if (place is not { } wanted || Scenes.Current == wanted.SceneName()) UIManager.instance.SetLoadingScreenWithTimer(DarkSeconds, icon: false);
            else
            {
                bool arrived = await GameManager.instance.LoadScene(wanted);
                if (before != signOuts) return false;
                if (!arrived) { Show(Current, true); return false; }
                Graphics.WarmUpShaders();
            }
            leave();
            Current = to;
            if (place is { } reached) GameManager.instance.currentSceneIndex = reached == Place.RackRoom ? Place.Between : reached;
            Show(to, true);
            return true;
        }
        finally { IsTravelling = false; }
    }

    private void Show(Area area, bool shown)
    {
        if (shown)
        {
            Setting setting = Settings[area];
            LightingManager.instance.LightOnly(setting.LampSet);
            AudioManager.instance.FadeBGMVolume(setting.Music, MusicSeconds);
            UIManager.instance.TogglePlayerCashGoldCanvas(setting.Balances);
        }
        furniture.GetValueOrDefault(area)?.Show(shown);
    }

    private void End(Area area) => furniture.GetValueOrDefault(area)?.End?.Invoke();
}
