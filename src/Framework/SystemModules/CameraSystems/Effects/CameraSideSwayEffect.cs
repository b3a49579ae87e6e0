/*
 * Tilts the hinge from a coroutine that polls the strafe input each frame and eases the roll
 * towards a full tilt or back to the rest pose.
 */
namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>Rolls the camera while strafing.</summary>
public class CameraSideSwayEffect : PlayerCameraHingeEffect
{
    public float maxAngle = 2, swaySpeed = 3, resetSpeed = 5;

    protected override IEnumerator Processing()
    {
        while (true)
        {
            float strafe = controller.inputVector.X;
            Vector3 now = hinge.localEulerAngles;
            // The sign alone counts, so an input of 0.3 gives the same -2 degree roll as 1; zero
            // input aims at the identity.
            Quaternion wanted = strafe == 0 ? Quaternion.Identity : Angles.ToRotation(now.X, now.Y, -maxAngle * MathF.Sign(strafe));
            // The clamp keeps a long frame from overshooting: 0.02 s at 3 covers 0.06 of the gap.
            hinge.localRotation = Quaternion.Slerp(hinge.localRotation, wanted, Math.Clamp((strafe == 0 ? resetSpeed : swaySpeed) * Time.deltaTime, 0, 1));
            yield return null;
        }
    }

    public float GetSwayAmount() => maxAngle;
    public void SetSwayAmount(float value) => maxAngle = value;
    public float GetSwaySpeed() => swaySpeed;
    public void SetSwaySpeed(float value) => swaySpeed = value;
    public float GetReturnSpeed() => resetSpeed;
    public void SetReturnSpeed(float value) => resetSpeed = value;
}
