using System.Collections;
using System.Diagnostics;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Starts the game, creates its managers and loads scenes.</summary>
public sealed partial class GameManager : Singleton<GameManager>
{
    private const int HighQuality = 3, MediumQuality = 2, SmallGraphicsMemory = 1024;
    /// <summary>The label of the pages' backdrops. Their lighting is baked while the menu is up, so that each page opens at once.</summary>
    public const string PageBackdrops = "Page Backdrops";

    public int androidBuildNo = 100, iosBuildNo = 100;
    public string version = "1.0.0";
    public string googlePlayStoreURL = "https://tolerance.example/store";
    /// <summary>GPU memory in megabytes.</summary>
    public int graphicsMemory = 2048;
    public bool tutorialActive;
    /// <summary>Unlocks every part, finish and reticle in the workshop.</summary>
    public bool debugMode;
    public Toggle debugModeToggle = null!;
    /// <summary>The assets that are loaded at the end of the start.</summary>
    public string label = PageBackdrops;
    /// <summary>The current scene; set by the code that navigates there.</summary>
    public SceneId currentSceneIndex;
    /// <summary>True once everything that a login needs has started.</summary>
    public bool hasStarted { get; private set; }

    private readonly Dictionary<ManagerEntry, Task> creations = [];
    private readonly List<string> damaged = [];
    private readonly List<SceneObject> loadedAssets = [];

    protected override void Created() => World.FocusChanged += OnApplicationFocus;
    protected override void Ended() => World.FocusChanged -= OnApplicationFocus;
    protected override void Start()
    {
        debugModeToggle.onValueChanged.AddListener(_ => ToggleDebugMode());
        StartGame().Forget("Starting the game");
    }

    public void ToggleDebugMode() => debugMode = debugModeToggle.isOn;

    private async Task StartGame()
    {
        Log.Info("Game Manager starts");
        DetermineQuality();
        await UIManager.instance.Initialize();
        UIManager.instance.ToggleLoginScreen(true, true);
        SubscribeToOnlineEvents();
        try
        {
            StartupSequence list = BuildStartupSequence();
            Task everything = await list.Run();
            UIManager.instance.AspectRatioHandling();
            await Task.WhenAll(creations.Values);
            if (damaged.Count == 0) await everything;
            hasStarted = true;
            string[] broken = [.. damaged, .. list.Failed];
            if (damaged.Count > 0 || list.Failed.Exists(IsRequired)) UIManager.instance.ShowCannotStart(broken);
            else if (broken.Length > 0) UIManager.instance.ShowPartlyDamaged(broken);
            if (Graphics.isActive) await LoadAllAssetsWithLabel(label);
        }
        catch (Exception e) { Log.Error($"General error during initialization: {e.Message} at {e.StackTrace}"); }
    }

    private static bool IsRequired(string step) => step == nameof(InitialScene) || Managers.All.Any(manager => manager.Required && manager.Address == step);

    public StartupSequence BuildStartupSequence()
    {
        var list = new StartupSequence();
        list.Add(nameof(InitialScene), InitialScene);
        foreach (ManagerEntry manager in Managers.Started)
            list.Add(manager.Address, async () => { await Created(manager); await manager.Start(); }, awaited: !manager.StartInBackground);
        return list;
    }

    /// <summary>Instantiates every manager from its template and updates the progress bar.</summary>
    public async Task InitialScene()
    {
        ManagerEntry[] toMake = [.. Managers.All.Where(static manager => !manager.InFirstScene)];
        int completed = 0;
        foreach (ManagerEntry manager in toMake)
        {
            Task creation = creations[manager] = Create(manager.Address);
            if (!manager.CreateInBackground) await creation;
        }

        async Task Create(string address)
        {
            if (await InstantiateAsset(address) is null && Assets.Has(address)) damaged.Add(address);
            UIManager.instance.UpdateProgressBar(++completed / (float)toMake.Length, "Loading");
        }
    }
    private Task Created(ManagerEntry manager) => creations.GetValueOrDefault(manager, Task.CompletedTask);

    /// <summary>Applies the saved quality level, or picks one by GPU memory.</summary>
    public void DetermineQuality()
    {
        if (Graphics.memory > 0) graphicsMemory = Graphics.memory;
        Log.Info($"RAM: {graphicsMemory}");
        Log.Info($"Shader level: {Graphics.shaderLevel}");
        StartRoutine(LogFps());
        int quality = Preferences.GetInt(OnlineKeys.Quality);
        if (!Enum.IsDefined((Quality)quality))
            Preferences.SetInt(OnlineKeys.Quality, quality = graphicsMemory <= SmallGraphicsMemory ? MediumQuality : HighQuality);
        Graphics.quality = (Quality)quality;
        Log.Info($"Quality: {quality}");

        static IEnumerator LogFps()
        {
            long begun = Stopwatch.GetTimestamp();
            yield return null;
            Log.Info($"FPS: {1 / Stopwatch.GetElapsedTime(begun).TotalSeconds:0}");
        }
    }

    /// <summary>Loads the assets with this label in the background and keeps them.</summary>
    public static async Task LoadAllAssetsWithLabel(string label)
    {
        try
        {
            foreach (string address in Assets.Labelled(label))
            {
                await Assets.PreloadAsync(address);
                Log.Info($"Loaded asset: {address}");
            }
        }
        catch (Exception e) { Log.Error($"Failed to load assets with label: {label}: {e.Message}"); }
    }

    /// <summary>
    /// Loads a scene behind the loading screen. The callback runs immediately, before the scene is loaded; the task completes once the scene has started.
    /// </summary>
    public Task<bool> LoadScene(SceneId scene, Action? callback = null)
    {
        string name = scene.GetSceneName();
        if (name == SceneIds.Invalid) { Log.Error("sceneAddress invalid"); return Task.FromResult(false); }
        UIManager.instance.ToggleLoadingScreen(true);
        UIManager.instance.loading.ShowCard(scene);
        MainMenuManager.instance.ShowCamera(false);
        Task<bool> arrival = Load(name);
        callback?.Invoke();
        UIManager.instance.SetLoadingScreenWithTimer(0.5f, () => MainMenuManager.instance.ShowCamera(AreaRouter.instance.Current == GameArea.Menu));
        return arrival;
    }

    /// <returns>False if the load was cancelled or failed; a failure is shown to the player.</returns>
    private static async Task<bool> Load(string name)
    {
        try { await Scenes.Load(name); }
        catch (OperationCanceledException) { return false; } // superseded by another load
        catch (Exception fault)
        {
            Log.Error($"Loading the scene {name} failed: {fault.Message}");
            UIManager.instance.ShowTryAgain();
            return false;
        }
        Log.Info($"Scene '{name}' loaded successfully on {Environment.OSVersion.Platform}.");
        await Wait.NextFrame();
        return true;
    }

    /// <summary>Instantiates a template. The callback serves callers that don't await; it isn't called on failure.</summary>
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

    // The game doesn't call these: it uses LoadScene, and its instantiated assets live for the whole run.
    public void TestGotoShootingRangeScene() => Scenes.Load(SceneId.Practice.GetSceneName()).Forget("Opening the practice range");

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
