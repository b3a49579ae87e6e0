/*
 * Stages the weekly event and duel screens in fixed states, without a running event behind them.
 * Weekly builds the weekly page with its banners and leaderboard, and the other weekly views call
 * it first and then switch panels on or off. Duels does the same for the duel page, and DuelBoard
 * opens the leaderboard on top of it. Texts, scores and timers are written straight into the
 * controls, while event names, maps and prizes come from GameTables.Shipped.
 */
using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Finishes;
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Events;
using Tolerance.Content.Screens.Shop;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

internal static class EventStand
{
    /// <summary>
    /// Ordered from best to worst, because the boards take rank from the position in this array.
    /// </summary>
    private static readonly (string Name, GunID Gun, int Score)[] Rivals =
    [
        ("Marrow & Pine", GunID.SVD, 418_400), ("northern_lathe_company_of_old", GunID.M4, 388_050), ("Ösgard", GunID.AK, 361_900), ("BrassKettle", GunID.SCAR, 344_150), ("SlowFuse", GunID.MCX, 331_700),
        ("TinWhistle", GunID.M2010, 318_250), ("Halfmoon", GunID.MP5, 309_400),
    ];

    /// <summary>
    /// Loads a PNG embedded in this assembly. The name must match a resource under Pictures, since
    /// a missing one gives a null stream and fails on its first use.
    /// </summary>
    private static Sprite Picture(string name)
    {
        using Stream stream = typeof(EventStand).Assembly.GetManifestResourceStream($"Pictures/{name}.png")!;
        var file = new byte[stream.Length];
        // A single Read may return fewer bytes than asked for. ReadExactly fills the whole array
        // or throws.
        stream.ReadExactly(file);
        return new Sprite(PixelTexture.Read(file));
    }

    /// <summary>The middle of a picture, in the proportions of its place.</summary>
    private static Sprite Cut(string name, float aspect)
    {
        Sprite whole = Picture(name);
        // Keeps the full width and works out which share of the height fits the aspect. A picture
        // of 1000 by 500 at aspect 4 gives 1000 / 4 / 500 = 0.5, so v runs from 0.25 to 0.75. The
        // picture must not be wider in proportion than its place, or the range would leave 0 to 1.
        float height = whole.size.X / aspect / whole.size.Y;
        return new Sprite(whole.texture!) { uvMin = new(0, 0.5f - height / 2), uvMax = new(1, 0.5f + height / 2) };
    }

    /// <summary>
    /// Fills a score row. The gun is shown as a new, uncustomised build saved for slot 0.
    /// </summary>
    private static void Fill(LeaderboardEntryObject row, int rank, string name, GunID gun, int score, int medals)
    {
        row.ShowScore(rank, name, score, medals);
        row.ShowGun(GunBuild.AsNew(gun).Save(0));
    }

    /// <summary>
    /// Builds the page that the weekly views share and returns it, so that a caller can change
    /// panels afterwards.
    /// </summary>
    private static WeeklyEventUIController Weekly()
    {
        Stand.Begin(balances: false);
        Stand.Room();
        var page = new SceneObject("Weekly Event").AddComponent<WeeklyEventUIController>();
        WeeklyScreen.Build(page);
        Stand.Follow(page.weeklyEventCanvas);
        (page.eventTimerText.text, page.medalsText.text, page.displayEventTotalScore.text) = ("2d 6h", Util.MEDAL_SPRITE + " 3,150", "Total Score: 24,310");
        WeeklyEventTable table = GameTables.Shipped.WeeklyEvents;
        // The index picks both the table entry and the picture, so each event listed in the first
        // variation needs an EVENT_ picture of the same number. The scores of events 0 and 1 add
        // up to the total above: 12,450 + 11,860 = 24,310.
        foreach (int index in table.Variations[0])
        {
            WeeklyEventBannerDisplay banner = WeeklyScreen.Banner(page);
            (banner.eventBannerImage.sprite, banner.eventBannerTitle.text) = (Cut($"EVENT_{index}", 636f / 162), table.Events[index].EventName);
            (banner.eventBannerScore.text, banner.eventBannerFreeEntryText.text) = (index == 0 ? "12,450" : index == 1 ? "11,860" : "0", index == 1 ? "1 free entry" : "2 free entries");
        }
        int[] medals = [2500, 2000, 1500, 1000, 1000, 1000, 1000];
        // Shows the first five rivals only; i + 1 is the rank, and medals is read at the same
        // position.
        for (int i = 0; i < 5; i++) Fill(BoardRow.Make(page.leaderboardContentPanel), i + 1, Rivals[i].Name, Rivals[i].Gun, Rivals[i].Score, medals[i]);
        // The rows were just added to the panel, so this entry is moved behind them to stay at the
        // end of the list.
        page.showMoreEntries.transform.SetAsLastSibling();
        // The player's own row is a separate object outside the loop. Its score has to agree with
        // the total shown at the top.
        Fill(page.playerEntryObj, 514, "Copper_Ridge_41", GunID.M4, 24_310, 50);
        return page;
    }

    public static void WeeklyList() => Weekly();
    public static void WeeklyDetails()
    {
        WeeklyEventUIController page = Weekly();
        // List and details share the page, so the list is hidden before the details are shown.
        page.eventListHolder.SetActive(false);
        page.eventDisplayHolder.SetActive(true);
        // Event 2 scored 0 in the banners, which is why the details say the same. The picture is
        // cut again because this banner is taller, 200 instead of 162.
        EventEntry entry = GameTables.Shipped.WeeklyEvents.Events[2];
        page.eventDisplayBanner.sprite = Cut("EVENT_2", 636f / 200);
        (page.eventNameText.text, page.eventScoreText.text, page.eventDescText.text) = (entry.EventName, "Score: 0", entry.EventObjectiveDesc);
        (page.eventTimeLimitDesc.text, page.eventRangeDesc.text, page.eventConditionDesc.text, page.eventBonusDesc.text) = ($"{entry.EventTimeLimit} seconds", entry.EventRangeDesc, entry.EventConditionDesc, entry.EventBonusDesc);
        page.remainingFreeEntriesText.text = "Remaining free entries today: 2";
    }
    public static void WeeklyClaim()
    {
        WeeklyEventUIController page = Weekly();
        page.eventListHolder.SetActive(false);
        page.claimPanelObj.SetActive(true);
        (page.claimRewardPageTitle.text, page.claimRewardDescText.text) = ("Event finished", $"You placed <color=#00CCFF>#4</color>\n{Util.MEDAL_SPRITE} 1,000");
        // Copies the style with only the size changed, leaving its other settings as the screen
        // built them.
        page.claimRewardDescText.style = page.claimRewardDescText.style with { size = 38 };
    }
    public static void WeeklyInfo() => Weekly().weeklyEventInfoBG.SetActive(true);
    public static void DuelBoard()
    {
        // Has to come first: it adds the PVPEventManager that is read from instance on the next
        // line.
        Duels();
        PVPEventManager duels = PVPEventManager.instance;
        duels.leaderboardPanel.SetActive(true);
        // Wins fall by 23 a rank, from 412 down to 412 - 6 * 23 = 274 for the seventh, which stays
        // above the player's 34.
        for (int i = 0; i < Rivals.Length; i++) Wins(BoardRow.Make(duels.leaderboardEntryParent), i + 1, Rivals[i].Name, Rivals[i].Gun, 412 - i * 23);
        Wins(duels.playerEntryObj, 288, "Copper_Ridge_41", GunID.M4, 34);

        static void Wins(LeaderboardEntryObject row, int rank, string name, GunID gun, int wins)
        {
            row.ShowWins(rank, name, wins);
            row.ShowGun(GunBuild.AsNew(gun).Save(0));
        }
    }
    public static void GunViewer()
    {
        WeeklyEventUIController page = Weekly();
        // The page and its scrim are hidden so that they don't cover the gun stage. The canvas
        // itself stays on.
        page.weeklyEventUI.sceneObject.SetActive(false);
        page.weeklyEventCanvas.transform.Find("Scrim")!.sceneObject.SetActive(false);
        // The last argument is an empty callback, so nothing on this stand reacts to it.
        page.gunViewer.Open(Assets.Instantiate(GunStage.Address).GetComponent<GunStage>()!, Builds.Make(GunID.SVD, 1, CamoID.WOODLAND), "Marrow & Pine", () => { });
    }

    public static void Duels()
    {
        Stand.Begin(balances: false);
        var duels = new SceneObject(nameof(PVPEventManager)).AddComponent<PVPEventManager>();
        DuelTable table = GameTables.Shipped.Duels;
        // Creates as many reward places as the table has steps. The loop below indexes the reward
        // lists by the same count.
        DuelPage.Build(duels, table.RewardProgress.Count);
        Stand.Follow(duels.pvpPageCanvas);
        DuelMapEntry map = table.PvpRangeData[0];
        duels.mapImage.sprite = Cut("MAP_0", 636f / 300);
        (duels.mapTitle.text, duels.mapRange.text, duels.mapCondition.text, duels.nextMapTimer.text) = (map.MapTitle, map.MapRange, map.MapConditions, "Next map in 10h 34m");
        (duels.eventMedalsDisplay.text, duels.winTrackerDisplay.text, duels.eventResetTimer.text, duels.remainingFreeEntriesText.text) = (Util.MEDAL_SPRITE + " 3,150", "12 wins", "Ends in 6d 10h", "Free entries left: 2");
        const int wins = 12;
        // Worked out by hand, not from the table: (2 + (12 - 10) / 10) / 5 = 0.44. Setting it
        // without notifying keeps listeners of the bar from running.
        duels.progressBar.SetValueWithoutNotify((2 + (wins - 10) / 10f) / 5);
        // The first step counts as claimed, later ones within 12 wins can be claimed, and the rest
        // show the wins they need and are dimmed. The second step is also marked as chosen.
        for (int i = 0; i < table.RewardProgress.Count; i++)
        {
            (int needed, int prize) = (table.RewardProgress[i].ScoreRequired, table.RewardProgress[i].PrizeAmount);
            (duels.rewardAmountText[i].text, duels.rewardWinsText[i].text) = (Stand.Number(prize), i == 0 ? "Claimed" : needed <= wins ? "Claim" : $"{needed} wins");
            if (i == 1) duels.rewardDisplay[i].plate!.transform.Find("Chosen")!.sceneObject.SetActive(true);
            if (i == 0) duels.rewardTierIndicator[i].sprite = Icons.Sprite("check");
            if (needed > wins) duels.rewardTierIndicator[i].alpha = 0.45f;
        }
        // Arguments are evaluated from left to right, so the gun is made before the room, whose
        // camera Place then receives.
        Stand.Place(Builds.Display(GunID.M4, 1, CamoID.FDE), Stand.Room(), duels.gunFrame);
    }
}
