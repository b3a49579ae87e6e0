/*
 * Attaches settings receivers to the objects they affect: the camera, the footstep source and the
 * HUD canvas. The Bind overloads create the numeric ones through Add, which fills in the fields
 * they share, and then set the target themselves, because the receiver types name that field
 * differently.
 */
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Content.Proving;

/// <summary>Binds the player's camera, footsteps and HUD to their settings.</summary>
internal static class PlayerSettings
{
    public static void Bind(FirstPersonCamera eye)
    {
        SceneObject on = eye.sceneObject;
        var view = Add<FOVSettingsReceiver>(on, "Video", GameplayPage.FieldOfView, GameplayPage.DefaultFieldOfView);
        var sideways = Add<XSensInputReceiver>(on, "Input", GameplayPage.HorizontalSensitivity, GameplayPage.DefaultSensitivity);
        var up = Add<YSensInputReceiver>(on, "Input", GameplayPage.VerticalSensitivity, GameplayPage.DefaultSensitivity);
        (view.playerCamera, sideways.pawnCamera, up.playerCamera) = (eye, eye, eye);
        // Both axes read the same setting, so one option smooths horizontal and vertical movement
        // alike.
        Add<XSmoothInputReceiver>(on, "Input", GameplayPage.MouseSmoothing, GameplayPage.DefaultSmoothing).firstPersonCamera = eye;
        Add<YSmoothInputReceiver>(on, "Input", GameplayPage.MouseSmoothing, GameplayPage.DefaultSmoothing).firstPersonCamera = eye;
        // Filled in by hand, with the same section, guid and autoRemove fields but no numeric
        // default.
        var turned = on.AddComponent<InvertVerticalRotationSettingsReceiver>();
        (turned.section, turned.guid, turned.autoRemove, turned.pawnCamera) = ("Input", GeneralPage.InvertY, false, eye);
    }

    public static void Bind(AudioSource steps) =>
        Add<VolumeSettingsReceiver>(steps.sceneObject, "Audio", GameplayPage.FootstepVolume, GameplayPage.DefaultFootstepVolume).audioSource = steps;

    /// <summary>
    /// The canvas must already have a CanvasScaler, which the receiver gets as its target.
    /// </summary>
    public static void Bind(Canvas hud)
    {
        var size = Add<CanvasScaleSettingsReceiver>(hud.sceneObject, "General", GameplayPage.HudScale, 1);
        (size.canvasScaler, size.amplifier) = (hud.GetComponent<CanvasScaler>()!, 0);
    }

    /// <summary>
    /// Section and guid together name the setting, so they have to match what the settings page
    /// uses. The receiver has no target yet when it is returned, so the caller must assign one.
    /// </summary>
    private static T Add<T>(SceneObject on, string section, string guid, float defaultValue) where T : NumberSettingsReceiver, new()
    {
        var receiver = on.AddComponent<T>();
        (receiver.section, receiver.guid, receiver.autoRemove, receiver.defaultValue) = (section, guid, false, defaultValue);
        return receiver;
    }
}
