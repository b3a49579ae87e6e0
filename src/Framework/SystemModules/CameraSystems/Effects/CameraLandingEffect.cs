using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>Dips and pitches the camera on landing.</summary>
public class CameraLandingEffect : PlayerCameraHingeEffect
{
    /// <summary>Minimum and maximum dip in metres, and the dip per m/s of fall speed.</summary>
    public Vector2 amountLimit = new(0.1f, 0.35f);
    public float amountPersent = 0.5f;
    public float angle = 2.5f, duration = 0.35f;
    public Curve curve = new(new CurveKey(0, 0), new CurveKey(0.2f, -1), new CurveKey(1, 0));
    [NotCloned] private CoroutineObject<float>? coroutine;
    [NotCloned] private float fall;

    public override void Initialization(PlayerController controller, PlayerCamera cameraControl)
    {
        base.Initialization(controller, cameraControl);
        coroutine = new(cameraControl);
        controller.OnMoveCallback += movement => { if (!controller.IsGrounded()) fall = movement.Y; };
        controller.OnGroundedCallback += OnGroundCallback;
    }

    // Uses the last airborne speed: after landing the velocity is already zero.
    private void OnGroundCallback()
    {
        if (fall < 0) coroutine!.Start(Land, -fall, force: true);
        fall = 0;
    }

    private IEnumerator Land(float amount)
    {
        float dip = FMath.Clamp(amount * amountPersent, amountLimit);
        for (float time = 0; time < 1;)
        {
            time += Time.deltaTime / duration;
            float curveValue = curve.Evaluate(time);
            hinge.SetLocalPose(new(0, curveValue * dip, 0), Angles.ToRotation(-curveValue * angle, 0, 0));
            yield return null;
        }
    }
}
