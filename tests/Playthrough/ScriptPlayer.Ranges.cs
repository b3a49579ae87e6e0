/*
 * Lets a TargetBot play shooting ranges and checks the outcome against the game's tables. Hunt
 * plays on the range that is already open, while Balance plays whole runs through PlayRun, for the
 * weekly events or for the trials. PlayRun leaves the result on screen, and its score or grade
 * must be read from the managers before the next run quits the range. Methods that return a string
 * give the failure, or null on success.
 */
using Tolerance.Game;
using Tolerance.Game.Guns;
using static Tolerance.Playthrough.ScriptParser;

namespace Tolerance.Playthrough;

// Runs on the ranges: single hunts, and the measurements from which the events, the trials and the rivals are tuned.
public sealed partial class ScriptPlayer
{
    private const float LongestRun = 200, MaxEventRatio = 2;
    private static WeeklyEventTable Weekly => GameTables.Shipped.WeeklyEvents;

    /// <summary>
    /// The bot's frames are not drawn, which keeps long series of runs fast.
    /// </summary>
    private TargetBot Hunter(Skill skill, int seed, bool wrong = false) => new(input, static () => Frame(draw: false), skill, seed, wrong);

    private string? Hunt(List<string> words)
    {
        string? After(string word) => words.IndexOf(word) is >= 0 and var at ? words[at + 1] : null;
        // Without the name of a human skill the bot plays as Flawless.
        Skill skill = Array.Find(Skill.Human, one => words.Contains(one.Name)) ?? Skill.Flawless;
        TargetBot hunter = Hunter(words.Contains("heads") ? skill with { HeadsFrom = 0 } : skill, randomSeed, words.Contains("wrong"));
        (string? text, int? kills) = (After("until"), After("kills") is { } count ? Count(count) : null);
        // With both goals given, either one ends the hunt. If kills is null the comparison is
        // false, so a missing count never ends it.
        bool Done() => hunter.Kills >= kills || text is not null && Shown(text);
        // A problem met by the hunter comes first. Running out of time is a failure only if a goal
        // was set: "hunt 60" passes after its time, "hunt 60 kills 5" fails with 4 kills.
        return hunter.Hunt(Number(words[1]), Done) ?? (Done() || text is null && kills is null ? null : $"The hunt ended after {hunter.Kills} kills");
    }

    /// <summary>Whether the targets of this event stand as far away as its page says.</summary>
    private static string? CheckDistances()
    {
        ShootingRangeObj range = ShootingRangeManager.instance.currentShootingRange!;
        FloatRange told = Weekly.Events.First(entry => entry.RangeType == range.rangeType.ToString()).Distance;
        // Height is ignored and the distance rounded to whole metres: a target 3 m aside, 4 m
        // ahead and 2 m up counts as 5 m. Both ends of the range must then match the table
        // exactly.
        float[] metres = [.. range.waveDatas.SelectMany(static wave => wave.waveTargetSpawnPoints)
            .Concat(range.targets.Concat(range.event2BonusTargets).Select(static target => target.transform))
            .Select(static spot => MathF.Round(((spot.position - PlayerDriver.Eye.position) with { Y = 0 }).Length()))];
        return told == new FloatRange(metres.Min(), metres.Max()) ? null : $"The targets stand at {metres.Min()} to {metres.Max()} m, not at {told}";
    }

    /// <summary>One run with every gun, or with the guns named.</summary>
    private string? Balance(List<string> words)
    {
        // Throws if the third word names no human skill.
        Skill skill = Skill.Human.First(one => one.Name == words[2]);
        GunID[] guns = words.Count > 3 ? [.. words.Skip(3).Select(Enum.Parse<GunID>)] : [.. GameTables.GunIds];
        return words[1] == "trials" ? BalanceTrials(skill, guns) : BalanceEvents(skill, guns);
    }

    private string? BalanceEvents(Skill skill, GunID[] guns)
    {
        // One list per event, indexed by EventId below, so the ids must run from 0 without gaps.
        List<int>[] scores = [.. Weekly.Events.Select(static _ => new List<int>())];
        int runs = skill == Skill.Careless ? 3 : 1; // careless shots hit by luck
        Console.WriteLine($"{skill.Name}, stock guns: {string.Join(", ", Weekly.Events.Select(static entry => entry.EventName))}");
        foreach (GunID gun in guns)
        {
            foreach (WeeklyEventData entry in Weekly.Events)
                for (int run = 0; run < runs; run++)
                {
                    if (PlayRun((SceneId)entry.SceneId, GunBuild.Default(gun), skill, run) is { } problem) return $"{entry.EventName}, {gun}: {problem}";
                    scores[entry.EventId].Add((int)ShootingRangeManager.instance.GetTotalScore());
                }
            // The lists hold the scores of earlier guns too; the last entries are this gun's runs.
            Console.WriteLine($"{gun,-12}{string.Concat(scores.Select(column => $"{column.TakeLast(runs).Average(),7:0}"))}");
        }
        // With an even number of scores this takes the upper of the two middle ones: of 10, 20, 30
        // and 40 it is 30.
        int[] medians = [.. scores.Select(static column => column.Order().ElementAt(column.Count / 2))];
        int week = (int)(medians.Average() * Weekly.Variations[0].Count * Weekly.FreeEntryMaxCount * Weekly.LengthDays);
        // The best rank whose rival the week's points equal or beat. Against rivals at 900, 700
        // and 500, 700 points give rank 2 and 400 points give rank 4, one past the last.
        int rank = Enumerable.Range(1, Weekly.Rivals.Count).FirstOrDefault(rank => Weekly.Rivals.ScoreAt(rank) <= week, Weekly.Rivals.Count + 1);
        Console.WriteLine($"{"median",-12}{string.Concat(medians.Select(static median => $"{median,7}"))}");
        Console.WriteLine($"A week of free entries: {week} points, rank {rank}, {Weekly.GetRewardAmount(rank)} medals");
        // Medians of 100 and 200 still pass, 100 and 201 do not.
        if (medians.Max() > medians.Min() * MaxEventRatio) return "One event pays more than twice as much as another";
        (int best, int worst) = skill == Skill.Skilled ? (26, 50) : skill == Skill.Middling ? (300, 400) : (501, Weekly.Rivals.Count + 1);
        return rank >= best && rank <= worst ? null : $"The week should end between ranks {best} and {worst}";
    }

    private string? BalanceTrials(Skill skill, GunID[] guns)
    {
        EngagementProfileManager profiles = EngagementProfileManager.instance;
        var top = new List<GunID>();
        Console.WriteLine($"{skill.Name}, best parts: grade, score, points of 35 for close quarters, assault, marksman, sniper, support");
        foreach (GunID gun in guns)
        {
            if (PlayRun(SceneId.Trials, BestForTrials(gun), skill) is { } problem) return $"{gun}: {problem}";
            EngagementProfileRating grade = profiles.CalculateGunRating();
            if (grade == EngagementProfileRating.S) top.Add(gun);
            Console.WriteLine($"{gun,-12}{grade}{profiles.CalculateGunRatingScore(),6:0.0} "
                + string.Concat(profiles.engagementProfileDatas.Select(static profile => $"{profile.performanceScore,6:0.0}")));
        }
        // Skilled play must earn an S with every gun and careless play with none. Other skills
        // only print their table.
        return skill == Skill.Skilled && top.Count < guns.Length ? $"No S with {string.Join(", ", guns.Except(top))}"
            : skill == Skill.Careless && top.Count > 0 ? $"An S with {string.Join(", ", top)}" : null;
    }

    /// <summary>The build whose statistics rate highest, found by trying other parts one category at a time.</summary>
    private static GunBuild BestForTrials(GunID gun)
    {
        EngagementProfileManager profiles = EngagementProfileManager.instance;
        IReadOnlyList<PartCategoryEntry> categories = GameTables.Shipped.PartKits[gun].Categories;
        profiles.ResetPerformanceScores();
        GunBuild best = GunBuild.Default(gun);
        // Parts are tried within one category while the others stay fixed, so a later choice can
        // change the best part of an earlier category; hence the repeated passes. For 8 categories
        // of 10 parts this rates 264 builds instead of 100 million, but may miss the best
        // combination. The current build stands first, so it wins ties, and a category without
        // parts leaves it unchanged.
        for (int pass = 0; pass < 3; pass++)
            foreach (PartCategoryEntry category in categories)
                best = Enumerable.Range(0, category.GunParts.Count)
                    .Select(index => best.With(category.PartCategory, best[category.PartCategory] with { Index = index })).Prepend(best).MaxBy(Rate)!;
        return best;

        (float, float) Rate(GunBuild build)
        {
            var stats = new GunStatsData(GameTables.Shipped.Gun(gun).BaseStats);
            // A negative index means that no part is mounted, so it adds no bonus.
            foreach (PartCategoryEntry category in categories)
                if (build[category.PartCategory].Index is >= 0 and var index) stats.Add(new(category.GunParts[index].StatsBonus));
            profiles.UpdateEngagementProfiles(stats);
            // Tuples compare by their first item, so the fire rate only decides between equal
            // scores.
            return (profiles.CalculateGunRatingScore(), stats.fireRate);
        }
    }

    /// <summary>One whole run, from the menu to its result.</summary>
    private string? PlayRun(SceneId scene, GunBuild build, Skill skill, int run = 0)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        if (range.currentShootingRange is not null) range.OnQuitShootingRange(null);
        if (!Until(static () => AreaRouter.instance is { Current: GameArea.Menu, IsTransitioning: false })) return "The menu did not open";
        // Drops what earlier runs logged, ahead of the LoggedError check at the end.
        log.Clear();
        OpenRange(scene, build, null);
        // Each part of the seed has its own digits while scene and gun stay below 100: run 2, seed
        // 1, scene 5 and gun 12 give 2010512. The same run can thus be repeated exactly, and
        // repeated runs with one gun differ.
        TargetBot hunter = Hunter(skill, run * 1_000_000 + randomSeed * 10_000 + (int)scene * 100 + (int)build.Gun);
        // The goal is never met, so the hunter plays on until the run ends or its limit is
        // reached. Only then is the result screen awaited, of an event or of the trials.
        return hunter.Hunt(LongestRun, static () => false)
            ?? (Until(() => range.eventResultBG.activeSelf || range.trialsResultBG.activeSelf) ? LoggedError() : "The run did not end");
    }
}
