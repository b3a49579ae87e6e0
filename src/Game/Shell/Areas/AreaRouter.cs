namespace Tolerance.Game;

/// <summary>A full-screen part of the game. One area is open at a time; popups and the spinner appear above it.</summary>
public enum GameArea { Menu, GunSelection, GunBuilding, GunRacks, Shop, WeeklyEvent, Contest, Duels, Range, Simulator, ProvingGround }

/// <summary>
/// Navigates between areas, with a back stack. It alone sets the destination's scene, lights, music and balance bar, and decides when an area releases its
/// state. Managers register their own areas and never touch others.
/// </summary>
public sealed class AreaRouter : Singleton<AreaRouter>
{
    private const float MusicSeconds = 0.25f, FadeSeconds = 0.15f;

    /// <param name="Scene">The scene to load; areas without one open over the current scene.</param>
    private sealed record AreaSetup(SceneId? Scene, LightRig? Lights, float Music, bool Balances);
    private static readonly Dictionary<GameArea, AreaSetup> Settings = new()
    {
        [GameArea.Menu] = new(SceneId.Menu, LightRig.MainMenu, 1, true),
        [GameArea.GunSelection] = new(SceneId.Menu, LightRig.GunSelection, 1, true),
        [GameArea.GunBuilding] = new(SceneId.Workshop, LightRig.GunBuilding, 0, false),
        [GameArea.GunRacks] = new(SceneId.RackRoom, LightRig.GunRack, 1, true),
        [GameArea.Shop] = new(null, null, 1, true),
        [GameArea.WeeklyEvent] = new(SceneId.Menu, LightRig.ContestDisplay, 1, true),
        [GameArea.Contest] = new(SceneId.Menu, LightRig.ContestDisplay, 1, true),
        [GameArea.Duels] = new(SceneId.Menu, LightRig.ContestDisplay, 1, true),
        [GameArea.Range] = new(null, null, 0, false),
        [GameArea.Simulator] = new(SceneId.Simulator, LightRig.GunSimulator, 0, false),
        [GameArea.ProvingGround] = new(SceneId.ProvingGround, null, 0, false),
    };

    private sealed record AreaHandlers(Action<bool> Show, Action? End);
    private readonly Dictionary<GameArea, AreaHandlers> handlers = [];
    /// <summary>The areas to return to, most recent last. They keep their state, such as the gun on the bench.</summary>
    private readonly List<GameArea> backStack = [];
    /// <summary>Counts sign-outs, so that a transition can detect one and abort.</summary>
    private int signOuts;

    public GameArea Current { get; private set; }
    /// <summary>True during a transition, when neither area is shown.</summary>
    public bool IsTransitioning { get; private set; }
    /// <summary>The music's volume in the current area; 0 in the ranges.</summary>
    public float MusicVolume => Settings[Current].Music;
    /// <summary>Where <see cref="Return"/> leads.</summary>
    public GameArea Previous => backStack.Count > 0 ? backStack[^1] : GameArea.Menu;

    /// <param name="show">Shows or hides everything the area owns: canvases, cameras, its room. Runs after lights, music and balances are set.</param>
    /// <param name="end">Called when the area is left for good, to release the state kept for a return.</param>
    public void Register(GameArea area, Action<bool> show, Action? end = null) => handlers[area] = new(show, end);

    /// <summary>Switches to an area and clears the back stack. False if the transition didn't happen.</summary>
    /// <param name="scene">For areas that have several scenes.</param>
    public Task<bool> Go(GameArea to, SceneId? scene = null) => Transition(to, scene, () =>
    {
        GameArea[] left = [.. backStack, Current];
        backStack.Clear();
        foreach (GameArea area in left.Distinct()) if (area != to) End(area);
    });

    /// <summary>Switches to an area and pushes the current one on the back stack. The current area itself is only shown anew.</summary>
    public Task<bool> Visit(GameArea to) => Transition(to, null, () => { if (to != Current) backStack.Add(Current); });

    /// <summary>Pops the back stack, or goes to the menu if it is empty.</summary>
    public Task<bool> Return() => Transition(Previous, null, () =>
    {
        if (backStack.Count > 0) backStack.RemoveAt(backStack.Count - 1);
        if (!backStack.Contains(Current)) End(Current);
    });

    /// <summary>Unwinds the back stack to the first visit of the current area, ending the areas in between.</summary>
    public void UnwindToCurrent()
    {
        int first = backStack.IndexOf(Current);
        if (first < 0) return;
        GameArea[] over = [.. backStack.Skip(first + 1)];
        backStack.RemoveRange(first, backStack.Count - first);
        foreach (GameArea area in over.Distinct()) if (area != Current && !backStack.Contains(area)) End(area);
    }

    /// <summary>On sign-out: closes and ends all areas and resets to the menu, without showing it.</summary>
    public void Reset()
    {
        signOuts++;
        Show(Current, false);
        foreach (GameArea area in backStack.Append(Current).Distinct()) End(area);
        backStack.Clear();
        Current = GameArea.Menu;
    }

    private async Task<bool> Transition(GameArea to, SceneId? scene, Action leave)
    {
        if (IsTransitioning) return false;
        IsTransitioning = true;
        int before = signOuts;
        try
        {
            Show(Current, false);
            // On the way to a silent area the music ends at once, not only after the loading screen.
            AudioManager.instance.FadeBGMVolume(MathF.Min(MusicVolume, Settings[to].Music), MusicSeconds);
            SceneId? sceneId = scene ?? Settings[to].Scene;
            // A short fade hides the switch and a page's slow first frames; a scene load has its own loading screen.
            if (sceneId is not { } wanted || Scenes.Current == wanted.GetSceneName()) UIManager.instance.SetLoadingScreenWithTimer(FadeSeconds, icon: false);
            else
            {
                Task<bool> arrival = GameManager.instance.LoadScene(wanted);
                UIManager.instance.loading.ShowCard(to);
                bool arrived = await arrival;
                if (before != signOuts)
                {
                    End(to); // its scene may have started it meanwhile
                    return false;
                }
                if (!arrived) { Show(Current, true); return false; }
                Graphics.WarmUpShaders();
            }
            leave();
            Current = to;
            if (sceneId is { } reached) GameManager.instance.currentSceneIndex = reached == SceneId.RackRoom ? SceneId.Between : reached;
            Show(to, true);
            return true;
        }
        finally { IsTransitioning = false; }
    }

    /// <summary>Fades the music to the current area's volume.</summary>
    public void FadeMusic() => AudioManager.instance.FadeBGMVolume(MusicVolume, MusicSeconds);

    private void Show(GameArea area, bool shown)
    {
        if (shown)
        {
            AreaSetup setup = Settings[area];
            LightingManager.instance.LightOnly(setup.Lights);
            FadeMusic();
            UIManager.instance.TogglePlayerCashGoldCanvas(setup.Balances);
        }
        handlers.GetValueOrDefault(area)?.Show(shown);
    }

    private void End(GameArea area) => handlers.GetValueOrDefault(area)?.End?.Invoke();
}
