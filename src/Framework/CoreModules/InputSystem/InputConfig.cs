/*
 * Supplies the "Map/Action" text by which InputReceiver.Initialize finds each player action.
 * Initialize loads an instance from the config address, or creates one with the defaults below if
 * there is no such asset, and passes the fields to Find. It resolves them once, so a path changed
 * later leaves the actions already found as they are.
 */
namespace VantorFPSRuntime.CoreModules.InputSystem;

/// <summary>The paths ("Map/Action") of the player's input actions.</summary>
public class InputConfig : DataAsset
{
    /// <summary>
    /// Each path must match the input asset, spaces included. One that matches nothing is logged
    /// and gets an unbound action, so that control stays dead while the others work.
    /// </summary>
    public string movementVerticalPath = "Player/Movement Vertical", movementHorizontalPath = "Player/Movement Horizontal",
        cameraVerticalPath = "Player/Camera Vertical", cameraHorizontalPath = "Player/Camera Horizontal", jumpPath = "Player/Jump",
        crouchPath = "Player/Crouch", sprintPath = "Player/Sprint", lightWalkPath = "Player/Light Walk", zoomPath = "Player/Zoom",
        attackPath = "Player/Attack", reloadPath = "Player/Reload", switchFireModePath = "Player/Switch Fire Mode",
        scrollItemsPath = "Player/Scroll Items", hideItemPath = "Player/Hide Item", tossItemPath = "Player/Toss Item",
        interactPath = "Player/Interact", grabObjectPath = "Player/Grab Object", throwObjectPath = "Player/Throw Object";

    /// <summary>
    /// InputReceiver reads the fields directly, so logic added to these getters would not change
    /// which actions it finds.
    /// </summary>
    public string GetMovementVerticalPath() => movementVerticalPath;
    public string GetMovementHorizontalPath() => movementHorizontalPath;
    public string GetCameraVerticalPath() => cameraVerticalPath;
    public string GetCameraHorizontalPath() => cameraHorizontalPath;
    public string GetJumpPath() => jumpPath;
    public string GetCrouchPath() => crouchPath;
    public string GetSprintPath() => sprintPath;
    public string GetLightWalkPath() => lightWalkPath;
    public string GetZoomPath() => zoomPath;
    public string GetAttackPath() => attackPath;
    public string GetReloadPath() => reloadPath;
    public string GetSwitchFireModePath() => switchFireModePath;
    public string GetScrollItemsPath() => scrollItemsPath;
    public string GetHideItemPath() => hideItemPath;
    public string GetTossItemPath() => tossItemPath;
    public string GetInteractPath() => interactPath;
    public string GetGrabObjectPath() => grabObjectPath;
    public string GetThrowObjectPath() => throwObjectPath;
}
