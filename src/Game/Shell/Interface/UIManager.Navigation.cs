/*
 * Builds, shows and hides the navigation strip. UpdateNaviUI fills it with one button per shooting
 * range, reusing those in naviButtonPools and making more through InstantiateSceneNaviButtonAsync
 * when there are too few. ShowNaviUI and HideNaviUI switch the canvas and its parts, and cover or
 * uncover the gun profile beside it. While the tutorial is active, editing and closing are kept
 * from the player.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A gun's profile beside the navigation strip.</summary>
public interface IGunProfilePanel
{
    /// <summary>Covers the profile while its gun is on the way.</summary>
    void ShowLoading(bool loading);
    void UpdateStatsVisual(bool refresh);
}

/// <summary>The strip that leads from range to range, to the simulator and to the workshop.</summary>
public sealed partial class UIManager
{
    private const string NaviButtonAddress = "Scene Navi Button Prefab";
    private const float BlockedAlpha = 0.1f;

    public Canvas naviCanvas = null!;
    public SceneObject naviBG = null!;
    public RectTransform naviPanel = null!, naviButtonHolder = null!;
    public Button naviEditButton = null!, naviCloseButton = null!;
    public SceneObject naviEditBlock = null!;
    public Toggle naviDisplayGunToggle = null!;
    /// <summary>What fades while the guide keeps the player from it.</summary>
    public Graphic[] naviGuidedGraphics = [];
    public IGunProfilePanel? statsRadarChart;
    /// <summary>
    /// Buttons are only added here, and the index of a button in use is the index of its range.
    /// </summary>
    public readonly List<SceneNaviButton> naviButtonPools = [];
    public Tween? naviUIMoveTween;
    public Action? showNaviCallback, hideNaviCallback;
    /// <summary>
    /// The latest build asked for; the next one awaits it, which makes the builds run in a row.
    /// </summary>
    private Task naviUpdate = Task.CompletedTask;

    public void AssignShowNaviCallback(Action call) => showNaviCallback = call;
    public void AssignHideNaviCallback(Action call) => hideNaviCallback = call;
    public void ClearHideNaviCallBack() => hideNaviCallback = null;

    /// <summary>Builds the strip from the list of ranges. A call during another one waits for it, so that no button is made twice.</summary>
    public void UpdateNaviUI() => (naviUpdate = UpdateAfter(naviUpdate)).Forget("Building the navigation strip");

    private async Task UpdateAfter(Task earlier)
    {
        await earlier;
        // All are hidden first, then one is shown per range: with five buttons and three ranges,
        // the last two stay hidden for later use.
        foreach (SceneNaviButton button in naviButtonPools) button.sceneObject.SetActive(false);
        List<ShootingRangeData> ranges = ShootingRangeManager.instance.shootingRanges;
        for (int i = 0; i < ranges.Count; i++)
        {
            SceneNaviButton? button = i < naviButtonPools.Count ? naviButtonPools[i] : await InstantiateSceneNaviButtonAsync();
            // When a button can't be made the build stops, and the ranges before it keep theirs.
            if (button is null) return;
            button.Assign(ranges[i]);
            button.sceneObject.SetActive(true);
        }
    }

    public async Task<SceneNaviButton?> InstantiateSceneNaviButtonAsync()
    {
        SceneObject? made = await GameManager.instance.InstantiateAsset(NaviButtonAddress, naviButtonHolder);
        // Covers both an asset that wasn't made and one without the component; neither enters the
        // pool.
        if (made?.GetComponent<SceneNaviButton>() is not { } button) return null;
        naviButtonPools.Add(button);
        return button;
    }

    /// <summary>
    /// With enableLoading the gun profile stays covered and its figures aren't refreshed. With
    /// sceneNaviButton the edit button is hidden.
    /// </summary>
    public void ShowNaviUI(bool enableLoading, bool sceneNaviButton)
    {
        naviCanvas.enabled = true;
        statsRadarChart?.ShowLoading(enableLoading);
        naviBG.SetActive(true);
        naviPanel.SetActive(true);
        // A movement still running from earlier would go on shifting the strip after it is shown.
        naviUIMoveTween?.Kill();
        bool guided = GameManager.instance.tutorialActive;
        naviEditButton.SetActive(!sceneNaviButton);
        naviEditButton.interactable = !guided;
        naviEditBlock.SetActive(guided);
        naviCloseButton.SetActive(!guided);
        foreach (Graphic graphic in naviGuidedGraphics) graphic.color = Color.white.WithAlpha(guided ? BlockedAlpha : 1);
        if (!enableLoading) statsRadarChart?.UpdateStatsVisual(true);
    }

    public void HideNaviUI()
    {
        naviUIMoveTween?.Kill();
        // Runs while the strip is still visible. It isn't cleared here, so it runs again at the
        // next hiding unless ClearHideNaviCallBack or a new assignment comes first.
        hideNaviCallback?.Invoke();
        naviCanvas.enabled = false;
        naviBG.SetActive(false);
        naviPanel.SetActive(false);
        statsRadarChart?.ShowLoading(true);
    }
}
