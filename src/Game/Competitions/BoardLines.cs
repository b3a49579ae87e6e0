using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The rows of a leaderboard. Names and scores appear at once; each player's gun is loaded asynchronously.</summary>
/// <param name="recordKey">The user data key that holds a player's gun.</param>
/// <param name="readGun">Parses the gun from that record, which is untrusted input.</param>
/// <param name="fill">Fills one row.</param>
/// <param name="tapped">Called when a row is clicked.</param>
public sealed class BoardLines(Transform parent, string recordKey, Func<string, GunSlotData?> readGun,
    Action<LeaderboardEntryObject, PlayerLeaderboardEntry> fill, Action<LeaderboardEntryObject> tapped)
{
    public const string Address = "Leaderboard Entry Prefab";
    private readonly List<LeaderboardEntryObject> lines = [];

    /// <summary>A fallback key that holds only a gun id, for players without the record.</summary>
    public string? GunIdKey { get; init; }
    public int Count => lines.Count;
    public LeaderboardEntryObject? Last => lines.LastOrDefault();
    /// <summary>The local player's row, if it is listed.</summary>
    public LeaderboardEntryObject? Own => lines.Find(line => line.entryPlayfabId == PlayFabManager.instance.playerPlayFabID);

    public void Clear()
    {
        foreach (LeaderboardEntryObject line in lines) SceneObject.Destroy(line.sceneObject);
        lines.Clear();
    }

    public void Add(PlayerLeaderboardEntry entry)
    {
        LeaderboardEntryObject line = Assets.Instantiate(Address, parent).GetComponent<LeaderboardEntryObject>()!;
        line.transform.SetSiblingIndex(lines.Count);
        line.entryPlayfabId = entry.PlayFabId;
        fill(line, entry);
        line.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => tapped(line));
        lines.Add(line);
        line.entryBGImg.color = line == Own ? UIManager.instance.top100BgColor : UIManager.instance.rankDefaultColor;
        ShowGun(line).Forget("Fetching a leaderboard row's gun");
    }

    private async Task ShowGun(LeaderboardEntryObject line)
    {
        line.ShowGun(null);
        if (PlayFabManager.instance.session is not { } login) return;
        Reply<GetUserDataResult> reply = await login.GetUserData(line.entryPlayfabId, GunIdKey is null ? [recordKey] : [recordKey, GunIdKey]);
        if (!line.IsAlive()) return;
        if (!reply.Succeeded)
        {
            Log.Warning("CreateLeaderboardEntry failed to GetUserData: " + reply.Error.Message);
            return;
        }
        string key = reply.Result.Data.ContainsKey(recordKey) ? recordKey : GunIdKey ?? recordKey;
        if (reply.Result.Data.GetValueOrDefault(key)?.Value is not { } stored) return;
        line.ShowGun(key == recordKey ? readGun(stored) : new GunSlotData { gunSaveData = new() { gunID = stored } });
        Log.Info($"Successfully GetUserData in CreateLeaderboardEntry with {key}.");
    }
}
