using System.Numerics;

namespace Tolerance.Game;

/// <summary>Orbits a target within a limited angle. Horizontal mouse movement stands in for the gyroscope. No scene of the game uses it.</summary>
public sealed class GyroCamera : Component
{
    private const float DegreesAcrossWindow = 40;

    public Transform? obj;
    public float speedModifier = 1, distance, minGyroTrigger = 0.1f;
    /// <summary>Minimum and maximum yaw, in degrees.</summary>
    public Vector2 gyroClamp;
    private Vector3 startingEulerAngle;

    protected override void Start()
    {
        startingEulerAngle = transform.localEulerAngles;
        StandBehind();
    }

    protected override void Update()
    {
        float gyroRate = Input.mouseDelta.X / Screen.width * DegreesAcrossWindow;
        if (MathF.Abs(gyroRate) < minGyroTrigger) return;
        float turned = transform.localEulerAngles.Y + gyroRate * speedModifier;
        transform.localEulerAngles = startingEulerAngle with { Y = Util.ClampAngle(turned, gyroClamp.X, gyroClamp.Y) };
        StandBehind();
    }

    private void StandBehind() { if (obj.IsAlive()) transform.position = obj.position - transform.forward * distance; }
}
