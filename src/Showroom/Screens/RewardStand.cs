/*
 * Stages the reward screens over the menu room: login calendar, daily missions, achievements and
 * the achievement notice. Each view first calls Menu for the room, camera and gun, then adds the
 * screen's component, lets its builder create the controls and writes a fixed state into them. The
 * entries come from GameTables.Shipped, while the progress of the player is set here. MissionsOpen
 * and MissionsDone share Missions and differ in the states they pass.
 */
using System.Globalization;
using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Finishes;
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Rewards;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

internal static class RewardStand
{
    /// <summary>
    /// Lays the base for each view here. Balances are shown only where a caller asks for them.
    /// </summary>
    private static void Menu(bool balances = false)
    {
        Stand.Begin(balances);
        SceneObject room = Assets.Instantiate(MenuRoom.Address);
        MenuRoom.AddCamera(new SceneObject("Menu Eye"));
        // The place is a child of the room, so GunPlace and the quarter turn count from the room
        // and not from the world.
        SceneObject place = new("Gun Place", room.transform);
        place.transform.localPosition = MenuRoom.GunPlace;
        place.transform.localRotation = Angles.ToRotation(0, 90, 0);
        Props.HouseGun(place);
    }

    public static void Calendar()
    {
        Menu();
        var dailies = new SceneObject(nameof(DailyRewardManager)).AddComponent<DailyRewardManager>();
        CalendarScreen.Build(dailies);
        Stand.Follow(dailies.dailyRewardCanvas);
        dailies.dailyRewardCanvas.enabled = true;
        // Zero-based, so this is the card labelled Day 10. Days 1 to 9 show as claimed, and only
        // Day 10 can be claimed.
        const int today = 9;
        IReadOnlyList<CalendarDay> days = GameTables.Shipped.Calendar.CalenderReward1;
        for (int i = 0; i < days.Count; i++)
        {
            CalendarDay entry = days[i];
            // Special days use a different card type, which the finish branch below relies on.
            DailyLoginItem day = entry.IsSpecial ? CalendarScreen.Make<DailyLoginItemSpecial>() : CalendarScreen.Make<DailyLoginItem>();
            day.transform.SetParent(dailies.holder, keepWorldPose: false);
            (day.dayText.text, day.index) = ($"Day {i + 1}", i);
            day.claimedGO.SetActive(i < today);
            day.todayObj.SetActive(i == today);
            if (entry.CamoData is { } camo)
            {
                // The cast holds only for special cards, so a table entry with a finish must also
                // be marked IsSpecial.
                var finish = ((DailyLoginItemSpecial)day).camoIMG;
                finish.sceneObject.SetActive(true);
                day.itemIMG.sceneObject.SetActive(false);
                // Cuts 8% off the top and bottom of the drawn finish, leaving the middle 84% of
                // its height.
                finish.sprite = new Sprite(FinishIcons.Draw(camo, 0, 256)) { uvMin = new(0, 0.08f), uvMax = new(1, 0.92f) };
                day.amtText.text = Stand.Guns.GetCamo(camo, GunID.M4)!.camoName;
                (day.dayText.outline, day.dayText.outlineColor) = (2, Style.Ink9.WithAlpha(0.5f));
                day.dayText.color = Style.Text1;
            }
            else if (entry.ReticleData is { } reticle) (day.itemIMG.sprite, day.amtText.text) = (Stand.Guns.GetReticle(reticle)!.reticleIconSprite, Stand.Guns.GetReticle(reticle)!.reticleName);
            else
            {
                bool gold = entry.RewardType == DAILY_REWARD_TYPE.GOLD;
                // The second argument is 3 for gold on a special day, 1 for other gold and 2 for
                // cash.
                day.itemIMG.sprite = ShopGoods.Picture(gold ? PAYOUT.PREMIUM_CURRENCY : PAYOUT.NORMAL_CURRENCY, gold ? entry.IsSpecial ? 3 : 1 : 2);
                day.amtText.text = $"{(gold ? Util.GOLD_SPRITE : Util.CASH_SPRITE)} {entry.CurrencyAmount:N0}";
            }
            day.claimObj.SetActive(i == today);
        }
    }

    /// <summary>
    /// Takes one state for each mission, in table order: 0 is in progress, 1 is ready to claim and
    /// 2 is claimed. There must be at least as many states as missions, or the loop runs past the
    /// end of the array.
    /// </summary>
    private static DailyMissionsManager Missions(params int[] done)
    {
        Menu(balances: true);
        var missions = new SceneObject(nameof(DailyMissionsManager)).AddComponent<DailyMissionsManager>();
        MissionTable table = GameTables.Shipped.Missions;
        MissionScreen.Build(missions, table.Missions.Count);
        Stand.Follow(missions.dailyMissionsCanvas);
        missions.dailyMissionsBanner.sprite = ShopGoods.Picture(PAYOUT.PREMIUM_CURRENCY, 4);
        missions.dailyMissionRewardText.text = $"{Util.GOLD_SPRITE}{table.GoldReward}";
        int claimed = done.Count(state => state == 2);
        missions.dailyMissionProgressTracker.text = $"Missions Completed : {claimed} / {table.RequiredMissions}";
        missions.dailyMissionsTotalProgress.value = claimed;
        // Only claimed missions count towards the main reward; one that is merely ready doesn't.
        missions.claimDailyMissions.interactable = claimed >= table.RequiredMissions;
        missions.dailyMissionTimer.text = "10h 34m";
        for (int i = 0; i < table.Missions.Count; i++)
        {
            DailyMissionCard card = missions.dailyMissionCards[i];
            // A finished mission shows its full amount, an open one half of it. The division is
            // whole, so a need of 25 shows 12/25.
            int needed = table.Missions[i].RequiredAmount, now = done[i] > 0 ? needed : needed / 2;
            (card.missionTitle.text, card.missionProgressText.text) = (table.Missions[i].MissionName, $"{now}/{needed}");
            // Without the cast the whole-number division would give 0 for every unfinished
            // mission.
            card.missionProgress.SetValueWithoutNotify((float)now / needed);
            card.missionActiveObj.SetActive(done[i] == 0);
            // State 1 switches on two objects, the claim button and its mark; states 0 and 2 have
            // one each.
            card.missionClaim.sceneObject.SetActive(done[i] == 1);
            card.missionToClaimObj.SetActive(done[i] == 1);
            card.missionCompletedObj.SetActive(done[i] == 2);
            if (done[i] == 2) card.missionTitle.color = Style.Text2;
        }
        return missions;
    }

    /// <summary>
    /// Two missions claimed, one ready and two in progress.
    /// </summary>
    public static void MissionsOpen() => Missions(2, 2, 0, 1, 0);
    /// <summary>
    /// Three missions are claimed here. The list is swapped for the completed panel by hand, as
    /// Missions leaves the panels alone.
    /// </summary>
    public static void MissionsDone()
    {
        DailyMissionsManager missions = Missions(2, 2, 0, 2, 0);
        missions.dailyMissionListHolder.SetActive(false);
        missions.dailyMissionListComplete.SetActive(true);
        missions.dailyMissionCompletedTimer.text = "New missions in 10h 34m";
    }

    public static void Achievements()
    {
        Menu();
        var page = new SceneObject(nameof(AchievementGUI)).AddComponent<AchievementGUI>();
        AchievementScreen.Build(page);
        Stand.Follow(page.achievementCanvas, page.achievementPopupCanvas);
        int place = 0;
        // Indexed by the number of tiers reached, from 0 for none to 3 for gold.
        Color[] metals = [Emblems.None, Emblems.Bronze, Emblems.Silver, Emblems.Gold];
        // Tiers reached by each achievement in table order. Its length also limits how many cards
        // are made, so place can't run past the end.
        int[] reached = [2, 1, 1, 3, 1, 0, 2, 1, 0, 2, 1, 0, 2, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0];
        foreach (AchievementEntry entry in GameTables.Shipped.Achievements.AchievementDataList.Take(reached.Length))
        {
            int tiers = reached[place];
            AchievementCard card = AchievementScreen.Make();
            card.transform.SetParent(page.achievementCardParent, keepWorldPose: false);
            (card.achievementCardTitle.text, card.achievementCardIcon.sprite) = (entry.AchievementTitle, Emblems.Of(entry.Icon, metals[tiers]));
            // An icon name that parses as a GunID means the achievement belongs to a gun, whose
            // own icon is then shown on the card.
            bool gun = Enum.TryParse(entry.Icon, out GunID id);
            card.achievementCardGun.sceneObject.SetActive(gun);
            if (gun) card.achievementCardGun.sprite = Stand.Guns.GetGunData(id)!.icon;
            // Reached tiers are full, the next one is partly filled and later ones are empty. With
            // 1 tier reached the three read 1, 0.45 and 0; with 3 all are full.
            for (int i = 0; i < 3; i++) card.achievementCardProgress[i].fillAmount = i < tiers ? 1 : i == tiers ? 0.45f : 0;
            card.achievementCardLocked.SetActive(tiers == 0);
            card.achievementCardNoti.SetActive(place is 0 or 4);
            card.achievementCardHighlight.SetActive(place == 0);
            place++;
        }
        (page.bronzeTotalCount.text, page.silverTotalCount.text, page.goldTotalCount.text) = ("14/62", "6/62", "1/62");
        // The large display repeats the first card, which is also the highlighted one. Two tiers
        // are reached there, so it uses silver and the details at index 1, the second tier.
        AchievementEntry first = GameTables.Shipped.Achievements.AchievementDataList[0];
        (page.achievementDisplayImage.sprite, page.achievementDisplayTitle.text, page.achievementDisplayDescription.text) = (Emblems.Of(first.Icon, Emblems.Silver), first.AchievementTitle, first.AchievementTierDetails[1].TierDescription);
        page.achievementDisplayGun.sceneObject.SetActive(false);
        (page.achievementDisplayCount.text, page.achievementDisplayReward.text) = ("1,000<color=#abb8c0> / 1,000</color>", $"CLAIM\n{Util.GOLD_SPRITE} {first.AchievementTierDetails[1].TierReward}");
    }

    public static void AchievementNotice()
    {
        Menu(balances: true);
        var page = new SceneObject(nameof(AchievementGUI)).AddComponent<AchievementGUI>();
        AchievementScreen.Build(page);
        Stand.Follow(page.achievementPopupCanvas);
        // The builder creates the page and the notice together. The page is turned off so that
        // only the notice stands over the menu.
        page.achievementCanvas.enabled = false;
        page.achievementPopup.sceneObject.SetActive(true);
        page.achievementPopupText.text = "Achievement reached\nTarget Practice: 1,000 range targets";
    }
}
