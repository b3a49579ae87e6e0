using Tolerance.Engine;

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

    protected override void Awake() => latest = this;
    protected override void Start()
    {
        // The whole gun is seen in a high window too.
        UIManager.instance.AddCamera(new() { cam = mainMenuCamera, defaultFOV = mainMenuCamera.fieldOfView, slimFOV = mainMenuCamera.fieldOfView, wideFOV = WideOpening });
        if (MainMenuManager.Exists) MainMenuManager.instance.DressStage();
    }
}
