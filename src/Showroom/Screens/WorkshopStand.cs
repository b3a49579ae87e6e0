/*
 * Puts the workshop's screens on show with fixed sample data instead of a player's progress. Each
 * scene starts the stand, loads sample ownership into the gun catalogue, makes a WorkshopManager,
 * lets the screen builders create the widgets, and then writes texts, bars and tiles straight into
 * the manager's fields. Tutorial, Track and LevelUp run Selection first and add their own canvas,
 * reaching its manager through WorkshopManager.instance; Build and Rail share BuildParts instead.
 * The order matters: ownership must be loaded before levels are read, and a screen must be built
 * before its fields are used.
 */
using Tolerance.Backend.Data;
using Tolerance.Content.Finishes;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Workshop;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

internal static partial class WorkshopStand
{
    /// <summary>
    /// The M4's level 6 is relied on elsewhere: BuildParts repeats it as a constant and LevelUp
    /// shows the step from 5 to 6, so change them together. The MPX at level 1 is the one card that
    /// shows the alert.
    /// </summary>
    private static readonly (GunID Gun, int Level, int Cards)[] Owned = [(GunID.M1911, 9, 5), (GunID.M4, 6, 1), (GunID.APC, 4, 2), (GunID.MPX, 1, 0), (GunID.AK, 3, 1)];
    /// <summary>
    /// Loaded as locked at level 0, so that the selection list also has cards in the locked state.
    /// </summary>
    private static readonly GunID[] Others = [GunID.M2010, GunID.SVD, GunID.MP5, GunID.SCAR];

    private static WorkshopManager Make() => new SceneObject(nameof(WorkshopManager)).AddComponent<WorkshopManager>();

    /// <summary>
    /// Overwrites the catalogue entries of the listed guns, and must run before a card or panel
    /// reads them. A listed gun has to be in the catalogue, as a missing entry is not handled.
    /// </summary>
    private static void Own()
    {
        foreach ((GunID gun, int level, int cards) in Owned) Stand.Guns.GetGunReferenceData(gun)!.LoadData("", level, cards, true);
        foreach (GunID gun in Others) Stand.Guns.GetGunReferenceData(gun)!.LoadData("", 0, 0, false);
    }

    public static void Selection()
    {
        Stand.Begin();
        Own();
        WorkshopManager workshop = Make();
        SelectionScreen.Build(workshop);
        Stand.Follow(workshop.selectionCanvas);
        // Five owned guns come first, then the four locked ones, which makes nine cards in the
        // order of the two lists.
        foreach (GunID id in (GunID[])[.. Owned.Select(own => own.Gun), .. Others])
        {
            GunReferenceData entry = Stand.Guns.GetGunReferenceData(id)!;
            SceneObject card = SelectionScreen.Card();
            card.transform.SetParent(workshop.gunSelectionScrollRectContent, keepWorldPose: false);
            Fill(card.GetComponent<GunSelectionUI>()!, entry, chosen: id == GunID.M4);
        }
        // The panel, the highlighted card and the gun on show each name the M4 separately, so
        // picking another gun means changing all three.
        FillPanel(workshop, Stand.Guns.GetGunReferenceData(GunID.M4)!);
        Stand.Show(GunID.M4, Stand.Room(), workshop.selectionGunFrame, new(0, 0, 0), (PART_CATEGORY.SIGHT, 2), (PART_CATEGORY.MUZZLE, 1), (PART_CATEGORY.BOTTOM_RAIL, 1));
    }

    private static void Fill(GunSelectionUI card, GunReferenceData entry, bool chosen)
    {
        GunObject gun = entry.gunRef;
        (card.gunNameText.text, card.gunIcon.sprite, card.gunLevelText.text) = (gun.displayName, gun.icon, $"LEVEL {entry.gunLevel}");
        // The level is the index of the cost of the next upgrade. A gun at the top has no next
        // entry, so the index stops at the last: with 10 entries, level 10 reads entry 9. A locked
        // gun at level 0 reads entry 0.
        int needed = gun.levelXPReqAndUpgradeCost[Math.Min(entry.gunLevel, gun.levelXPReqAndUpgradeCost.Count - 1)].x;
        (card.gunXPText.text, card.gunLevelBar.fillAmount) = ($"{entry.itemCount}/{needed}", (float)entry.itemCount / needed);
        // A locked gun is not marked ready, even if it has enough cards.
        card.gunUpgradeReadyIndicator.SetActive(entry.unlocked && entry.itemCount >= needed);
        card.alertUI.SetActive(entry.unlocked && entry.gunLevel == 1);
        card.lockedUI.SetActive(!entry.unlocked);
        card.unlockedUI.SetActive(entry.unlocked);
        PageParts.Tint(card.gunBG, gun.rarity);
        if (!entry.unlocked) (card.gunIcon.color, card.gunNameText.color) = (Color.black, Style.Text2);
        card.highlightObj.SetActive(chosen);
        card.rectTransform.SetSize(chosen ? card.selectedSize : card.unselectedSize);
    }

    /// <summary>
    /// Unlike Fill, this does not clamp the level, so the gun must be below the end of its cost
    /// list: the M4 at level 6 needs at least seven entries.
    /// </summary>
    private static void FillPanel(WorkshopManager workshop, GunReferenceData entry)
    {
        GunObject gun = entry.gunRef;
        (int needed, int price) = gun.levelXPReqAndUpgradeCost[entry.gunLevel];
        workshop.selectionActiveGunNameText.text = gun.displayName;
        (workshop.selectionActiveGunRarityText.text, workshop.selectionActiveGunRarityText.color) = (gun.rarity.ToString(), PageParts.Of(gun.rarity));
        workshop.selectionActiveGunLevelText.text = $"LEVEL {entry.gunLevel}";
        workshop.selectionActiveGunXPText.text = $"{entry.itemCount}/{needed}";
        (workshop.selectionActiveGunLevelBar.count, workshop.selectionActiveGunLevelBar.value) = (needed, entry.itemCount);
        workshop.selectionActiveGunPartsUnlockCountText.text = $"<color=white>{entry.GetCurrentUnlockedPartAmt()}</color><color=#abb8c0> / {entry.gunRefPartUnlocks.totalPartUnlock} PARTS UNLOCKED</color>";
        List<GunPartData> next = entry.GetNext3UnlockPartData();
        GunTrackReward[] rewards = [workshop.reward1, workshop.reward2, workshop.reward3];
        for (int i = 0; i < rewards.Length; i++)
        {
            // Fewer than three parts may be left to unlock. With two, the third reward is hidden
            // and next[2], which would be out of range, is not read.
            rewards[i].sceneObject.SetActive(i < next.Count);
            if (i < next.Count) rewards[i].rewardIMG.sprite = next[i].icon;
        }
        // These are the base stats, without fitted parts, on a scale where 100 fills a bar. The
        // accuracy row is fed from the recoil value, as it is in Statistics.
        GunStatsData stats = gun.baseStats;
        (workshop.selectionActiveGunDamageText.text, workshop.selectionActiveGunDamageBar.fillAmount) = (Stand.Number(stats.damage), stats.damage / 100);
        (workshop.selectionActiveGunAccuracyText.text, workshop.selectionActiveGunAccuracyBar.fillAmount) = (Stand.Number(stats.recoil), stats.recoil / 100);
        (workshop.selectionActionGunRangeText.text, workshop.selectionActiveGunRangeBar.fillAmount) = (Stand.Number(stats.range), stats.range / 100);
        workshop.selectionActiveGunFireRateText.text = $"{stats.fireRate:0}<size=25> RPM</size>";
        workshop.selectionUpgradeActiveGunPriceText.text = Util.CASH_SPRITE + price;
        (workshop.selectionActiveGunCrateNameText.text, workshop.selectionActiveGunGoToShopImage.sprite) = ("Interceptor", GunCrate.Picture(GunCrateID.INTERCEPTOR));
    }

    public static void Tutorial()
    {
        Selection();
        // Selection has just made this manager; without that call there would be no screen behind
        // the tutorial and nothing to build on.
        WorkshopManager workshop = WorkshopManager.instance;
        GunTutorial.Build(workshop);
        Stand.Follow(workshop.gunTutorialCanvas);
        workshop.gunTutorialCanvas.enabled = true;
        TutorialEntry page = GameTables.Shipped.Texts.GunTutorials[0];
        (workshop.gunTutorialHeader.text, workshop.gunTutorialButtonText.text) = (page.HeaderString, page.ButtonString);
        workshop.gunTutorialImage.sprite = PictureBooth.Of("Tutorial crate", Assets.Load<SceneObject>(GunCrate.Address(GunCrateID.ENFORCER)), [], (840, 420), new(16, 26));
    }

    /// <summary>
    /// Selection passes the same three parts on its own, so change both to keep the M4 alike on the
    /// two screens.
    /// </summary>
    private static readonly (PART_CATEGORY, int)[] Fitted = [(PART_CATEGORY.SIGHT, 2), (PART_CATEGORY.MUZZLE, 1), (PART_CATEGORY.BOTTOM_RAIL, 1)];

    /// <summary>
    /// Prepares what the part screens have in common. The three builders run before anything else
    /// touches the manager, because the canvases and panels used below are theirs.
    /// </summary>
    private static WorkshopManager MakeBuild()
    {
        Stand.Begin(balances: false);
        Own();
        WorkshopManager workshop = Make();
        BuildScreen.Build(workshop);
        FinishScreen.Build(workshop);
        PurchasePopup.Build(workshop);
        Stand.Follow(workshop.buildCanvas, workshop.basicBuildGunPartsCanvas, workshop.unlockInfoPopUpCanvas, workshop.camoReticlePlayerCashGoldCanvas);
        // Leaves the parts list as the side panel on show by switching off the camo, reticle and
        // colour ones.
        foreach (RectTransform side in (RectTransform[])[workshop.basicBuildCamoBG, workshop.basicBuildReticleBG, workshop.basicBuildColorBG, workshop.camoVariantBG, workshop.reticleSizeAdjustBG]) side.sceneObject.SetActive(false);
        workshop.seperateCamoUIHolder.SetActive(false);
        // Fixed text that has to agree with the gun BuildParts puts on the stand.
        workshop.buildGunNameText.text = "M4";
        return workshop;
    }

    public static void Build() => BuildParts(PART_CATEGORY.SIGHT);
    public static void Rail()
    {
        WorkshopManager workshop = BuildParts(PART_CATEGORY.BOTTOM_RAIL);
        workshop.railSliderBG.SetActive(true);
        // Moves the handle without raising the change event, so no listener reacts to the sample
        // value.
        workshop.railSlider.SetValueWithoutNotify(0.7f);
        workshop.unlockInfoPopUpCanvas.enabled = true;
        workshop.unlockInfoPopUp.sceneObject.SetActive(true);
        workshop.unlockInfoText.text = "Unlocks at gun level 8";
        // Measured after the text is set, since the width follows from the content; a longer text
        // gives a wider popup.
        workshop.unlockInfoPopUp.SetWidth(workshop.unlockInfoContent.PreferredSize(0).X);
    }

    private static WorkshopManager BuildParts(PART_CATEGORY chosen)
    {
        WorkshopManager workshop = MakeBuild();
        // The returned gun has the parts fitted. The active part indexes and live stats below are
        // read from it, not from the catalogue.
        GunObject gun = Stand.Show(GunID.M4, Stand.Room(), workshop.buildGunFrame, new(0, 0, 0), Fitted);
        // One tile per category the gun has, labelled from the enum name: BOTTOM_RAIL becomes
        // "BOTTOM RAIL".
        foreach (GunPartCategoryData category in gun.partsCategories)
        {
            BasicBuildCategoryUI tile = BuildScreen.Category();
            tile.transform.SetParent(workshop.basicBuildScrollContent, keepWorldPose: false);
            (tile.partCategory, tile.categoryNameText.text, tile.partIMG.sprite) = (category.partCategory, category.partCategory.ToString().Replace('_', ' '), Stand.Shell.GetPartUI(category.partCategory));
            if (category.partCategory != chosen) continue;
            tile.highlightObj.SetActive(true);
            // Put off until later because the tiles after this one are not in the list yet, and
            // the scroll position depends on the full content.
            Stand.Later(() => workshop.basicBuildScrollRect.ScrollIntoView((RectTransform)tile.transform));
            (tile.partIMG.color, tile.categoryNameText.color) = (Style.Text1, Style.Text1);
        }
        GunPartCategoryData shown = gun.GetGunPartCategoryData(chosen)!;
        // Matches the M4's level in Owned. A part that unlocks at 6 counts as unlocked, one at 7
        // is locked.
        const int level = 6;
        // A removable category gets a "None" tile first. Its index of -1 makes it the highlighted
        // one when no part is active.
        if (shown.removable) Add(null, -1);
        for (int i = 0; i < shown.gunParts.Count; i++) Add(shown.gunParts[i], i);
        // Both counts are padded to three digits: 4 of 12 reads "004/012".
        workshop.basicBuildGunPartsCountText.text = $"UNLOCKED <color=white>{shown.gunParts.Count(part => part.unlocksAtLevel <= level):000}/{shown.gunParts.Count:000}</color>";
        Statistics(workshop, gun, shown.activePart?.statsBonus ?? new());
        return workshop;

        void Add(GunPartData? part, int index)
        {
            BasicBuildGunPartUI tile = BuildScreen.Part();
            tile.transform.SetParent(workshop.basicBuildGunPartsContent, keepWorldPose: false);
            (tile.icon.sprite, tile.gunPartNameText.text, tile.locked) = (part?.icon ?? Icons.Sprite("close"), part?.name ?? "None", part?.unlocksAtLevel > level);
            if (part is null) (tile.icon.color, tile.icon.rectTransform.offsetMin, tile.icon.rectTransform.offsetMax) = (Style.Text2, new(120, 62), new(-120, -34));
            tile.highlightObj.SetActive(index == shown.currentActivePartIndex);
            // For the "None" tile the comparison of a null level with 6 is false, so it leaves
            // here and the part is not null below.
            if (!tile.locked) return;
            tile.lockedUI.sceneObject.SetActive(true);
            (tile.lockedUIText.text, tile.icon.alpha, tile.gunPartNameText.color) = (part!.unlocksAtLevel.ToString(), ItemTile.LockedAlpha, Style.Text2);
        }
    }

    /// <summary>
    /// Shows the live stats along with the share that the active part of the chosen category
    /// contributes.
    /// </summary>
    private static void Statistics(WorkshopManager workshop, GunObject gun, GunStatsData change)
    {
        Show(workshop.buildActiveGunDamageText, workshop.buildActiveGunModifierDamageText, workshop.buildActiveGunDamageBar, gun.liveStats.damage, change.damage);
        Show(workshop.buildActiveGunAccuracyText, workshop.buildActiveGunModifierAccuracyText, workshop.buildActiveGunAccuracyBar, gun.liveStats.recoil, change.recoil);
        Show(workshop.buildActiveGunRangeText, workshop.buildActiveGunModifierRangeText, workshop.buildActiveGunRangeBar, gun.liveStats.range, change.range);
        workshop.buildActiveGunFireRateText.text = $"{gun.liveStats.fireRate:0}<size=25> RPM</size>";

        static void Show(Text value, Text difference, Slider bar, float now, float by)
        {
            value.text = Stand.Number(now);
            (difference.text, difference.color) = (by == 0 ? "" : by.ToString("+0;-0"), by > 0 ? Style.Gain : Style.Loss);
            bar.SetValueWithoutNotify(now);
            // The live value is taken to include the part's bonus, so the marked stretch starts
            // before it: a value of 62 with a bonus of 7 marks 55 to 62 and reads "+7". A bonus of
            // 0 leaves the text empty.
            Widgets.BarChange(bar, now - by, now);
        }
    }

    public static void Track()
    {
        Selection();
        WorkshopManager workshop = WorkshopManager.instance;
        TrackScreen.Build(workshop);
        Stand.Follow(workshop.gunTrackCanvas);
        Stand.Shell.TogglePlayerCashGoldCanvas(false);
        workshop.gunTrackCanvas.enabled = true;
        GunReferenceData entry = Stand.Guns.GetGunReferenceData(GunID.M4)!;
        GunObject gun = entry.gunRef;
        // The cost list has one entry per level, so its length is also the highest level and the
        // number of rows.
        int most = gun.levelXPReqAndUpgradeCost.Count;
        workshop.gunTrackGunName.text = gun.displayName;
        workshop.gunTrackGunLevel.text = $"LEVEL {entry.gunLevel}  <size=35><color=#abb8c0>/ {most}</color></size>";
        (workshop.gunTrackGunRarity.text, workshop.gunTrackGunRarity.color) = (gun.rarity.ToString(), PageParts.Of(gun.rarity));
        workshop.gunTrackPartsUnlocked.text = $"<color=white>{entry.GetCurrentUnlockedPartAmt()}</color><color=#abb8c0> / {entry.gunRefPartUnlocks.totalPartUnlock} PARTS UNLOCKED</color>";
        // Sample text, not worked out from the card count in Owned.
        workshop.gunTrackGunCardOwned.text = "9<color=#abb8c0> / 21 CARDS</color>";
        for (int level = 1; level <= most; level++)
        {
            GunTrackItem item = TrackScreen.Level();
            item.transform.SetParent(workshop.gunTrackRewardHolder, keepWorldPose: false);
            bool reached = level <= entry.gunLevel;
            (item.levelReward.text, item.levelReward.color) = ($"LEVEL {level}", reached ? item.levelUnlockedColorText : item.levelLockedColorText);
            // With the gun at level 6, unlockedUI is on for levels 1 to 5, currentUI for 1 to 6
            // and lockedUI from 7 up.
            item.unlockedUI.SetActive(level < entry.gunLevel);
            item.currentUI.SetActive(reached);
            item.lockedUI.SetActive(!reached);
            item.startIMG.sceneObject.SetActive(level == 1);
            item.startIMG.sprite = gun.icon;
            // A level without unlocks finds no entry and falls back to an empty list, so its row
            // simply has no rewards.
            foreach (GunObject.PartUnlockData unlock in entry.gunRefPartUnlocks.partUnlockData.Find(data => data.level == level)?.partUnlockDatas ?? [])
            {
                // Level 1 lists no parts; its row shows the gun's icon as the start picture
                // instead.
                if (level == 1) break;
                GunTrackReward part = TrackScreen.Part();
                part.transform.SetParent(item.gunTrackRewardHolder, keepWorldPose: false);
                (part.rewardIMG.sprite, part.rewardText.text) = (unlock.part.icon, unlock.part.name);
                if (!reached) (part.rewardIMG.alpha, part.rewardText.color) = (0.45f, Style.Text2);
            }
        }
    }

    public static void LevelUp()
    {
        Selection();
        // The level-up animation used next is reached through the manager, so the track screen is
        // built first.
        TrackScreen.Build(WorkshopManager.instance);
        GunLevelUpAnimation moment = WorkshopManager.instance.gunLevelUpAnimation;
        Stand.Follow(moment.canvas);
        Stand.Shell.TogglePlayerCashGoldCanvas(false);
        moment.canvas.enabled = true;
        (moment.levelFromText.text, moment.levelToText.text) = (string.Format(moment.levelStringFormat, 5), string.Format(moment.levelStringFormat, 6));
        GunDisplayPart sights = Stand.Guns.gunAssets.displays[GunID.M4].gunDisplayParts.Find(part => part.partCategory == PART_CATEGORY.SIGHT)!;
        // The picture takes the last display model and the name below takes the last entry of
        // gunParts. They describe the same part only while both lists keep the same order, and
        // neither may be empty.
        PartModel model = sights.parts[^1].model;
        moment.partIMG.sprite = PictureBooth.Of("M4 new part", model.sceneObject, [model], (720, 480), new(14, 28));
        (moment.partCategoryName.text, moment.partName.text) = ("SIGHT", Stand.Guns.GetGunData(GunID.M4)!.GetGunPartCategoryData(PART_CATEGORY.SIGHT)!.gunParts[^1].name);
    }
}
