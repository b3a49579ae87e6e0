using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The rows of a leaderboard. Names and scores appear at once; each player's gun is loaded asynchronously.</summary>
/// <param name="recordKey">The user data key that holds a player's gun.</param>
/// <param name="readGun">Parses the gun from that record, which is untrusted input.</param>
/// <param name="fill">Fills one row.</param>
/// <param name="clicked">Called when a row is clicked.</param>
public sealed class LeaderboardRows(Transform parent, string recordKey, Func<string, GunSlotData?> readGun,
    Action<LeaderboardEntryObject, PlayerLeaderboardEntry> fill, Action<LeaderboardEntryObject> clicked)
{
    public const string Address = "Leaderboard Entry Prefab";
    private readonly List<LeaderboardEntryObject> rows = [];

    /// <summary>A fallback key that holds only a gun id, for players without the record.</summary>
    public string? GunIdKey { get; init; }
    public int Count => rows.Count;
    public LeaderboardEntryObject? Last => rows.LastOrDefault();
    /// <summary>The local player's row, if it is listed.</summary>
    public LeaderboardEntryObject? PlayerRow => rows.Find(row => row.entryPlayfabId == PlayFabManager.instance.playerPlayFabID);

    public void Clear()
    {
        foreach (LeaderboardEntryObject row in rows) SceneObject.Destroy(row.sceneObject);
        rows.Clear();
    }

    public void Add(PlayerLeaderboardEntry entry)
    {
        LeaderboardEntryObject row = Assets.Instantiate(Address, parent).GetComponent<LeaderboardEntryObject>()!;
        row.transform.SetSiblingIndex(rows.Count);
        row.entryPlayfabId = entry.PlayFabId;
        fill(row, entry);
        row.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => clicked(row));
        rows.Add(row);
        row.entryBGImg.color = row == PlayerRow ? UIManager.instance.top100BgColor : UIManager.instance.rankDefaultColor;
        ShowGun(row).Forget("Fetching a leaderboard row's gun");
    }

    private async Task ShowGun(LeaderboardEntryObject row)
    {
        row.ShowGun(null);
        if (PlayFabManager.instance.session is not { } login) return;
        Reply<GetUserDataResult> reply = await login.GetUserData(row.entryPlayfabId, GunIdKey is null ? [recordKey] : [recordKey, GunIdKey]);
        if (!row.IsAlive()) return;
        if (!reply.Succeeded)
        {
            Log.Warning("CreateLeaderboardEntry failed to GetUserData: " + reply.Error.Message);
            return;
        }
        string key = reply.Result.Data.ContainsKey(recordKey) ? recordKey : GunIdKey ?? recordKey;
        if (reply.Result.Data.GetValueOrDefault(key)?.Value is not { } stored) return;
        row.ShowGun(key == recordKey ? readGun(stored) : new GunSlotData { gunSaveData = new() { gunID = stored } });
        Log.Info($"Successfully GetUserData in CreateLeaderboardEntry with {key}.");
    }
}
