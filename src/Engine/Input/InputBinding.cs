using System.Globalization;

namespace Tolerance.Engine;

/// <summary>Binds a control to an action. A composite combines the two bindings that follow it: the ends of an axis, or a modifier and a button.</summary>
public record struct InputBinding()
{
    public string path = "", name = "", action = "", interactions = "";
    /// <summary>The player's rebinding, which replaces the path.</summary>
    public string? overridePath;
    public bool isComposite, isPartOfComposite;

    public readonly string effectivePath => overridePath ?? path;
}

/// <summary>Makes an action fire only after its control has been held for a while.</summary>
public sealed record HoldInteraction(float duration)
{
    public const float DefaultDuration = 0.4f;

    /// <summary>Parses "Hold" or "Hold(duration=0.6)"; null for other interactions.</summary>
    public static HoldInteraction? Parse(string interactions)
    {
        if (!interactions.StartsWith("Hold", StringComparison.OrdinalIgnoreCase)) return null;
        int equals = interactions.IndexOf('=');
        return equals > 0 && float.TryParse(interactions[(equals + 1)..].TrimEnd(')'), NumberStyles.Float, CultureInfo.InvariantCulture, out float seconds)
            ? new(seconds) : new(DefaultDuration);
    }
}
