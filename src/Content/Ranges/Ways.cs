using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>The ways in which targets move, with the points and the health that all events share.</summary>
internal static class Ways
{
    private static readonly ScoringEntry Scoring = GameTables.Shipped.WeeklyEvents.Scoring;

    public static TargetTypeSettings Still() => With(TargetType.STATIC);

    /// <param name="half">How far to each side, in metres.</param>
    public static TargetTypeSettings Sliding(float half, float slow = 0.8f, float fast = 1.6f)
    {
        TargetTypeSettings way = With(TargetType.MOVE);
        (way.startPoint, way.endPoint, way.moveSpeed) = (new(-half, 0, 0), new(half, 0, 0), new(slow, fast));
        return way;
    }

    /// <summary>From cover to cover, wherever the target has them.</summary>
    public static TargetTypeSettings Running(float slow, float fast)
    {
        TargetTypeSettings way = With(TargetType.MOVE);
        way.moveSpeed = new(slow, fast);
        return way;
    }

    public static TargetTypeSettings Popping(float half)
    {
        TargetTypeSettings way = With(TargetType.POP);
        (way.startPoint, way.endPoint) = (new(-half, 0, 0), new(half, 0, 0));
        return way;
    }

    public static TargetTypeSettings Turning(float degrees = 75)
    {
        TargetTypeSettings way = With(TargetType.ROTATE);
        (way.rotateStartAngle, way.rotateEndAngle, way.moveSpeed) = (new(0, -degrees, 0), new(0, degrees, 0), new(60, 110));
        return way;
    }

    public static TargetTypeSettings Tower() => With(TargetType.TOWER_POP, health: 1);

    /// <summary>Stays where it is when it is done for, because it is made of pieces.</summary>
    public static TargetTypeSettings Pieces()
    {
        TargetTypeSettings way = With(TargetType.STATIC, points: Scoring.PerHitBaseScore);
        way.deadAngle = default;
        return way;
    }

    public static TargetTypeSettings Precious(TargetTypeSettings way) { way.baseScore = Scoring.BonusTargetScore; return way; }
    public static TargetTypeSettings Tough(TargetTypeSettings way, float times) { way.maxHealth *= times; return way; }

    private static TargetTypeSettings With(TargetType type, float? health = null, float? points = null) =>
        new() { type = type, maxHealth = health ?? Scoring.TargetHealth, baseScore = points ?? Scoring.BaseScore };
}
