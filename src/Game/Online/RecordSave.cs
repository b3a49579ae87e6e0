namespace Tolerance.Game.Online;

/// <summary>The saves of one record: never two at once, never an older one after a newer. A failed one is repeated.</summary>
internal sealed class RecordSave(PlayFabManager backend, string key)
{
    private const int Tries = 20, LongestPause = 30;
    private string? newest;
    private Task<bool>? running;

    /// <summary>True once this state, or a newer one, is stored.</summary>
    public Task<bool> Store(string json)
    {
        newest = json;
        if (running is null or { IsCompleted: true }) running = StoreNewest();
        return running;
    }

    /// <summary>What has not been stored yet no longer counts.</summary>
    public void GiveUp() => newest = null;

    private async Task<bool> StoreNewest()
    {
        string player = backend.playerPlayFabID;
        for (int failures = 0; newest is { } json && backend.playerPlayFabID == player;)
        {
            bool stored = await backend.UpdateUserData(key, json);
            if (stored && newest == json) return true;
            if (stored) continue;                       // a newer state has come meanwhile
            if (++failures == Tries) return false;
            if (failures == 1) backend.screen.ShowNotSavedYet(backend.diskIsFull);
            await Wait.RealSeconds(Math.Min(LongestPause, 1 << failures));
        }
        return false;
    }
}
