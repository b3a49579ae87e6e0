using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Why a client claims currency. The member's name is sent as the "reason" argument of "AddCurrency".</summary>
public enum CurrencyReason
{
    /// <summary>A tier of an achievement: "achievementId" and "tier", counted from 0.</summary>
    Achievement,
    /// <summary>The reward for the day's missions.</summary>
    DailyMissions,
    /// <summary>The first screenshot shared.</summary>
    FirstShare,
    /// <summary>The bonus for doubling the supply drop just claimed.</summary>
    SupplyDropDoubled,
    /// <summary>Votes for a new player.</summary>
    FirstVotes,
}

/// <summary>Currency claims. The client sends a reason and an amount; the server verifies that this amount is owed.</summary>
internal sealed class Rewards(GameTables tables)
{
    private delegate (string Currency, int Amount)? Debt(FunctionContext c, string currency);

    public void AddTo(Title title)
    {
        var debts = new Dictionary<CurrencyReason, Debt>
        {
            [CurrencyReason.Achievement] = (c, _) => new AchievementRewards(tables).Claim(c) is { } gold ? (CurrencyCodes.Gold, gold) : null,
            [CurrencyReason.DailyMissions] = DailyMissions,
            [CurrencyReason.FirstShare] = FirstShare,
            [CurrencyReason.SupplyDropDoubled] = (c, _) => Gold(SupplyDrops.Double(c.Player), tables.Exchanges.Clips.DoubleSupplyDropGold),
            [CurrencyReason.FirstVotes] = FirstVotes,
        };
        title.Functions[FunctionNames.AddCurrency] = c =>
        {
            string currency = c.Arguments.Text("currency");
            int amount = c.Arguments.Number("amount", min: 1);
            if (!Enum.TryParse(c.Arguments.Text("reason"), out CurrencyReason reason)) return c.Refuse(RefusalCode.Unknown, "There is no such reason");
            if (IsPaid(c, reason)) return c.Refuse(RefusalCode.AlreadyPaid, "That has been paid");
            if (!debts.TryGetValue(reason, out Debt? debt) || debt(c, currency) is not { } owed || owed != (currency, amount))
                return c.Refuse(RefusalCode.NotAllowed, "That is not owed");
            return new JsonObject { ["Balance"] = c.Player.Wallet.Add(currency, amount) };
        };
    }

    /// <summary>Detects a repeated claim from a client that lost the response or quit before saving it.</summary>
    private static bool IsPaid(FunctionContext c, CurrencyReason reason) => reason switch
    {
        CurrencyReason.Achievement => AchievementRewards.HasPaid(c),
        CurrencyReason.DailyMissions => HasPaidMissions(c.Player),
        CurrencyReason.FirstShare or CurrencyReason.FirstVotes => c.Player.Count(reason.ToString()) is not null,
        _ => false,
    };

    public static bool HasPaidMissions(Player player) => player.CountIn(Period.Day, nameof(DailyMissions)) > 0;

    private (string, int)? DailyMissions(FunctionContext c, string currency)
    {
        if (tables.Missions.Missions.Count(mission => VerifiedProgress.Today(c.Player, mission.Deed) >= mission.RequiredAmount)
            < tables.Missions.RequiredMissions)
            return null;
        if (!c.Player.OncePer(Period.Day, nameof(DailyMissions))) return null;
        VerifiedProgress.Record(c.Player, TrackedAction.FinishMissions);
        return (CurrencyCodes.Gold, tables.Missions.GoldReward);
    }

    private (string, int)? FirstShare(FunctionContext c, string currency)
    {
        c.Player.Data.Write(RecordKeys.FirstSharedBonus, "false");
        return Gold(c.Player.Once("FirstShare"), tables.Wallet.Bonuses.FirstShareBonusGold);
    }

    private (string, int)? FirstVotes(FunctionContext c, string currency)
    {
        c.Player.Data.Write(RecordKeys.FirstFreeVotesGot, "true");
        return c.Player.Once("FirstVotes") ? (CurrencyCodes.Votes, tables.Wallet.NewAccount.FirstFreeVotes) : null;
    }

    private static (string, int)? Gold(bool owed, int amount) => owed ? (CurrencyCodes.Gold, amount) : null;
}
