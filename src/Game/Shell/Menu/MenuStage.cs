using System.Numerics;

namespace Tolerance.Game;

/// <summary>The room behind the menu. It comes and goes with the scene "Game", while the menu itself stays.</summary>
public sealed class MenuStage : Component
{
    private static MenuStage? latest;
    /// <summary>The one of the present scene, if the player is there.</summary>
    public static MenuStage? current => latest.IsAlive() ? latest : null;

    public Camera mainMenuCamera = null!;
    public SceneObject setup = null!;
    /// <summary>Where the player's own gun lies.</summary>
    public Transform gunDisplayTrasform = null!;
    /// <summary>Lies there until the player has chosen one.</summary>
    public SceneObject houseGun = null!;

    private const float WideOpening = 37;
    private Vector3 eye;
    private float focusDistance;

    protected override void Awake() => latest = this;
    protected override void Start()
    {
        // The room and its lamps come and go together.
        LightingManager.instance.mainMenuLight = setup;
        PostProcessingManager.instance.ToggleCameraPostProcessing(mainMenuCamera);
        (eye, focusDistance) = (mainMenuCamera.transform.position, mainMenuCamera.focusDistance);
        // The whole gun is seen in a high window too.
        float opening = mainMenuCamera.fieldOfView;
        UIManager.instance.AddCamera(new() { cam = mainMenuCamera, defaultFOV = opening, slimFOV = opening, wideFOV = WideOpening });
        LayOut(null);
        if (MainMenuManager.Exists) MainMenuManager.instance.DressStage();
    }

    /// <summary>What a picture of the bench is about.</summary>
    public Bounds? subject => setup.GetComponent<GunStand>()?.subject;

    /// <summary>Shows a gun in the player's place, or the house's. The camera comes closer to a short one.</summary>
    public void LayOut(SceneObject? gun)
    {
        houseGun.SetActive(gun is null);
        if (setup.GetComponent<GunStand>() is not { } stand) return;
        float scale = stand.Carry(gunDisplayTrasform);
        mainMenuCamera.transform.position = Vector3.Lerp(stand.foot, eye, scale);
        mainMenuCamera.focusDistance = focusDistance * scale;
    }
}
