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
    public static void Follow(FirstPersonCamera eye)
    {
        SceneObject on = eye.sceneObject;
        var view = Add<FOVSettingsReceiver>(on, "Video", WalkingPage.View, WalkingPage.UsualView);
        var sideways = Add<XSensInputReceiver>(on, "Input", WalkingPage.Sideways, WalkingPage.UsualForce);
        var up = Add<YSensInputReceiver>(on, "Input", WalkingPage.UpAndDown, WalkingPage.UsualForce);
        (view.playerCamera, sideways.pawnCamera, up.playerCamera) = (eye, eye, eye);
        Add<XSmoothInputReceiver>(on, "Input", WalkingPage.Softness, WalkingPage.UsualSoftness).firstPersonCamera = eye;
        Add<YSmoothInputReceiver>(on, "Input", WalkingPage.Softness, WalkingPage.UsualSoftness).firstPersonCamera = eye;
        var turned = on.AddComponent<InvertVerticalRotationSettingsReceiver>();
        (turned.section, turned.guid, turned.pawnCamera) = ("Input", GeneralPage.PullingLooksUp, eye);
    }

    public static void Follow(AudioSource steps) =>
        Add<VolumeSettingsReceiver>(steps.sceneObject, "Audio", WalkingPage.Steps, WalkingPage.UsualSteps).audioSource = steps;

    public static void Follow(Canvas signs)
    {
        var size = Add<CanvasScaleSettingsReceiver>(signs.sceneObject, "General", WalkingPage.Signs, 1);
        (size.canvasScaler, size.amplifier) = (signs.GetComponent<CanvasScaler>()!, 0);
    }

    private static T Add<T>(SceneObject on, string section, string guid, float usual) where T : NumberSettingsReceiver, new()
    {
        var follower = on.AddComponent<T>();
        (follower.section, follower.guid, follower.defaultValue) = (section, guid, usual);
        return follower;
    }
}
