/*
 * Measures the build contest as a player meets it. EnterGun first saves a gun and enters it,
 * because voting needs an entry; then Enter times the way to the contest page and on to the voting
 * page. The figures for logic, frames and garbage are taken on the voting page, after a warm-up.
 */
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Benchmarks;

/// <summary>The build contest: opening its page, and showing two guns to vote on.</summary>
internal static class ContestBenchmarks
{
    private const int WarmupFrames = 600;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame();
        // Must come before the pages are opened, or the vote buttons would not become usable.
        EnterGun(game);
        Enter("contest.enter", "Build contest Button", "Vote Button");
        Enter("contest.vote", "Vote Button", "Vote Left");
        // Draws 30 of the 600 frames, which is enough to warm up the drawing at less cost.
        for (int i = 0; i < WarmupFrames; i++) World.Frame(draw: i % 20 == 0);
        report.AddCpuTime("contest.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddFrameTime("contest.frame", () => { World.Frame(); window.Present(); }, 100);
        report.AddGarbage("contest.garbage", 5, static () => World.Frame()); // the countdown builds a new string every second

        // Taps button and waits for the element named there. The second call taps the very button
        // that the first waited for, so their order is fixed.
        void Enter(string name, string button, string there)
        {
            double begun = ThreadCpuClock.Seconds;
            game.Tap(button);
            game.Until(() => ScriptedInput.Find(there) is not null);
            // Three drawn frames belong to the time, so that work put off until the page is first
            // drawn counts too.
            for (int i = 0; i < 3; i++) World.Frame();
            report.Add(name, ThreadCpuClock.Seconds - begun, "s", 1);
        }
    }

    /// <summary>Only a player with an entry can vote.</summary>
    private static void EnterGun(BenchmarkGame game)
    {
        PlayFabManager online = PlayFabManager.instance;
        // Slot 0 of rack 0 is the one that the entry below names, so the save has to finish before
        // the entry is sent.
        Task<bool> saved = online.SaveGunRackData(0, new GunRackData { unlocked = true, gunSlotDatas = [GunBuild.Default(GunID.M1911).Save(0)] });
        game.Until(() => saved.IsCompleted);
        Task<CloudResult> entered = online.ExecuteCloudScriptAsync(FunctionNames.EnterContest,
            new() { ["rackIndex"] = 0, ["slotIndex"] = 0, ["name"] = "Dry Season", ["StatisticName"] = StatisticNames.Contest });
        game.Until(() => entered.IsCompleted);
    }
}
