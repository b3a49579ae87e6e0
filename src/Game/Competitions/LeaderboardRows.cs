using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The rows of a leaderboard.</summary>
/// <param name="fill">Fills one row.</param>
/// <param name="clicked">Called when a row is clicked.</param>
public sealed class LeaderboardRows(Transform parent, Action<LeaderboardEntryObject, PlayerLeaderboardEntry> fill, Action<LeaderboardEntryObject> clicked)
{
    public const string Address = "Leaderboard Entry Prefab";
    private readonly List<LeaderboardEntryObject> rows = [];

    public int Count => rows.Count;
    public LeaderboardEntryObject? Last => rows.LastOrDefault();
    /// <summary>The local player's row, if it is listed.</summary>
    public LeaderboardEntryObject? PlayerRow => rows.Find(row => row.entryPlayfabId == PlayFabManager.instance.playerPlayFabID);

    public void Clear()
    {
        foreach (LeaderboardEntryObject row in rows) SceneObject.Destroy(row.sceneObject);
        rows.Clear();
    }

    /// <param name="gun">Its player's gun, if it is known by now.</param>
    public LeaderboardEntryObject Add(PlayerLeaderboardEntry entry, GunSlotData? gun = null)
    {
        LeaderboardEntryObject row = Assets.Instantiate(Address, parent).GetComponent<LeaderboardEntryObject>()!;
        row.transform.SetSiblingIndex(rows.Count);
        row.entryPlayfabId = entry.PlayFabId;
        fill(row, entry);
        row.ShowGun(gun);
        row.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => clicked(row));
        rows.Add(row);
        row.entryBGImg.color = row == PlayerRow ? UIManager.instance.top100BgColor : UIManager.instance.rankDefaultColor;
        return row;
    }
}
