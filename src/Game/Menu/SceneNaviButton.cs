/*
 * Describes a destination and shows it as a button in the navigation strip. Assign fills an entry
 * from a ShootingRangeData and works out whether it is the current scene and whether the tutorial
 * blocks it. A click then uses the stored scene id to choose which manager opens the destination,
 * so Assign has to run before the button is of use.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A destination in the navigation strip.</summary>
public sealed class ShootingRangeData
{
    /// <summary>
    /// Assign singles out TRIALS as the one mode that stays open during the tutorial.
    /// </summary>
    public enum MODE { FREE, TRAIL, EVENT_1, EVENT_2, EVENT_3, PVP_1, PVP_2, EVENT_4, EVENT_5, TRIALS }

    public SceneId id;
    public string displayName = "";
    public Sprite? iconSprite;
    public MODE mode;
}

/// <summary>One entry of the navigation strip.</summary>
public sealed class SceneNaviButton : Component
{
    public Image sceneIcon = null!;
    public Text sceneNameText = null!;
    public Button button = null!;
    /// <summary>Marks the current scene.</summary>
    public SceneObject currentObj = null!;
    /// <summary>Locks the button during the tutorial.</summary>
    public SceneObject ftueBlock = null!;
    /// <summary>
    /// Set by Assign and read at the click, so a reused entry leads to the destination it was last
    /// given.
    /// </summary>
    public SceneId sceneIndex;

    /// <summary>
    /// Added here and not in Assign, so that assigning an entry again doesn't stack a second
    /// listener and open the scene twice.
    /// </summary>
    protected override void Awake() => button.onClick.AddListener(OnButtonClick);

    public void Assign(ShootingRangeData range)
    {
        Log.Info("[SceneNavi] ===== Assign Shooting Range =====");
        Log.Info($"[SceneNavi] Assigning Scene\nID: {range.id}\nName: {range.displayName}\nMode: {range.mode}");
        sceneIcon.sprite = range.iconSprite;
        sceneNameText.text = range.displayName;
        sceneIndex = range.id;
        // Compared only at this moment: after a scene change the marker stays as it was until
        // Assign runs again.
        currentObj.SetActive(GameManager.instance.currentSceneIndex == sceneIndex);
        // In the tutorial a FREE range gives true, so the block is shown and the button disabled;
        // TRIALS gives false. Outside it, nothing is blocked.
        bool blocked = GameManager.instance.tutorialActive && range.mode != ShootingRangeData.MODE.TRIALS;
        ftueBlock.SetActive(blocked);
        button.interactable = !blocked;
        Log.Info($"[SceneNavi] Current Scene Index: {(int)GameManager.instance.currentSceneIndex}");
        Log.Info($"[SceneNavi] Assigned Scene Index: {(int)sceneIndex}");
        // Reads back the state set above, so the log reports what the marker really shows.
        Log.Info(currentObj.activeSelf
            ? "[SceneNavi] Current scene matches. currentObj ENABLED." : "[SceneNavi] Current scene does not match. currentObj DISABLED.");
        Log.Info($"[SceneNavi] Tutorial Active: {GameManager.instance.tutorialActive}");
        Log.Info(blocked ? "[SceneNavi] Tutorial active and scene is NOT TRIALS. ftueBlock ENABLED."
            : GameManager.instance.tutorialActive ? "[SceneNavi] Tutorial active and scene is TRIALS. ftueBlock DISABLED."
            : "[SceneNavi] Tutorial inactive. ftueBlock DISABLED.");
    }

    public void OnButtonClick()
    {
        // Leaves before the sound and before the strip is hidden, so clicking the current scene
        // has no effect at all.
        if (GameManager.instance.currentSceneIndex == sceneIndex) return;
        AudioManager.instance.PlayRangeButton();
        // Take the selected gun before the racks are hidden.
        if (AreaRouter.instance.Current == GameArea.GunRacks) GunRackManager.instance.UseHighlightedGun();
        // Hidden before any destination opens, since each branch below leaves the strip behind.
        UIManager.instance.HideNaviUI();
        // Three ids have entry points of their own. Any other id is taken to be a shooting range
        // and is passed on as it is, so a new destination that isn't a range needs a branch here.
        if (sceneIndex == SceneId.Simulator) GunSimulatorManager.instance.OpenGunSimulator();
        else if (sceneIndex == SceneId.Workshop) GunRackManager.instance.OnGoWorkshop();
        else if (sceneIndex == SceneId.ProvingGround) AreaRouter.instance.Go(GameArea.ProvingGround).Forget("Opening the proving ground");
        else ShootingRangeManager.instance.OpenShootingRangeAsync(sceneIndex).Forget("Opening the range");
    }
}
