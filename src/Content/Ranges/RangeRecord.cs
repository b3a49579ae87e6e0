using Tolerance.Content.Characters;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>A range's authored data: scene, targets and rules. A spot is the name of a marker in its room.</summary>
internal sealed record RangeRecord(Game.SceneId Scene, string Room, ShootingRangeType Kind)
{
    /// <summary>Shown in the range selector. Unnamed ranges are reached through their event or duel.</summary>
    public string Name { get; init; } = "";
    public ShootingRangeData.MODE Mode { get; init; }
    /// <summary>Sets up the player's camera for this range.</summary>
    public Action<Camera> SetUpCamera { get; init; } = static eye => (eye.clear, eye.farClip, eye.exposure, eye.saturation) = (ClearMode.Color, 200, 1, 1);

    /// <summary>The reverb preset.</summary>
    public Surroundings Reverb { get; init; } = Surroundings.Hall;

    /// <summary>The player's firing positions from left to right, and the one to start at.</summary>
    public string[] Trail { get; init; } = ["Trail 1"];
    public int Start { get; init; }
    public string Objective { get; init; } = "";
    public float Seconds { get; init; } = 60;

    public (string Spot, TargetRecord Target)[] Targets { get; init; } = [];
    /// <summary>Steel poppers, which reset only when all are down.</summary>
    public (string Spot, TargetRecord Target)[] Towers { get; init; } = [];
    public (string Spot, TargetRecord Target)[] Bonuses { get; init; } = [];
    /// <summary>The target templates that waves spawn from.</summary>
    public TargetRecord[] WaveTargets { get; init; } = [];
    public WaveRecord[] Waves { get; init; } = [];
    /// <summary>The duel opponent's waypoints, in the order in which it walks them.</summary>
    public string[] Waypoints { get; init; } = [];
    /// <summary>What the opponent may wear to stand out against this place.</summary>
    public Outfit[] Outfits { get; init; } = [];
    public TargetColorType Scoring { get; init; }
    public float WavePause { get; init; } = 1;

    /// <summary>Panels to shoot at. Each sets the targets' movement type or the rail target's distance; with neither, it spawns new breakables.</summary>
    public (string Spot, string Panel, TargetType? Way, float Distance)[] Panels { get; init; } = [];
    public string? Carrier { get; init; }
    /// <summary>Addresses of the sets of breakables, and their spawn point.</summary>
    public string[] BreakableSets { get; init; } = [];
    public string? BreakablesSpot { get; init; }
    /// <summary>The spots of the easter egg's barrels, starting with number 1.</summary>
    public string[] Barrels { get; init; } = [];
}

/// <summary>A kind of target. It starts with the first of its movement types.</summary>
internal sealed record TargetRecord(string Model, TargetColorType Color, params TargetTypeSettings[] Movements)
{
    /// <summary>The spots that it runs between when moving.</summary>
    public string[] Covers { get; init; } = [];
}

/// <summary>Targets that rise together, optionally with a firing position that the player is moved to.</summary>
internal sealed record WaveRecord(string[] Spots, params (TargetColorType Color, int Count)[] Targets) { public string? Stand { get; init; } }
