/*
 * Runs a list of procedural motions on a weapon, with sway as a concrete one. The system passes
 * its own lifecycle on to the effects: Awake hands them the weapon's transform, and enable, update
 * and disable follow in array order. An effect works out a target pose and eases its hinge towards
 * it with the shared Follow extension.
 */
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>A procedural weapon motion.</summary>
public abstract class WeaponEffect
{
    /// <summary>
    /// The transform the effect moves. It must be set before the first update of an effect that
    /// uses it, such as the sway.
    /// </summary>
    public Transform hinge = null!;
    public Transform GetHinge() => hinge;
    public void SetHinge(Transform value) => hinge = value;

    public virtual void Initialize(Transform weapon) { }
    public abstract void OnUpdate();
    public virtual void OnEnable() { }
    public virtual void OnDisable() { }
}

/// <summary>An effect's display name and menu path.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WeaponEffectMenu(string name, string path) : Attribute
{
    public string Name { get; } = name;
    public string Path { get; } = path;
}

/// <summary>Runs the effects of one weapon.</summary>
public class WeaponEffectsSystem : Component
{
    /// <summary>
    /// Entries must not be null, and effects assigned after Awake do not get their Initialize call
    /// from here.
    /// </summary>
    public WeaponEffect[] effects = [];

    protected override void Awake() { foreach (WeaponEffect effect in effects) effect.Initialize(transform); }
    protected override void OnEnable() { foreach (WeaponEffect effect in effects) effect.OnEnable(); }
    protected override void Update() { foreach (WeaponEffect effect in effects) effect.OnUpdate(); }
    protected override void OnDisable() { foreach (WeaponEffect effect in effects) effect.OnDisable(); }
}

/// <summary>Makes the weapon lag behind the look input.</summary>
[WeaponEffectMenu("Weapon Sway", "Transformation/Weapon Sway")]
public class WeaponSwayEffect : WeaponEffect
{
    /// <summary>Maximum sway in metres and in degrees, horizontal and vertical.</summary>
    public Vector2 positionAmount = new(0.1f, 0.05f), rotationAmount = new(5, 5);
    public float positionSmooth = 3, rotationSmooth = 7.5f;
    public Vector2 invert = new(-1, 1);

    public override void OnUpdate()
    {
        Vector2 look = new(InputReceiver.CameraHorizontalAction.ReadValue(), InputReceiver.CameraVerticalAction.ReadValue());
        // Clamped after the inversion, so fast input cannot exceed the configured amounts. With
        // the defaults, input (3, 0.5) becomes (-1, 0.5), which gives position (-0.1, 0.025, 0)
        // and angles (2.5, -5, 0).
        look = Vector2.Clamp(look * invert, -Vector2.One, Vector2.One);
        // The axes cross over: vertical input turns the weapon about X and horizontal input about
        // Y.
        Vector3 position = new(positionAmount * look, 0), angles = new(rotationAmount.Y * look.Y, rotationAmount.X * look.X, 0);
        hinge.Follow(position, positionSmooth, Angles.ToRotation(angles), rotationSmooth);
    }
}

/// <summary>
/// The step is a fraction of the remaining distance, clamped to 0..1 so that a long frame lands on
/// the target instead of overshooting it.
/// </summary>
internal static class HingeExtensions
{
    /// <summary>Moves towards a local pose, at rates per second.</summary>
    public static void Follow(this Transform hinge, Vector3 position, float positionRate, Quaternion rotation, float rotationRate) => hinge.SetLocalPose(
        Vector3.Lerp(hinge.localPosition, position, Math.Clamp(positionRate * Time.deltaTime, 0, 1)),
        Quaternion.Slerp(hinge.localRotation, rotation, Math.Clamp(rotationRate * Time.deltaTime, 0, 1)));
}
