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

    public int Count => lines.Count;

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
        ShowGun(line).Forget("Reading the gun of a leaderboard's line");
    }

    private async Task ShowGun(LeaderboardEntryObject line)
    {
        line.ShowGun(null);
        if (PlayFabManager.instance.session is not { } login) return;
        Reply<GetUserDataResult> reply = await login.GetUserData(line.entryPlayfabId, recordKey);
        if (!line.IsAlive()) return;
        if (!reply.Succeeded) Log.Warning("The gun of a leaderboard's line could not be read: " + reply.Error.Report());
        else if (reply.Result.Data.GetValueOrDefault(recordKey)?.Value is { } record) line.ShowGun(readGun(record));
    }
}
