using Tolerance.Engine;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Starts the game, knows its places and leads from one to the next.</summary>
public sealed partial class GameManager : Singleton<GameManager>
{
    /// <summary>The managers of the game, each at an address that is its name. Those that need long come while the others start.</summary>
    private static readonly (string Address, bool Awaited)[] Managers =
    [
        ("AchievementManager", true), ("MainMenuManager", true), ("SettingsManager", true), (GunManager.Address, false), ("GunRackManager", false),
        ("GunSimulatorManager", true), ("PlayerDataManager", true), ("ShootingRangeManager", false), ("ShopManager", true), ("WeeklyEventManager", true),
        ("PVPEventManager", true), ("WorkshopManager", false), ("DailyRewardManager", true), ("DailyMissionsManager", true), ("NewsManager", false), ("ContestManager", true),
    ];
    /// <summary>The steps without which nobody gets to the menu. A page that fails leaves the others open.</summary>
    private static readonly string[] Needed = ["InitialScene", "MainMenuManager", "SettingsManager", GunManager.Address, "PlayFabManager"];
    private const int HighQuality = 3, MediumQuality = 2, SmallGraphicsMemory = 1024;

    public int androidBuildNo = 100, iosBuildNo = 100;
    public string version = "1.0.0";
    public string googlePlayStoreURL = "";
    /// <summary>Megabytes of memory of the graphics card.</summary>
    public int graphicsMemory = 2048;
    public bool tutorialActive, debugMode;
    /// <summary>Where the player is; written by whoever leads him there. −1 in the rack room and on the way to a duel.</summary>
    public int currentSceneIndex;

    private readonly Dictionary<string, Task> creations = [];
    private readonly List<string> damaged = [];
    private readonly List<SceneObject> loadedAssets = [];

    protected override void Created() => World.FocusChanged += OnApplicationFocus;
    protected override void Ended() => World.FocusChanged -= OnApplicationFocus;
    protected override void Start() => StartGame().Forget("Starting the game");

    private async Task StartGame()
    {
        Log.Info("Game Manager starts");
        DetermineQuality();
        await UIManager.instance.Initialize();
        UIManager.instance.ToggleLoginScreen(true, true);
        JoinOnline();
        StartList list = BuildStartList();
        Task everything = await list.Run();
        UIManager.instance.AspectRatioHandling();
        await Task.WhenAll(creations.Values);
        if (damaged.Count == 0) await everything;
        string[] broken = [.. damaged, .. list.Failed];
        if (damaged.Count > 0 || list.Failed.Exists(Needed.Contains)) UIManager.instance.ShowCannotStart(broken);
        else if (broken.Length > 0) UIManager.instance.ShowPartlyDamaged(broken);
    }

    public StartList BuildStartList()
    {
        var list = new StartList();
        list.Add("InitialScene", InitialScene);
        list.Add("MainMenuManager", () => MainMenuManager.instance.Initialize());
        list.Add(GunManager.Address, StartGuns, awaited: false);
        list.Add("WorkshopManager", async () => { await Created("WorkshopManager"); await WorkshopManager.instance.Initialize(); });
        list.Add("ShootingRangeManager", async () => { await Created("ShootingRangeManager"); await ShootingRangeManager.instance.Initialize(); });
        list.Add("GunRackManager", async () => { await Created("GunRackManager"); await GunRackManager.instance.Initialize(); });
        list.Add("GunSimulatorManager", () => GunSimulatorManager.instance.Initialize());
        list.Add("SettingsManager", () => SettingsManager.instance.Initialize());
        list.Add("PlayFabManager", () => PlayFabManager.instance.Initialize());
        list.Add("ShopManager", () => ShopManager.instance.Initialize());
        list.Add("ScreenshotController", () => ScreenshotController.instance.Initialize(), awaited: false);
        list.Add("FirebaseManager", () => FirebaseManager.instance.Initialize(), awaited: false);
        return list;
    }

    private async Task StartGuns()
    {
        await Created(GunManager.Address);
        GunManager.instance.BuildDamaged += UIManager.instance.ToggleSimplePopupUI;
        GunManager.instance.NewGunAlert += MainMenuManager.instance.ToggleMainMenuNewGunUnlockAlert;
        await GunManager.instance.Initialize();
    }

    /// <summary>Makes every manager from its template and moves the progress by sixteenths.</summary>
    public async Task InitialScene()
    {
        int completed = 0;
        foreach ((string address, bool awaited) in Managers)
        {
            Task creation = creations[address] = Create(address);
            if (awaited) await creation;
        }

        async Task Create(string address)
        {
            if (await InstantiateAsset(address) is null && Assets.Has(address)) damaged.Add(address);
            UIManager.instance.ShowLoginProgress(++completed / (float)Managers.Length, "Loading");
        }
    }
    private Task Created(string address) => creations.GetValueOrDefault(address, Task.CompletedTask);

    /// <summary>The stored level of detail, or one that suits the machine.</summary>
    public void DetermineQuality()
    {
        if (Graphics.memory > 0) graphicsMemory = Graphics.memory;
        Log.Info($"RAM: {graphicsMemory}");
        int quality = Preferences.GetInt("qualitySettings");
        if (quality <= 0) Preferences.SetInt("qualitySettings", quality = graphicsMemory <= SmallGraphicsMemory ? MediumQuality : HighQuality);
        Graphics.quality = (Quality)Math.Clamp(quality, (int)Quality.Low, (int)Quality.High);
        Log.Info($"Quality: {quality}");
    }

    public string GetSceneName(int index) => SceneTable.Name(index);

    /// <summary>Goes to another place behind the loading screen. The callback runs at once, before the place is there.</summary>
    public void LoadScene(int index, Action? callback = null)
    {
        string name = SceneTable.Name(index);
        if (name == SceneTable.Invalid) { Log.Error("sceneAddress invalid"); return; }
        UIManager.instance.ToggleLoadingScreen(true);
        MainMenuManager.instance.ShowCamera(false);
        Load(name).Forget($"Loading the scene {name}");
        callback?.Invoke();
        UIManager.instance.SetLoadingScreenWithTimer(0.5f, () => { if (index == SceneTable.MainMenu) MainMenuManager.instance.ShowCamera(true); });
    }

    private static async Task Load(string name)
    {
        try { await Scenes.Load(name); }
        catch (Exception fault) when (fault is not OperationCanceledException)
        {
            // The player is still where he was, and must see it.
            MainMenuManager.instance.ShowCamera(true);
            UIManager.instance.ShowTryAgain();
            throw;
        }
    }

    /// <summary>Makes an object from a template. The callback is for those who don't wait; it is not called if that fails.</summary>
    public async Task<SceneObject?> InstantiateAsset(string address, Transform? parent = null, Action<SceneObject>? callback = null)
    {
        try
        {
            SceneObject made = await Assets.InstantiateAsync(address, parent);
            loadedAssets.Add(made);
            Log.Info($"Asset '{address}' instantiated successfully!");
            callback?.Invoke(made);
            return made;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to instantiate asset '{address}': {e.Message}");
            return null;
        }
    }
    public void UnloadAsset(SceneObject asset)
    {
        if (!loadedAssets.Remove(asset)) { Log.Warning($"Asset '{asset.name}' not found or already unloaded."); return; }
        SceneObject.Destroy(asset);
        Log.Info($"Asset '{asset.name}' instance released.");
    }
    public void UnloadAllAssets()
    {
        foreach (SceneObject asset in loadedAssets) SceneObject.Destroy(asset);
        loadedAssets.Clear();
        Log.Info("All loaded assets released.");
    }
}
