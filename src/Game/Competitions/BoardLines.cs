using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The lines of a leaderboard. Names and numbers are there at once; each owner's gun follows when his record has been read.</summary>
/// <param name="recordKey">The record in which the owners keep their gun.</param>
/// <param name="readGun">Finds the gun in such a record. Whatever somebody has stored is tried.</param>
/// <param name="fill">Writes one line.</param>
/// <param name="tapped">The player wants to see the gun of a line.</param>
public sealed class BoardLines(Transform parent, string recordKey, Func<string, GunSlotData?> readGun,
    Action<LeaderboardEntryObject, PlayerLeaderboardEntry> fill, Action<LeaderboardEntryObject> tapped)
{
    public const string Address = "Leaderboard Entry Prefab";
    private readonly List<LeaderboardEntryObject> lines = [];

    /// <summary>Where owners without the record may have left the bare id of their gun.</summary>
    public string? GunIdKey { get; init; }
    public int Count => lines.Count;
    public LeaderboardEntryObject? Last => lines.LastOrDefault();
    /// <summary>The player's own line, if it is among these.</summary>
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
        ShowGun(line).Forget("Reading the gun of a leaderboard's line");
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
