using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>A range as it is authored: where it is, what stands there and by which rules it is played. Spots are the names of places in its room.</summary>
internal sealed record RangeRecord(Game.Place Place, string Room, ShootingRangeType Kind)
{
    /// <summary>On the navigation strip; those without a name are reached through their event.</summary>
    public string Name { get; init; } = "";
    public ShootingRangeData.MODE Mode { get; init; }
    /// <summary>How the player's eye sees the place.</summary>
    public Action<Camera> Eye { get; init; } = static eye => (eye.clear, eye.farClip, eye.exposure, eye.saturation) = (ClearMode.Color, 200, 1, 1);

    /// <summary>How shots echo there.</summary>
    public Surroundings Echo { get; init; } = Surroundings.Hall;

    /// <summary>Where the player can stand, from left to right, and where he begins.</summary>
    public string[] Trail { get; init; } = ["Trail 1"];
    public int Start { get; init; }
    public string Objective { get; init; } = "";
    public float Seconds { get; init; } = 60;

    public (string Spot, TargetRecord Target)[] Targets { get; init; } = [];
    /// <summary>Steel that has to fall together before it comes up again.</summary>
    public (string Spot, TargetRecord Target)[] Towers { get; init; } = [];
    public (string Spot, TargetRecord Target)[] Bonuses { get; init; } = [];
    /// <summary>What waves are made of.</summary>
    public TargetRecord[] Cast { get; init; } = [];
    public WaveRecord[] Waves { get; init; } = [];
    /// <summary>Where an opponent takes cover, and how far he sees.</summary>
    public string[] Covers { get; init; } = [];
    public float RivalSight { get; init; } = GameTables.Shipped.Duels.Bot.AttackRange;
    public TargetColorType Scoring { get; init; }
    public float WavePause { get; init; } = 1;

    /// <summary>Switches to shoot at: for the targets' ways, for the place of the sheet on the rail, or, with neither, for other things to break.</summary>
    public (string Spot, string Panel, TargetType? Way, float Distance)[] Panels { get; init; } = [];
    public string? Carrier { get; init; }
    /// <summary>Addresses of what is put up to be shot to pieces, and where.</summary>
    public string[] Heaps { get; init; } = [];
    public string? HeapSpot { get; init; }
    /// <summary>Where the easter egg's barrels stand, from number 1 on.</summary>
    public string[] Barrels { get; init; } = [];
}

/// <summary>A kind of target. The first of its ways to move is the one it begins with.</summary>
internal sealed record TargetRecord(string Model, TargetColorType Color, params TargetTypeSettings[] Ways)
{
    /// <summary>Spots between which it runs when it moves.</summary>
    public string[] Covers { get; init; } = [];
}

/// <summary>Targets that come up together. The player may be taken to another place for them.</summary>
internal sealed record WaveRecord(string[] Spots, params (TargetColorType Color, int Count)[] Targets) { public string? Stand { get; init; } }
