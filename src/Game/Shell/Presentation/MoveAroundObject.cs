using System.Numerics;

namespace Tolerance.Game;

/// <summary>A mouse-driven orbit camera. No scene of the game uses it.</summary>
public sealed class MoveAroundObject : Component
{
    public Transform? _target;
    public float _mouseSensitivity = 3, _distanceFromTarget = 3, _smoothTime = 0.2f;
    public Vector2 _rotationXMinMax = new(-40, 40);
    private Vector2 wanted, current;

    protected override void Update()
    {
        if (!_target.IsAlive()) return;
        Vector2 moved = Input.mouseDelta / Screen.height * 20 * _mouseSensitivity;
        wanted = new(Math.Clamp(wanted.X + moved.Y, _rotationXMinMax.X, _rotationXMinMax.Y), wanted.Y + moved.X);
        current = Vector2.Lerp(current, wanted, 1 - MathF.Exp(-2 * Time.deltaTime / _smoothTime));
        transform.localEulerAngles = new(current, 0);
        transform.position = _target.position - transform.forward * _distanceFromTarget;
    }
}
