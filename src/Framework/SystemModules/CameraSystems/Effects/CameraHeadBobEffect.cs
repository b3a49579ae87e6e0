/*
 * Sways the camera hinge along curves while the player moves. The Processing coroutine checks once
 * per frame for movement and for a multiplier that fits the controller's state, then calls Bob,
 * which advances each enabled curve's own phase and eases the hinge towards the result. Otherwise
 * it leaves hinge and phases as they are.
 */
namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>Bobs the view with the player's steps.</summary>
public class CameraHeadBobEffect : PlayerCameraHingeEffect
{
    public HeadBobSettings settings = null!;
    [NotCloned] private float xPositionScroll, yPositionScroll, xRotationScroll, yRotationScroll;

    protected override IEnumerator Processing()
    {
        while (true)
        {
            if (controller.IsMoving() && settings.TryGetMultiplier(controller.controllerState, out HeadBobSettings.Multiplier multiplier)) Bob(multiplier);
            yield return null;
        }
    }

    private void Bob(HeadBobSettings.Multiplier multiplier)
    {
        Vector2 input = controller.inputVector;
        // Strafing alone, such as (1, 0), takes the side factor, (0, -1) and (1, -1) the backward
        // one, and (0, 1) gives 1. The factor scales the size of the bob, not its pace.
        float speedFactor = input.X != 0 && input.Y == 0 ? controller.sideSpeedPercent : input.Y == -1 ? controller.backwardSpeedPercent : 1;
        float swing = multiplier.GetFrequency() * Time.deltaTime, size = multiplier.GetAmplitude() * speedFactor,
            follow = Math.Clamp(settings.speed * Time.deltaTime, 0, 1);
        if (settings.positionBobEnabled)
        {
            float x = Swing(settings.xPositionCurve, ref xPositionScroll, swing * settings.xPositionFrequency) * settings.xPositionAmplitude * size;
            float y = Swing(settings.yPositionCurve, ref yPositionScroll, swing * settings.yPositionFrequency) * settings.yPositionAmplitude * size;
            Vector3 now = hinge.localPosition;
            hinge.localPosition = Vector3.Lerp(now, now with { X = x, Y = y }, follow);
        }
        if (!settings.rotationBobEnabled) return;
        float nod = Swing(settings.xRotationCurve, ref xRotationScroll, swing * settings.xRotationFrequency) * settings.xRotationAmplitude * size;
        float turn = Swing(settings.yRotationCurve, ref yRotationScroll, swing * settings.yRotationFrequency) * settings.yRotationAmplitude * size;
        // The hinge's current roll is passed back in, so that the bob doesn't level it.
        hinge.localRotation = Quaternion.Slerp(hinge.localRotation, Angles.ToRotation(nod, turn, hinge.localEulerAngles.Z), follow);
    }

    /// <summary>
    /// The phase grows without wrapping, so the bob goes on only if the curve itself repeats past
    /// its end. A multiplier frequency of 2, a curve frequency of 1.5 and a frame of 0.02 s add
    /// 0.06.
    /// </summary>
    private static float Swing(Curve curve, ref float scroll, float by) => curve.Evaluate(scroll += by);

    public HeadBobSettings GetSettings() => settings;
    public void SetSettings(HeadBobSettings value) => settings = value;
}
