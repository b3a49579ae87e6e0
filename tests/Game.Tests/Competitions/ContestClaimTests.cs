/*
 * Plays a whole contest against the backend under one kind of failure: enter a gun, vote for a
 * rival, claim a tier and settle after the contest has ended. Claim sends a cloud call with the
 * failure planted around it, repeats it where a player would, and refreshes the wallet. Change
 * opens the backend's store directly to set up or check what the client cannot. Balances are read
 * before and after a claim, and the differences show whether it was counted twice.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;
using Tolerance.Game.Tests.Online;

namespace Tolerance.Game.Tests.Competitions;

/// <summary>Each vote, reward and settlement counts exactly once, whatever fails between client and backend.</summary>
public sealed class ContestClaimTests
{
    /// <summary>
    /// Refused is reported to the caller, who has to ask again. The two lost kinds are left to the
    /// client's own repeats, and GameEnded restarts the game while the request is under way.
    /// </summary>
    public enum Failure { None, Refused, RequestLost, AnswerLost, GameEnded }

    private static readonly JsonObject tier = new() { ["tier"] = 0, ["currencies"] = new JsonObject { ["CS"] = 500, ["GD"] = 10 } };

    [Theory, InlineData(Failure.None), InlineData(Failure.Refused), InlineData(Failure.RequestLost),
        InlineData(Failure.AnswerLost), InlineData(Failure.GameEnded)]
    public void Every_claim_counts_once(Failure failure)
    {
        using var game = new OnlineGame();
        game.LogIn();
        game.Faults.TimeoutSeconds = 1;
        string self = game.Online.playerPlayFabID, rival = "";
        // EnterContest names rack 0 and slot 0, so a gun has to be saved there first.
        Assert.True(game.Get(game.Online.UpdateUserData("Rack_0", new GunRackData { gunSlotDatas = [GunBuild.Default(GunID.APC).Save(0)] }.ToJson())));
        Claim("EnterContest", new() { ["rackIndex"] = 0, ["slotIndex"] = 0, ["name"] = "Dry Season", ["StatisticName"] = StatisticNames.Contest });
        Change(t =>
        {
            // The player's 12 points decide which tiers the settlement pays, while the rival's 3
            // are the base for counting votes.
            t.FindPlayer(self)!.Statistics.Set(StatisticNames.Contest, 12);
            Player other = t.AddPlayer("Rival");
            other.Statistics.Set(StatisticNames.Contest, 3);
            rival = other.Id;
        });
        // Gold and Cash return the wallet's last known amounts, which are current because Claim
        // ends with a refresh.
        int Gold() => game.Wallet.lastUpdatedGoldAmt;
        int Cash() => game.Wallet.lastUpdatedCashAmt;
        (int gold, int cash) = (Gold(), Cash());

        Claim("UpvoteGun", new() { ["PlayFabId"] = rival, ["StatisticName"] = StatisticNames.Contest });
        // The votes given are what is missing from 5. One vote brings 2 gold and lifts the rival
        // from 3 to 4; two votes bring 4 gold and lift it to 5. Client and backend must agree on
        // the same number.
        int given = 5 - game.Wallet.lastUpdatedVoteCurrencyAmt;
        Assert.InRange(given, 1, failure == Failure.GameEnded ? 2 : 1); // after a restart the player casts a new vote
        Assert.Equal(gold + 2 * given, Gold());
        Change(t => Assert.Equal(3 + given, t.FindPlayer(rival)!.Statistics.Get(StatisticNames.Contest)));

        gold = Gold();
        Claim("grantMultipleCurrencies", tier);
        // The tier pays once even when the game ended during the first request and the same claim
        // was sent again.
        Assert.Equal((gold + 10, cash + 500), (Gold(), Cash()));

        Clock.Move(TimeSpan.FromDays(20));
        // The restart and new login let the client find the contest over after 20 days.
        game.Restart();
        Enter();
        (gold, cash) = (Gold(), Cash());
        Claim("SettleContest", []);
        // The second of four tiers, plus any that later simulated votes unlocked.
        Assert.Contains((Cash() - cash, Gold() - gold), new[] { (800, 20), (1900, 50), (3500, 100) });
        Change(t => Assert.Null(t.FindPlayer(self)!.Data["BuildContestGun"]));

        // Retries like a player would: after a refusal, and after a restart.
        void Claim(string function, JsonObject arguments)
        {
            // The arguments are cloned for each request, because the same call may be sent twice
            // and the tier object is shared by all cases.
            Task<CloudResult> Ask() => game.Online.ExecuteCloudScriptAsync(function, (JsonObject)arguments.DeepClone());
            if (failure == Failure.GameEnded)
            {
                // The request is started but not awaited, so the restart cuts it off. The call
                // further down then sends it a second time.
                Ask().Forget();
                game.Restart();
                Enter();
            }
            else if (failure != Failure.None)
                game.Faults.Plan(function, failure switch { Failure.Refused => FaultKind.Refuse,
                    Failure.RequestLost => FaultKind.LoseRequest, _ => FaultKind.LoseResponse },
                    times: failure == Failure.Refused || function == "SettleContest" ? 1 : 3);
            // A refused call must succeed at the second attempt. After other failures the result
            // is not checked here but by the balances that follow.
            if (!game.Get(Ask()).Succeeded && failure == Failure.Refused) Assert.True(game.Get(Ask()).Succeeded);
            Assert.True(game.Get(game.Wallet.UpdateCurrencyUI()));
        }
        void Enter()
        {
            // The rest of the test needs a logged-in player, so this waits for the event that
            // shows the menu.
            game.Online.Initialize();
            game.Until("ShowMenuAfterLogin");
        }
        void Change(Action<Transaction> work)
        {
            using Store store = Store.Open(game.Folder, GameTitle.Create(GameTables.Shipped), Clock.UtcNow);
            store.Write(Clock.UtcNow, t => { work(t); return true; });
        }
    }
}
