using Tolerance.Backend.Functions;
namespace Tolerance.Game.Online;

/// <summary>What happens once in a player's life, or once a day.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>The gold for the first picture shared is still to be paid.</summary>
    public bool sharedBonus { get; private set; }
    /// <summary>The first votes have been given.</summary>
    public bool firstTimeFreeVotesReceived { get; private set; }
    /// <summary>The first supply drop, which is a double one, is still to come.</summary>
    public bool firstSupplyDrop { get; private set; }
    /// <summary>Today's extra votes have not been fetched yet.</summary>
    public bool hasVoteBooster { get; private set; }
    /// <summary>Weekly events and the contest are open to this player. Once open, they stay so.</summary>
    public bool EventUnlocked { get; private set; }

    public event Action? FlagsChanged;

    /// <summary>The first picture was shared: asks for its gold. True if it was paid just now.</summary>
    public async Task<bool> UpdateFirstSharedBonus()
    {
        ClaimResult claim = await PlayerDataManager.instance.AddPlayerGold(GameTables.Shipped.Wallet.Bonuses.FirstShareBonusGold, CurrencyReason.FirstShare);
        if (claim == ClaimResult.Failed) return false;
        sharedBonus = false;
        FlagsChanged?.Invoke();
        return claim == ClaimResult.Paid;
    }

    public void UpdateFirstSupplyDrop()
    {
        firstSupplyDrop = false;
        FlagsChanged?.Invoke();
        SaveRecord(RecordKeys.FirstSupplyDrop, "false").Forget("Saving the first supply drop");
    }

    /// <summary>Events follow the shop: the first-time guide calls this when it opens it.</summary>
    public void CheckForEventUnlock(bool shopLocked)
    {
        if (!shopLocked && !EventUnlocked) UnlockEvents();
    }

    /// <summary>Fetches today's extra votes. True if they were given.</summary>
    public async Task<bool> OnVoteBoosted()
    {
        if (await WatchAdGetVotes() == 0) return false;
        hasVoteBooster = false;   // used up by the same step that paid
        FlagsChanged?.Invoke();
        return true;
    }

    private async Task ReadFlags()
    {
        CheckFirstSharedBonus();
        CheckFirstSupplyDrop();
        CheckForVoteBooster();
        EventUnlocked = Flag(RecordKeys.EventUnlocked, absent: false);
        Log.Info("TASK: checkforeventunlock completed");
        await CheckFirstFreeVotesReceived();
        FlagsChanged?.Invoke();
    }

    private void CheckFirstSharedBonus()
    {
        sharedBonus = Flag(RecordKeys.FirstSharedBonus, absent: true);
        Log.Info("TASK: checkfirstsharedbonus completed");
    }

    private void CheckFirstSupplyDrop()
    {
        firstSupplyDrop = Flag(RecordKeys.FirstSupplyDrop, absent: false);
        Log.Info($"System Check Supply Drop: {firstSupplyDrop}");
    }

    private void CheckForVoteBooster() => hasVoteBooster = Flag(RecordKeys.VoteBoostAvailable, absent: true);

    /// <summary>The votes and the note that they were given come in one step.</summary>
    private async Task CheckFirstFreeVotesReceived()
    {
        int votes = GameTables.Shipped.Wallet.NewAccount.FirstFreeVotes;
        firstTimeFreeVotesReceived = Flag(RecordKeys.FirstFreeVotesGot, absent: false)
            || await PlayerDataManager.instance.AddPlayerVoteCurrency(votes, CurrencyReason.FirstVotes) != ClaimResult.Failed;
        Log.Info("TASK: checkfirstfreevotesreceived completed");
    }

    private bool Flag(string key, bool absent) => userData.TryGetValue(key, out string? text) && bool.TryParse(text, out bool value) ? value : absent;

    /// <summary>Opens the events to whoever has a gun of the level they ask for. It needs the inventory of this very login.</summary>
    private void OpenEventsIfEarned()
    {
        if (EventUnlocked || !PlayerDataManager.instance.HasGunOfLevel(GameTables.Shipped.WeeklyEvents.WeeklyEventUnlockGunLvlReq)) return;
        UnlockEvents();
    }

    private void UnlockEvents()
    {
        EventUnlocked = true;
        FlagsChanged?.Invoke();
        SaveRecord(RecordKeys.EventUnlocked, "true").Forget("Opening the events");
    }
}
