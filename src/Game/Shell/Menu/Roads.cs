namespace Tolerance.Game;

/// <summary>A full-screen part of the game. One area is open at a time; popups and the spinner appear above it.</summary>
public enum Area { Menu, GunSelection, GunBuilding, GunRacks, Shop, WeeklyEvent, Contest, Duels, Range, Simulator, ProvingGround }

/// <summary>
/// Navigates between areas, with a back stack. It alone sets the destination's scene, lights, music and balance bar, and decides when an area releases its
/// state. Managers register their own areas and never touch others.
/// </summary>
public sealed class Roads : Singleton<Roads>
{
    private const float MusicSeconds = 0.25f, DarkSeconds = 0.15f;

    /// <param name="Scene">The scene to load; areas without one open over the current scene.</param>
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
    /// <summary>The areas to return to, most recent last. They keep their state, such as the gun on the bench.</summary>
    private readonly List<Area> wayBack = [];
    /// <summary>Counts sign-outs, so that a transition can detect one and abort.</summary>
    private int signOuts;

    public Area Current { get; private set; }
    /// <summary>True during a transition, when neither area is shown.</summary>
    public bool IsTravelling { get; private set; }
    /// <summary>Where <see cref="Return"/> leads.</summary>
    public Area Before => wayBack.Count > 0 ? wayBack[^1] : Area.Menu;

    /// <param name="show">Shows or hides everything the area owns: canvases, cameras, its room. Runs after lights, music and balances are set.</param>
    /// <param name="end">Called when the area is left for good, to release the state kept for a return.</param>
    public void Furnish(Area area, Action<bool> show, Action? end = null) => furniture[area] = new(show, end);

    /// <summary>Switches to an area and clears the back stack. False if the transition didn't happen.</summary>
    /// <param name="scene">For areas that have several scenes.</param>
    public Task<bool> Go(Area to, Place? scene = null) => Travel(to, scene, () =>
    {
        Area[] left = [.. wayBack, Current];
        wayBack.Clear();
        foreach (Area area in left.Distinct()) if (area != to) End(area);
    });

    /// <summary>Switches to an area and pushes the current one on the back stack.</summary>
    public Task<bool> Visit(Area to, Place? scene = null) => Travel(to, scene, () => wayBack.Add(Current));

    /// <summary>Pops the back stack, or goes to the menu if it is empty.</summary>
    public Task<bool> Return() => Travel(Before, null, () =>
    {
        if (wayBack.Count > 0) wayBack.RemoveAt(wayBack.Count - 1);
        if (!wayBack.Contains(Current)) End(Current);
    });

    /// <summary>Unwinds the back stack to the first visit of the current area, ending the areas in between.</summary>
    public void StayHere()
    {
        int first = wayBack.IndexOf(Current);
        if (first < 0) return;
        Area[] over = [.. wayBack.Skip(first + 1)];
        wayBack.RemoveRange(first, wayBack.Count - first);
        foreach (Area area in over.Distinct()) if (area != Current && !wayBack.Contains(area)) End(area);
    }

    /// <summary>On sign-out: closes and ends all areas and resets to the menu, without showing it.</summary>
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
            // A short fade hides the switch and a page's slow first frames; a scene load has its own loading screen.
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
