using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>A leaderboard row with the gun that its player used.</summary>
public sealed class LeaderboardEntryObject : Component
{
    public const string Address = "Leaderboard Entry Prefab";
    private static readonly Color[] PodiumColors = [Color.Hex(0xFFC000u), Color.Hex(0x00C0FFu), Color.Hex(0xD66133u)];

    public Plate entryBGImg = null!;
    public SceneObject entryUIHolder = null!, pvpEventScoreDisplay = null!, weeklyEventRewardDisplay = null!;
    public Text entryRankText = null!, entryNameText = null!, entryPVPScoreText = null!, entryWeeklyScoreText = null!, entryRewardText = null!;
    public Image entryGunImage = null!;
    public string entryPlayfabId = "";
    public GunSlotData? entryGunSlotData;
    public Button entryButton = null!;

    /// <summary>Adds an empty row to a leaderboard.</summary>
    public static LeaderboardEntryObject Create(Transform parent, int rank)
    {
        LeaderboardEntryObject row = Assets.Instantiate(Address, parent).GetComponent<LeaderboardEntryObject>()!;
        row.ChangeBGColor(UIManager.instance.rankDefaultColor);
        row.ChangeEntryTextColor(rank);
        return row;
    }

    /// <summary>Marks the local player's row, and makes it open its gun.</summary>
    public void Initialize(string playerId, Action<LeaderboardEntryObject> clicked)
    {
        entryPlayfabId = playerId;
        if (playerId == PlayFabManager.instance.playerPlayFabID) ChangeBGColor(UIManager.instance.top100BgColor);
        entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => clicked(this));
    }

    private void ChangeBGColor(Color color) => entryBGImg.color = color;

    /// <summary>Fills a weekly leaderboard row. The top three are coloured; a rank or score of 0 is shown as a dash.</summary>
    public void ShowScore(int rank, string name, int score)
    {
        Show(rank, name, isDuel: false);
        entryWeeklyScoreText.text = score > 0 ? CompetitionText.NumberFormat(score) : "-";
        entryRewardText.text = rank > 0 ? CompetitionText.Medals(GameTables.Shipped.WeeklyEvents.GetRewardAmount(rank)) : "-";
    }

    /// <summary>Fills a PVP leaderboard row.</summary>
    public void ShowWins(int rank, string name, int wins)
    {
        Show(rank, name, isDuel: true);
        entryPVPScoreText.text = CompetitionText.NumberFormat(wins);
    }

    /// <summary>Sets the row's build and the icon of its gun.</summary>
    public void ShowGun(GunSlotData? build)
    {
        entryGunSlotData = build;
        entryGunImage.sprite = WeeklyLeaderboard.GetWeaponIcon(GunStage.ParseBuild(build).Gun);
    }

    private void Show(int rank, string name, bool isDuel)
    {
        (entryRankText.text, entryNameText.text) = (rank > 0 ? CompetitionText.NumberFormat(rank) : "-", name);
        ChangeEntryTextColor(rank);
        entryWeeklyScoreText.SetActive(!isDuel);
        weeklyEventRewardDisplay.SetActive(!isDuel);
        pvpEventScoreDisplay.SetActive(isDuel);
    }

    private void ChangeEntryTextColor(int rank)
    {
        Color color = rank is >= 1 and <= 3 ? PodiumColors[rank - 1] : Color.white;
        foreach (Text text in (Text[])[entryRankText, entryNameText, entryWeeklyScoreText, entryRewardText, entryPVPScoreText]) text.color = color;
    }
}
