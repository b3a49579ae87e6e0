using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Why a client may ask for currency. The name travels as the "reason" of "AddCurrency".</summary>
public enum CurrencyReason
{
    /// <summary>A tier of an achievement: "achievementId" and "tier", counted from 0.</summary>
    Achievement,
    /// <summary>The reward for the day's missions.</summary>
    DailyMissions,
    /// <summary>The first picture shared.</summary>
    FirstShare,
    /// <summary>The second half of a supply drop just claimed.</summary>
    SupplyDropDoubled,
    /// <summary>Votes for a new player.</summary>
    FirstVotes,
}

/// <summary>Currency that the client asks for. It names the reason and the amount; the server knows what it owes.</summary>
internal sealed class Rewards(GameTables tables)
{
    private const int MostKillsADuel = 3;

    private delegate (string Currency, int Amount)? Debt(FunctionContext c, string currency);

    public void AddTo(Title title)
    {
        var debts = new Dictionary<CurrencyReason, Debt>
        {
            [CurrencyReason.Achievement] = Achievement,
            [CurrencyReason.DailyMissions] = DailyMissions,
            [CurrencyReason.FirstShare] = FirstShare,
            [CurrencyReason.SupplyDropDoubled] = (c, _) => Gold(SupplyDrops.Double(c.Player), tables.Exchanges.Clips.DoubleSupplyDropGold),
            [CurrencyReason.FirstVotes] = FirstVotes,
        };
        title.Functions["AddCurrency"] = c =>
        {
            string currency = c.Arguments.Text("currency");
            int amount = c.Arguments.Number("amount", min: 1);
            if (!Enum.TryParse(c.Arguments.Text("reason"), out CurrencyReason reason)) return c.Refuse("There is no such reason");
            if (!debts.TryGetValue(reason, out Debt? debt) || debt(c, currency) is not { } owed || owed != (currency, amount))
                return c.Refuse("That is not owed");
            return new JsonObject { ["Balance"] = c.Player.Wallet.Add(currency, amount) };
        };
    }

    /// <summary>Tiers are paid in order. What the server can count itself must also have been reached.</summary>
    private (string, int)? Achievement(FunctionContext c, string currency)
    {
        string id = c.Arguments.Text("achievementId");
        int tier = c.Arguments.Number("tier");
        if (tables.Achievements.AchievementDataList.FirstOrDefault(a => a.AchievementId == id) is not { } achievement) return null;
        string paid = "Achievement:" + id;
        if (tier != (c.Player.Count(paid) ?? 0) || tier >= achievement.AchievementTierDetails.Count) return null;
        AchievementTierEntry details = achievement.AchievementTierDetails[tier];
        if (Counted(c.Player, achievement) is { } count && count < details.TierRequirement) return null;
        c.Player.SetCount(paid, tier + 1);
        return (CurrencyCodes.Gold, details.TierReward);
    }

    /// <summary>How far the player is, for achievements that follow from what the server holds.</summary>
    private static int? Counted(Player player, AchievementEntry achievement) => achievement.EventType switch
    {
        AchievementEventType.Votes => Deeds.Ever(player, Deed.Vote),
        AchievementEventType.PlayEvent => Deeds.Ever(player, Deed.EnterEvent),
        AchievementEventType.GunCrate => Deeds.Ever(player, Deed.OpenCrate),
        AchievementEventType.SupplyCrate => Deeds.Ever(player, Deed.ClaimSupplyDrop),
        AchievementEventType.DailyMission => Deeds.Ever(player, Deed.FinishMissions),
        AchievementEventType.HeadshotKill => Deeds.Ever(player, Deed.EnterDuel) * MostKillsADuel,
        AchievementEventType.WinPVP => player.Statistics.Get(StatisticNames.Duels) ?? 0,
        AchievementEventType.GunCollection =>
            player.Items.Find(CatalogNames.Guns, achievement.AchievementId.Split('_')[0].ToUpperInvariant()) is { } gun ? GunCards.Read(gun).Level : 0,
        AchievementEventType.Camo => player.Items.All().Count(item => item.CatalogVersion == CatalogNames.Camos),
        // The empty red dot and the empty scope count as one.
        AchievementEventType.Reticle => player.Items.All().Where(item => item.CatalogVersion == CatalogNames.Reticles)
            .DistinctBy(item => item.ItemId.EndsWith("_BLANK", StringComparison.Ordinal) ? "BLANK" : item.ItemId).Count(),
        _ => null,
    };

    private (string, int)? DailyMissions(FunctionContext c, string currency)
    {
        if (tables.Missions.Missions.Count(mission => Deeds.Today(c.Player, mission.Deed) >= mission.RequiredAmount) < tables.Missions.RequiredMissions) return null;
        if (!c.Player.OncePer(Period.Day, "DailyMissions")) return null;
        Deeds.Note(c.Player, Deed.FinishMissions);
        return (CurrencyCodes.Gold, tables.Missions.GoldReward);
    }

    private (string, int)? FirstShare(FunctionContext c, string currency)
    {
        c.Player.Data.Write("firstSharedBonus", "false");
        return Gold(c.Player.Once("FirstShare"), tables.Wallet.Bonuses.FirstShareBonusGold);
    }

    private (string, int)? FirstVotes(FunctionContext c, string currency)
    {
        c.Player.Data.Write("firstFreeVotesGot", "true");
        return c.Player.Once("FirstVotes") ? (CurrencyCodes.Votes, tables.Wallet.NewAccount.FirstFreeVotes) : null;
    }

    private static (string, int)? Gold(bool owed, int amount) => owed ? (CurrencyCodes.Gold, amount) : null;
}
