namespace Tolerance.Playthrough;

/// <summary>The limits within which the scripted shooter plays.</summary>
/// <param name="Reaction">Seconds until it turns to a target that has risen; half of that after a kill, when the next one is in view already.</param>
/// <param name="TurnSpeed">Degrees a second at most.</param>
/// <param name="Lag">Time constant in seconds by which the aim closes in on a point, and by which it answers recoil.</param>
/// <param name="Sway">Standard deviation of the aim in degrees.</param>
/// <param name="Tolerance">It fires within so many of the hit zone's radii.</param>
/// <param name="ClickSeconds">Between two pulls of the trigger.</param>
/// <param name="Lead">Share of a target's movement that it anticipates.</param>
/// <param name="HeadsFrom">Goes for a head whose radius is at least so many degrees.</param>
internal sealed record Skill(
    string Name, float Reaction, float TurnSpeed, float Lag, float Sway, float Tolerance, float ClickSeconds, float Lead, bool UsesSights, float HeadsFrom)
{
    private const float Never = float.PositiveInfinity;

    /// <summary>For scripts that check rules: no delay and no error of its own, and the sights are left to the script.</summary>
    public static readonly Skill Flawless = new("flawless", 0, 3600, 0.01f, 0, 0.4f, 0.2f, 1, UsesSights: false, Never);

    public static readonly Skill Careless = new("careless", 0.8f, 70, 0.25f, 1.3f, 3, 0.5f, 0, UsesSights: false, Never);
    public static readonly Skill Middling = new("middling", 0.4f, 150, 0.13f, 0.5f, 1.3f, 0.28f, 0.6f, UsesSights: true, Never);
    public static readonly Skill Skilled = new("skilled", 0.22f, 360, 0.065f, 0.22f, 0.9f, 0.16f, 0.9f, UsesSights: true, 0.5f);
    public static readonly Skill[] Human = [Careless, Middling, Skilled];
}
