using System.Globalization;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The workshop: gun selection, and the bench where parts, finishes and reticles are changed. Split into one partial file per feature, each with its own UI
/// references.
/// </summary>
public sealed partial class WorkshopManager : Singleton<WorkshopManager>
{
    /// <summary>Content address of the backdrop. It is created on the first visit and persists across scenes.</summary>
    public string sceneryAddress = "";
    public SceneObject? gunBuildingScreenSceneSetup { get; private set; }

    /// <summary>Wires the workshop up once, at the start of the game.</summary>
    public Task Initialize()
    {
        UIManager shell = UIManager.instance;
        Canvas[] canvases =
        [
            gunTutorialCanvas, selectionCanvas, gunTrackCanvas, gunLevelUpAnimation.canvas, buildCanvas, basicBuildGunPartsCanvas,
            unlockInfoPopUpCanvas, camoReticlePlayerCashGoldCanvas,
        ];
        foreach (Canvas canvas in canvases) shell.IndividualCanvasAspectHandling(canvas);
        shell.notchedUI.AddRange([selectionSafeArea, buildSafeArea, basicBuildGunPartsSafeArea]);
        shell.fovSettings.Add(new() { cam = selectionScreenCam, defaultFOV = 30, slimFOV = 30, wideFOV = 32 });
        shell.fovSettings.Add(new() { cam = activeGunCam, defaultFOV = 30, slimFOV = 30, wideFOV = 35 });
        foreach (Camera camera in (Camera[])[selectionScreenCam, activeGunCam]) PostProcessingManager.instance.ToggleCameraPostProcessing(camera);
        LightingManager.instance.gunSelectionLight = gunselectionLight;
        LightingManager.instance.gunBuildingLight = workShopLight;
        Screen.Resized += OnWindowResized;

        BindSelection();
        BindUpgrade();
        BindTrack();
        BindBench();
        BindFinishes();
        BindReticles();
        BindPurchase();
        AreaRouter.instance.Register(GameArea.GunSelection, SetSelectionCanvasState, EndSelection);
        AreaRouter.instance.Register(GameArea.GunBuilding, SetBuildCanvasState, ClearBench);
        GunManager.instance.unseenGunInSelection = () => GetSelectionGunUIPoolCount() > 0 ? GetSelectionGunUnseenGun() : null;
        GunManager.instance.GunLoaded += PostUpgradeGunUpdate;
        PlayerDataManager.instance.BalancesChanged += ShowBalances;
        PlayFabManager.instance.LoggedOut += ForgetPlayer;
        if (Graphics.isActive) sceneObject.AddComponent<ThumbnailPrefetcher>();
        return Task.CompletedTask;
    }

    protected override void Update()
    {
        if (selectionCanvas.enabled) UpdateSelectionDrag();
        else if (quickBuildMode && buildCanvas.enabled) UpdateQuickBuildHover();
    }

    protected override void Ended() => Screen.Resized -= OnWindowResized;

    /// <summary>Shows or hides the backdrop. It is never created when running headless.</summary>
    private void ShowScenery(bool shown)
    {
        if (!gunBuildingScreenSceneSetup.IsAlive())
        {
            if (!shown || !Graphics.isActive) return;
            gunBuildingScreenSceneSetup = Assets.Instantiate(sceneryAddress, transform);
        }
        gunBuildingScreenSceneSetup.SetActive(shown);
    }

    /// <summary>Clears per-player state on logout.</summary>
    private void ForgetPlayer()
    {
        ToggleAutoShowGunTutorial(false);
        currentGunSelection = null;
        activeGunRefData = null;
        foreach (GunSelectionUI card in gunSelectionUIPool.Shown) card.ForgetSeen();
    }

    private static string Format(string text, params ReadOnlySpan<object?> values) => string.Format(CultureInfo.InvariantCulture, text, values);
    private static AudioManager Sounds => AudioManager.instance;
    private static GunManager Guns => GunManager.instance;
}
