namespace VantorFPSRuntime.SystemModules.ControllerModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Applies the sum of all active shakes to the camera's parent, on which it sits.</summary>
public class CameraShaker : Singleton<CameraShaker>
{
    private readonly ShakeMixer activeShakes = new();
    private float strengthMultiplier = 1;

    public float Strength { get => strengthMultiplier; set => strengthMultiplier = value; }

    public static void Shake(ICameraShake shake) => GetRuntimeInstance()?.RegisterShake(shake);
    public void RegisterShake(ICameraShake shake) => activeShakes.Add(shake, transform);
    public void Clear() => activeShakes.Clear();

    // With several player rigs, the enabled one's shaker becomes the shared instance.
    protected override void OnEnable() => MakeShared();

    protected override void OnDisable()
    {
        Clear();
        transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
    }

    protected override void Update()
    {
        Displacement sum = activeShakes.Advance(transform) * strengthMultiplier;
        transform.SetLocalPose(sum.position, Angles.ToRotation(sum.eulerAngles));
    }
}
