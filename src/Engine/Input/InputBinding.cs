using System.Globalization;

namespace Tolerance.Engine;

/// <summary>
/// Which control works an action. A composite joins the two bindings that follow it: both ends of an axis, or a button and what must be held with it.
/// </summary>
public record struct InputBinding()
{
    public string path = "", name = "", action = "", interactions = "";
    /// <summary>What the player chose in the place of the path.</summary>
    public string? overridePath;
    public bool isComposite, isPartOfComposite;

    public readonly string effectivePath => overridePath ?? path;
}

/// <summary>An action that fires only after its control was held for a while.</summary>
public sealed record HoldInteraction(float duration)
{
    public const float DefaultDuration = 0.4f;

    /// <summary>Reads "Hold" or "Hold(duration=0.6)"; null for other interactions.</summary>
    public static HoldInteraction? Read(string interactions)
    {
        if (!interactions.StartsWith("Hold", StringComparison.OrdinalIgnoreCase)) return null;
        int equals = interactions.IndexOf('=');
        return equals > 0 && float.TryParse(interactions[(equals + 1)..].TrimEnd(')'), NumberStyles.Float, CultureInfo.InvariantCulture, out float seconds)
            ? new(seconds) : new(DefaultDuration);
    }
}
