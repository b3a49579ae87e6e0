using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Competitions;

/// <summary>Builds a leaderboard row.</summary>
internal static class LeaderboardRowTemplate
{
    public const float Height = 84;

    public static LeaderboardEntryObject Make(Transform? parent, bool own = false)
    {
        Button button = Widgets.BareButton(parent, nameof(LeaderboardEntryObject), ItemTile.Look, Style.ChipCut);
        button.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, Height);
        var row = button.sceneObject.AddComponent<LeaderboardEntryObject>();
        Plate plate = button.plate!;
        (row.entryButton, row.entryBGImg) = (button, Widgets.Add<Plate>(plate.transform, "Background").Filling());
        (row.entryBGImg.raycastTarget, row.entryBGImg.cut, row.entryBGImg.color) = (false, Style.ChipCut, Color.clear);
        PageWidgets.SelectionHighlight(plate).SetActive(own);
        RectTransform inside = Widgets.Group(plate.transform, "Entry").Filling();
        row.entryUIHolder = inside.sceneObject;
        TextStyle number = Style.Label with { size = 26, weight = FontWeight.SemiBold, tabularDigits = true };
        row.entryRankText = Widgets.Label(inside, "Rank", "-", number).DownLeft(26, 0, 0, 70);
        row.entryGunImage = PageWidgets.FittedImage(inside, "Gun").DownLeft(100, 10, 10, 150);
        row.entryNameText = Widgets.Label(inside, "Name", "-", Style.PlayerName with { size = 26 }).Filling(276, 0, 350, 0);
        row.entryWeeklyScoreText = Widgets.Label(inside, "Score", "-", number with { align = TextAlign.Right }).DownRight(184, 0, 0, 160);
        RectTransform reward = Widgets.Group(inside, "Reward").DownRight(26, 0, 0, 140), wins = Widgets.Group(inside, "Wins").DownRight(26, 0, 0, 200);
        (row.weeklyEventRewardDisplay, row.pvpEventScoreDisplay) = (reward.sceneObject, wins.sceneObject);
        row.entryRewardText = Widgets.Label(reward, "Medals", "-", number with { size = 24, align = TextAlign.Right }).Filling();
        row.entryPVPScoreText = Widgets.Label(wins, "Wins", "", number with { align = TextAlign.Right }).Filling();
        wins.sceneObject.SetActive(false);
        return row;
    }

    /// <summary>The label shown in place of an empty leaderboard.</summary>
    public static Text Unavailable(Transform board) => Widgets.Label(board, "Unavailable", "Leaderboard Unavailable",
        Style.Body with { align = TextAlign.Center, anchor = TextAnchor.Middle }, Style.Text2).Filling();
}
