/*
 * Adds mouse movement to a stored pitch and yaw each frame, and limits the pitch.
 */
using System.Numerics;

namespace Tolerance.Game;

/// <summary>A mouse-look camera. No scene of the game uses it.</summary>
public sealed class AIGeneratedCamScript : Component
{
    public float lookSpeed = 2, verticalLookRange = 60;
    private float xRotation, yRotation;

    protected override void Update()
    {
        // Dividing by height makes turning independent of resolution: one full window height gives
        // 20 * 2 = 40 degrees.
        Vector2 moved = Input.mouseDelta / Screen.height * 20 * lookSpeed;
        xRotation = Math.Clamp(xRotation - moved.Y, -verticalLookRange, verticalLookRange);
        yRotation += moved.X;
        transform.localEulerAngles = new(xRotation, yRotation, 0);
    }
}
