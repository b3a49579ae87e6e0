/*
 * Reports what the build contest costs: opening the page, going on to the vote, and then staying
 * there. The gun is saved and entered through the online services before the first tap, since the
 * vote is open only to entrants. Each later step starts on the page where the last one ended, so
 * the calls in Run cannot change places.
 */
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Online;

namespace Tolerance.Benchmarks;

/// <summary>The build contest: opening its page, and showing two guns to vote on.</summary>
internal static class ContestMeasures
{
    private const int Settling = 600;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        EnterGun(game);
        Enter("contest.enter", "Build contest Button", "Vote Button");
        Enter("contest.vote", "Vote Button", "Vote Left");
        // Runs before the steady figures, so that they leave out the one-time work of showing the
        // two guns.
        for (int i = 0; i < Settling; i++) World.Frame(draw: i % 20 == 0);
        report.AddWork("contest.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddPicture("contest.frame", () => { World.Frame(); window.Present(); }, 100);
        report.AddGarbage("contest.garbage", 5, static () => World.Frame()); // the countdown builds a new string every second

        // Reports seconds against a limit of 1, counted from before the tap until three frames
        // after the awaited element is found.
        void Enter(string name, string button, string there)
        {
            // WorkClock counts work and not waiting, so the answer time of the backend weighs
            // little here.
            double begun = WorkClock.Seconds;
            game.Tap(button);
            game.Until(() => ScriptedInput.Find(there) is not null);
            for (int i = 0; i < 3; i++) World.Frame();
            report.Add(name, WorkClock.Seconds - begun, "s", 1);
        }
    }

    /// <summary>Only a player with an entry can vote.</summary>
    private static void EnterGun(PlayedGame game)
    {
        PlayFabManager online = PlayFabManager.instance;
        // Rack 0 gets a single gun, in slot 0, which the entry then refers to by its two indices
        // and not by its content.
        Task<bool> saved = online.SaveGunRackData(0, new GunRackData { unlocked = true, gunSlotDatas = [GunBuild.AsNew(GunID.M1911).Save(0)] });
        // The save completes only while the game runs on, so Until steps frames instead of
        // blocking on the task.
        game.Until(() => saved.IsCompleted);
        Task<CloudAnswer> entered = online.ExecuteCloudScriptAsync(FunctionNames.EnterContest,
            new() { ["rackIndex"] = 0, ["slotIndex"] = 0, ["name"] = "Dry Season", ["StatisticName"] = StatisticNames.Contest });
        game.Until(() => entered.IsCompleted);
    }
}
