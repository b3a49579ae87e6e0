using System.Numerics;

namespace Tolerance.Game;

/// <summary>The room behind the menu. It belongs to the scene "Game", whereas the menu's UI is persistent.</summary>
public sealed class MenuStage : Component
{
    private static MenuStage? latest;
    /// <summary>The stage of the current scene, or null outside the menu scene.</summary>
    public static MenuStage? current => latest.IsAlive() ? latest : null;

    public Camera mainMenuCamera = null!;
    public SceneObject setup = null!;
    /// <summary>Parent of the displayed gun.</summary>
    public Transform gunDisplayTrasform = null!;
    /// <summary>Shown until the player has chosen a gun.</summary>
    public SceneObject defaultGun = null!;

    private const float WideFieldOfView = 37;
    private Vector3 cameraPosition;
    private float focusDistance;

    protected override void Awake() => latest = this;
    protected override void Start()
    {
        // The room is switched on and off together with its lights.
        LightingManager.instance.mainMenuLight = setup;
        // The scene is also loaded for pages that show something else, such as the selection of guns.
        mainMenuCamera.enabled = AreaRouter.instance.Current == GameArea.Menu;
        PostProcessingManager.instance.ToggleCameraPostProcessing(mainMenuCamera);
        (cameraPosition, focusDistance) = (mainMenuCamera.transform.position, mainMenuCamera.focusDistance);
        // Widen the field of view in tall windows, so that the whole gun stays visible.
        float fieldOfView = mainMenuCamera.fieldOfView;
        UIManager.instance.fovSettings.Add(new() { cam = mainMenuCamera, defaultFOV = fieldOfView, slimFOV = fieldOfView, wideFOV = WideFieldOfView });
        UIManager.instance.AspectRatioHandling();
        if (MainMenuManager.Exists) MainMenuManager.instance.SpawnMenuGun(); else LayOut(null);
    }

    /// <summary>The bounds that a screenshot should frame.</summary>
    public Bounds? subject => setup.GetComponent<GunStand>()?.subject;

    /// <summary>Lays out the player's gun, or the default gun if null. The camera moves closer to a short gun.</summary>
    public void LayOut(SceneObject? gun)
    {
        defaultGun.SetActive(gun is null);
        if (setup.GetComponent<GunStand>() is not { } stand) return;
        float scale = stand.FitGun(gunDisplayTrasform);
        mainMenuCamera.transform.position = Vector3.Lerp(stand.foot, cameraPosition, scale);
        mainMenuCamera.focusDistance = focusDistance * scale;
    }
}
