namespace Tolerance;

/// <summary>contest.json: the build contest, its theme rotation and its reward tiers.</summary>
public sealed record ContestTable(
    int LengthDays,
    DateOnly FirstStart,
    IReadOnlyList<int> SegmentPoints,
    IReadOnlyList<ContestTierEntry> ContestRewards,
    RewardEntry VotePayout,
    int MaxVoteCurrency,
    SimulatedVotesEntry SimulatedVotes,
    IReadOnlyList<ThemeEntry> Themes) : Table;

public sealed record ContestTierEntry(int VotePoints, IReadOnlyList<RewardEntry> RewardsPayout);

/// <summary>Simulated votes per entry: a base, a bonus for customization and a random amount.</summary>
/// <param name="OffThemeShare">The share of its votes that an entry keeps when it misses the theme entirely.</param>
/// <param name="DaysForAllVotes">An entry listed for fewer days gets fewer votes.</param>
public sealed record SimulatedVotesEntry(
    int Base, float PerChangedCategory, float PerFinish, float MaxFromBuild, FloatRange Luck, float OffThemeShare, float DaysForAllVotes) : Table;

/// <param name="Guns">Guns that fit the theme; null for any.</param>
public sealed record ThemeEntry(
    string ThemeId,
    string ThemeTitle,
    string ThemeDescription,
    IReadOnlyList<CamoID> Finishes,
    IReadOnlyList<string> Colors,
    IReadOnlyList<GunID>? Guns = null);

/// <summary>weekly-events.json: five timed events, three per week, sharing one leaderboard.</summary>
public sealed record WeeklyEventTable(
    int LengthDays,
    DateOnly FirstStart,
    int WeeklyEventUnlockGunLvlReq,
    int FreeEntryMaxCount,
    IReadOnlyList<IReadOnlyList<int>> Variations,
    IReadOnlyList<WeeklyEventData> Events,
    ScoringEntry Scoring,
    IReadOnlyList<RankReward> RewardByRank,
    RivalsEntry Rivals) : Table
{
    public IReadOnlyList<WeeklyEventData> Events { get; init; } = [.. Events.Select(entry => entry.WithNumbers(Scoring))];

    /// <summary>Medals for a rank counted from 1; none without a rank.</summary>
    public int GetRewardAmount(int rank) => rank < 1 ? 0 : RewardByRank.First(r => r.LastRank is not { } last || rank <= last).Medals;
}

/// <param name="BaseScore">Points per kill, or per hit in events that score every hit.</param>
/// <param name="Distance">Metres to the nearest and to the farthest target.</param>
public sealed record WeeklyEventData(
    int EventId,
    string EventName,
    int SceneId,
    string RangeType,
    int EventTimeLimit,
    int BaseScore,
    float TargetHealth,
    FloatRange Distance,
    string EventObjectiveDesc,
    string EventRangeDesc,
    string EventConditionDesc,
    string EventBonusDesc)
{
    /// <summary>Fills the descriptions' placeholders with the event's parameters.</summary>
    internal WeeklyEventData WithNumbers(ScoringEntry scoring)
    {
        (string Name, float Value)[] numbers =
        [
            ("{near}", Distance.Low), ("{far}", Distance.High), ("{streak}", scoring.ConsecutiveScoreMultipliers[^1]), ("{atOnce}", scoring.TargetsAtOnce),
            ("{speedUp}", scoring.KillsToSpeedUp), ("{bonus}", scoring.BonusTargetFactor), ("{pieces}", scoring.MelonPieces),
        ];
        string Fill(string text) => numbers.Aggregate(text, static (filled, number) =>
            filled.Replace(number.Name, number.Value.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal));
        return this with
        {
            EventObjectiveDesc = Fill(EventObjectiveDesc), EventRangeDesc = Fill(EventRangeDesc), EventConditionDesc = Fill(EventConditionDesc),
            EventBonusDesc = Fill(EventBonusDesc),
        };
    }
}

/// <param name="HighestRunScore">Upper bound on one run's score, above any perfect run; the service rejects more.</param>
public sealed record ScoringEntry(
    IReadOnlyList<float> ConsecutiveScoreMultipliers,
    float ScoreMultiplierMaxTime,
    int TargetsAtOnce,
    int KillsToSpeedUp,
    int BonusTargetFactor,
    int MelonPieces,
    int HighestRunScore);

/// <param name="LastRank">The last rank with this reward; null for all remaining ranks.</param>
[JsonConverter(typeof(PairConverter<RankReward>))]
public sealed record RankReward(int? LastRank, int Medals) : IPair<RankReward>
{
    public static RankReward From(JsonElement rank, JsonElement medals) =>
        new(rank.ValueKind == JsonValueKind.Null ? null : rank.GetInt32(), medals.GetInt32());
}

public sealed record RivalsEntry(int Count, IReadOnlyList<RivalScore> RivalScores)
{
    /// <summary>The score at a rank, counted from 1, at the end of an average week.</summary>
    public double ScoreAt(int rank)
    {
        int next = Math.Max(1, RivalScores.TakeWhile(point => point.Rank < rank).Count());
        RivalScore above = RivalScores[next - 1], below = RivalScores[next];
        return double.Lerp(above.Score, below.Score, (double)(rank - above.Rank) / (below.Rank - above.Rank));
    }
}

/// <summary>A point on the weekly score curve; ranks in between are interpolated linearly.</summary>
[JsonConverter(typeof(PairConverter<RivalScore>))]
public sealed record RivalScore(int Rank, int Score) : IPair<RivalScore>
{
    public static RivalScore From(JsonElement rank, JsonElement score) => new(rank.GetInt32(), score.GetInt32());
}

/// <summary>pvp.json: duels, their prizes, maps and opponents.</summary>
public sealed record DuelTable(
    int LengthDays,
    DateOnly FirstStart,
    int FreeEntryMaxCount,
    int TotalPVPLives,
    IReadOnlyList<RewardProgress> RewardProgress,
    IReadOnlyList<PVPRangeData> PvpRangeData,
    DuellistEntry Player,
    DuelBotEntry Bot,
    float TempAccIncrement,
    float PermaAccIncrement,
    float DelayRangeLow,
    float DelayRangeHigh,
    IReadOnlyList<DefaultBotEntry> DefaultBots) : Table;

public sealed record RewardProgress(int ScoreRequired, int PrizeAmount);

public sealed record PVPRangeData(int MapID, int MapSceneID, string MapTitle, string MapRange, string MapConditions, string MapMode);

public sealed record DuellistEntry(float MaxHealth, float MaxStamina, float StaminaReplenishRate);

public sealed record DuelBotEntry(
    float MaxHealthPoints,
    float MaxStamina,
    float StaminaReplenishRate,
    float AttackRange,
    float ConeWidth,
    float DecisionDelay,
    float RotationTime,
    float PauseDuration,
    float MaxBulletSpeed);

public sealed record DefaultBotEntry(string BotName, GunID GunID);

/// <summary>population.json: name parts and level distribution of the simulated players.</summary>
public sealed record PopulationTable(
    IReadOnlyList<string> First,
    IReadOnlyList<string> Second,
    IReadOnlyList<string> Entries,
    IReadOnlyList<LevelShare> LevelByRankShare) : Table;

/// <summary>Players within this top fraction of the ranking have guns at this fraction of the maximum level.</summary>
[JsonConverter(typeof(PairConverter<LevelShare>))]
public sealed record LevelShare(float RankShare, float Level) : IPair<LevelShare>
{
    public static LevelShare From(JsonElement rankShare, JsonElement level) => new(rankShare.GetSingle(), level.GetSingle());
}
