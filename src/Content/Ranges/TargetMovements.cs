using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>Movement presets for targets. An event overrides their points and health.</summary>
internal static class TargetMovements
{
    public static TargetTypeSettings Still() => new();

    /// <param name="half">How far to each side, in metres.</param>
    public static TargetTypeSettings Sliding(float half, float slow = 0.8f, float fast = 1.6f) =>
        new() { type = TargetType.MOVE, startPoint = new(-half, 0, 0), endPoint = new(half, 0, 0), moveSpeed = new(slow, fast) };

    /// <summary>Runs between the target's cover points.</summary>
    public static TargetTypeSettings Running(float slow, float fast) => new() { type = TargetType.MOVE, moveSpeed = new(slow, fast) };

    public static TargetTypeSettings Popping(float half) =>
        new() { type = TargetType.POP, startPoint = new(-half, 0, 0), endPoint = new(half, 0, 0) };

    public static TargetTypeSettings Turning() =>
        new() { type = TargetType.ROTATE, rotateStartAngle = new(0, -75, 0), rotateEndAngle = new(0, 75, 0), moveSpeed = new(60, 110) };

    public static TargetTypeSettings Tower() => new() { type = TargetType.TOWER_POP, maxHealth = 1 };

    /// <summary>Doesn't fall over when killed, because it breaks into pieces.</summary>
    public static TargetTypeSettings Pieces() => new() { deadAngle = default };
}
