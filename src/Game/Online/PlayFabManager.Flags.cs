using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>One-time and daily player flags.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>The gold for the first shared screenshot is unclaimed.</summary>
    public bool sharedBonus { get; private set; }
    /// <summary>The first votes have been given.</summary>
    public bool firstTimeFreeVotesReceived { get; private set; }
    /// <summary>The first supply drop, which pays double, is unclaimed.</summary>
    public bool firstSupplyDrop { get; private set; }
    /// <summary>Weekly events and the contest are unlocked; this is permanent.</summary>
    public bool EventUnlocked { get; private set; }

    public event Action? FlagsChanged;

    /// <summary>Claims the gold for the first shared screenshot. True if this call paid it.</summary>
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

    /// <summary>Events unlock with the shop; the tutorial calls this when it unlocks the shop.</summary>
    public void CheckForEventUnlock(bool shopLocked)
    {
        if (!shopLocked && !EventUnlocked) UnlockEvents();
    }

    /// <summary>Reads whether today's extra votes are unclaimed; null if the request failed.</summary>
    public async Task<bool?> CheckForVoteBooster()
    {
        if (session is not { } login) return null;
        Reply<GetUserDataResult> reply = await login.GetUserData(null, RecordKeys.VoteBoostAvailable);
        if (!reply.Succeeded) Log.Warning(reply.Error.Report());
        if (!reply.Succeeded || login != session) return null;
        string? text = reply.Result.Data.GetValueOrDefault(RecordKeys.VoteBoostAvailable)?.Value;
        return text is null || bool.TryParse(text, out bool available) && available;
    }

    /// <summary>Claims today's extra votes. True on success.</summary>
    public async Task<bool> OnVoteBoosted()
    {
        if (await WatchAdGetVotes() == 0) return false;
        CacheRecord(RecordKeys.VoteBoostAvailable, "false"); // as the service has stored it
        return true;
    }

    private async Task ReadFlags()
    {
        CheckFirstSharedBonus();
        CheckFirstSupplyDrop();
        EventUnlocked = Flag(RecordKeys.EventUnlocked, EventUnlocked, absent: false);
        StoreIfMissing(RecordKeys.EventUnlocked, "false");
        StoreIfMissing(RecordKeys.FreeCrate, "true"); // already now, or a player who quits in the tutorial would never get it
        Log.Info("TASK: checkforeventunlock completed");
        await CheckFirstFreeVotesReceived();
        FlagsChanged?.Invoke();
    }

    private void CheckFirstSharedBonus()
    {
        sharedBonus = Flag(RecordKeys.FirstSharedBonus, sharedBonus, absent: true);
        StoreIfMissing(RecordKeys.FirstSharedBonus, "true");
        Log.Info("TASK: checkfirstsharedbonus completed");
    }

    private void CheckFirstSupplyDrop()
    {
        firstSupplyDrop = Flag(RecordKeys.FirstSupplyDrop, firstSupplyDrop, absent: false);
        Log.Info($"System Check Supply Drop: {firstSupplyDrop}");
    }

    /// <summary>The service grants the votes and sets the flag in one transaction.</summary>
    private async Task CheckFirstFreeVotesReceived()
    {
        int votes = GameTables.Shipped.Wallet.NewAccount.FirstFreeVotes;
        firstTimeFreeVotesReceived = Flag(RecordKeys.FirstFreeVotesGot, firstTimeFreeVotesReceived, absent: false)
            || await PlayerDataManager.instance.AddPlayerVoteCurrency(votes, CurrencyReason.FirstVotes) != ClaimResult.Failed;
        Log.Info("TASK: checkfirstfreevotesreceived completed");
    }

    private bool Flag(string key, bool unreadable, bool absent) =>
        !userData.TryGetValue(key, out string? text) ? absent : bool.TryParse(text, out bool value) ? value : unreadable;

    private void StoreIfMissing(string key, string value)
    {
        if (!userData.ContainsKey(key)) SaveRecord(key, value).Forget("Saving " + key);
    }

    /// <summary>Unlocks the events if the player has a gun of the required level. The current login's inventory must be loaded.</summary>
    private void UnlockEventsIfEarned()
    {
        if (EventUnlocked || !PlayerDataManager.instance.HasGunOfLevel(GameTables.Shipped.WeeklyEvents.WeeklyEventUnlockGunLvlReq)) return;
        UnlockEvents();
    }

    private void UnlockEvents()
    {
        EventUnlocked = true;
        FlagsChanged?.Invoke();
        SaveRecord(RecordKeys.EventUnlocked, "true").Forget("Unlocking the events");
    }
}
