/*
 * Turns each frame's mouse movement into a wanted pitch and yaw, eases the current rotation
 * towards it, and then backs the camera away from the target along its own forward direction. The
 * rotation has to be set before the position, which is computed from it.
 */
using System.Numerics;

namespace Tolerance.Game;

/// <summary>A mouse-driven orbit camera. No scene of the game uses it.</summary>
public sealed class MoveAroundObject : Component
{
    public Transform? _target;
    public float _mouseSensitivity = 3, _distanceFromTarget = 3, _smoothTime = 0.2f;
    public Vector2 _rotationXMinMax = new(-40, 40);
    private Vector2 wanted, _currentRotation, _smoothVelocity;

    protected override void Update()
    {
        if (!_target.IsAlive()) return;
        Vector2 moved = Input.mouseDelta / Screen.height * 20 * _mouseSensitivity;
        // Only the pitch is clamped. The yaw adds up past 360 without wrapping, so the easing
        // never meets a jump.
        wanted = new(Math.Clamp(wanted.X + moved.Y, _rotationXMinMax.X, _rotationXMinMax.Y), wanted.Y + moved.X);
        Follow(Time.deltaTime);
        transform.localEulerAngles = new(_currentRotation, 0);
        transform.position = _target.position - transform.forward * _distanceFromTarget;
    }

    /// <summary>A critically damped spring: it starts without a jerk and doesn't overshoot.</summary>
    private void Follow(float seconds)
    {
        // _smoothTime is a divisor and must be above zero. At 0.2 the frequency is 10, so 0.2
        // seconds after starting from rest about 41% of the offset is left.
        float frequency = 2 / _smoothTime, decay = MathF.Exp(-frequency * seconds);
        Vector2 offset = _currentRotation - wanted, drift = _smoothVelocity + frequency * offset;
        _currentRotation = wanted + (offset + drift * seconds) * decay;
        _smoothVelocity = (_smoothVelocity - frequency * drift * seconds) * decay;
    }
}
