/*
 * Runs the crates tab, from choosing a crate to handing a pull's result to the opening animation.
 * ChangeGunCrateType redraws the page from the shipped table of the selected crate. Pull notes
 * which guns are unowned, has PlayFabManager roll, stores the surplus cards and starts
 * crateAnimation. It resets newGunIDs and refundGunDatas before each roll, and public methods
 * expose both to the reveal. OnGunCrateAnimationStart and OnGunCrateAnimationFinish hide and
 * restore the shop around the animation.
 */
using System.Globalization;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The crates tab: five gun crates, opened one or ten at a time.</summary>
public sealed partial class ShopManager
{
    /// <summary>
    /// Both lists are null until BindCrates has run, so it must come before the tab is first
    /// opened.
    /// </summary>
    [NotCloned] private TileList<ShopCrateItemUI> crateItemUIPool = null!;
    [NotCloned] private TileList<ShopCrateContentItemUI> crateContentItemPool = null!;
    [NotCloned] internal GunCase? crateOnShow;
    [NotCloned] private List<GunID> newGunIDs = [];
    /// <summary>By gun, how many surplus cards of the last pull the reveal has yet to mark.</summary>
    private readonly Dictionary<GunID, int> refundGunDatas = [];

    /// <summary>The colour of the light on the wall behind each crate.</summary>
    private static readonly uint[] CrateLights = [0x5080A0, 0xC05020, 0x70A030, 0x2060D0, 0xA08060];

    /// <summary>The crate that is shown and that the buy buttons open.</summary>
    public GunCrateID selectedCrate { get; private set; }
    public bool freeCrateAvailable { get; set; }

    /// <summary>
    /// The id serves as an index, so the table's order must match the values of GunCrateID.
    /// CrateLights is indexed in the same way and needs an entry for each crate.
    /// </summary>
    private static GunCrateData Crate(GunCrateID id) => GameTables.Shipped.Crates.Crates[(int)id];

    private void BindCrates()
    {
        crateItemUIPool = new("Shop Gun Crates Item Prefab", crateItemsHolder);
        crateContentItemPool = new("Gun Crates Content Prefab", crateContentItemHolder);
        free1CrateButton.OnClick(Sound.PlayButton1SFX, () => Pull(1, free: true).Forget("Opening crates"));
        buy1CrateButton.OnClick(Sound.PlayButton1SFX, () => Pull(1).Forget("Opening crates"));
        buy10CratesButton.OnClick(Sound.PlayButton1SFX, () => Pull(GunCrateData.MultiPullCount).Forget("Opening crates"));
        oddsGunCrateButton.OnClick(Sound.PlayButton1SFX,
            () => oddsUI.SetUp(Crate(selectedCrate).DropTableId, "GUN CRATE REWARD ODDS", GameTables.Shipped.Crates.CrateDesc).Forget("Reading the odds"));
    }

    /// <summary>Selects a crate, at once if the tab is open and otherwise for the next visit.</summary>
    public void UpdateCrateTabIndex(GunCrateID id)
    {
        selectedCrate = id;
        Log.Info($"selected gun crate is {id}");
        if (openTab == ShopTab.Crates) ChangeGunCrateType(id);
    }

    private void ToggleCratesTab(bool state)
    {
        if (!ToggleTab(cratesTabActiveButtonObj, cratesUI, state)) return;
        // The tiles have to exist first, because ChangeGunCrateType highlights the selected one
        // and sets the free crate badges by looping over those shown.
        InitializeCrateItems();
        ChangeGunCrateType(selectedCrate);
        Log.Info($"Changed the shop bg to crate {selectedCrate}");
    }

    private void InitializeCrateItems() => crateItemUIPool.Show(GameTables.Shipped.Crates.Crates, (tile, crate) => tile.Assign(crate, () =>
    {
        Sound.PlayShopTab();
        ChangeGunCrateType(crate.Id);
        Log.Info($"crate is : {selectedCrate}");
    }));

    private void ChangeGunCrateType(GunCrateID id)
    {
        // Stores the selection as it looks up the crate; the buy buttons, the odds and the free
        // crate check all read selectedCrate afterwards.
        GunCrateData crate = Crate(selectedCrate = id);
        foreach (ShopCrateItemUI tile in crateItemUIPool.Shown) tile.ToggleHighlightUI(tile.id == id);
        crateContentItemPool.Show([.. crate.DropTable.Keys], static (tile, gun) => tile.Assign(GunManager.instance.GetGunData(gun)!));
        // A scroll position of 1 is the top, so a new crate's list doesn't open where the last one
        // was left.
        crateContentScrollRect.verticalNormalizedPosition = 1;
        crateNameText.text = crate.CrateName;
        buy1CratePriceText.text = Util.Price(PAYOUT.PREMIUM_CURRENCY, crate.CrateBuyPrice);
        // The undiscounted total, shown struck through before the price from PriceOf. Ten crates
        // at 100 each would show 1,000.
        int fullPrice = GunCrateData.MultiPullCount * crate.CrateBuyPrice;
        buy10CratePriceText.text = string.Create(CultureInfo.InvariantCulture, $"<size=26><color=#6A7074><s>{fullPrice:N0}</s></color></size>  ")
            + Util.Price(PAYOUT.PREMIUM_CURRENCY, crate.PriceOf(GunCrateData.MultiPullCount));
        crateOnShow = stage!.ShowCase("Crates/" + selectedCrate, crateFrame);
        stage.LightWall(CrateLights[(int)id]);
        ShowFreeCrate();
    }

    /// <summary>
    /// The free pull applies to the ENFORCER crate alone, so its button disappears when another
    /// crate is selected, while the tab's own alert stays on.
    /// </summary>
    private bool HasFreePull(GunCrateID crate) => freeCrateAvailable && crate == GunCrateID.ENFORCER;

    private void ShowFreeCrate()
    {
        freeCrateAlert.SetActive(freeCrateAvailable);
        free1CrateButton.SetActive(HasFreePull(selectedCrate));
        foreach (ShopCrateItemUI tile in crateItemUIPool.Shown) tile.alertUI.SetActive(HasFreePull(tile.id));
    }

    private async Task CheckFreeCrate()
    {
        // TryParse returns false for null or unreadable text, so a missing record counts as no
        // free crate.
        freeCrateAvailable = bool.TryParse(await PlayFabManager.instance.GetUserData(RecordKeys.FreeCrate), out bool free) && free;
        ShowFreeCrate();
    }

    /// <summary>Buys and opens one crate or ten.</summary>
    private async Task Pull(int count, bool free = false)
    {
        // The player may select another crate while the roll is awaited. The copy keeps the
        // animation on the crate that was paid for.
        GunCrateID crate = selectedCrate;
        ClearRefundGunDatas();
        UpdateNewGunIDs();
        PlayFabManager online = PlayFabManager.instance;
        // A count of 1 rolls one crate and any other count rolls ten. The free flag reaches only
        // the single roll.
        CratePull? pull = count == 1 ? await online.RollOne((int)crate, free) : await online.RollTen((int)crate);
        // Progress counts as soon as the roll succeeds, even if the shop has been closed in the
        // meantime and no animation will play.
        if (pull is not null)
        {
            DailyMissionsManager.instance.UpdateMissionProgress(MissionNames.OneCrate, count);
            AchievementManager.instance.TriggerEvent(AchievementEventType.GunCrate, count);
        }
        // Runs after a failed roll too, so that the button and badges follow the stored record and
        // not a guess about what the request did.
        if (free) await CheckFreeCrate();
        if (pull is null || !isOpen) return;
        foreach ((GunID gun, int surplus) in pull.RefundedCards)
        {
            // The entry must be added first, since SetRefundGunExtraCardCount ignores guns without
            // one. For a surplus of 3, the first call stores 1 and the second replaces it with 3.
            AddRefundGunData(gun);
            SetRefundGunExtraCardCount(gun, surplus);
        }
        List<GunObject> guns = [.. pull.Guns.Select(static gun => GunManager.instance.GetGunData(gun)!)];
        if (count == 1) RollOneGunCrateAnimation(guns[0], crate);
        else RollTenGunCrateAnimation(guns, crate);
    }

    private void RollOneGunCrateAnimation(GunObject gunData, GunCrateID crateID) =>
        crateAnimation.AssignOneData(gunData, skipCratesRewardAnimToggle.isOn, crateID);

    private void RollTenGunCrateAnimation(IReadOnlyList<GunObject> gunDataList, GunCrateID crateID) =>
        crateAnimation.AssignTenData(gunDataList, skipCratesRewardAnimToggle.isOn, crateID);

    /// <summary>Lists the guns that the player doesn't own yet. A pull changes that, so it comes before.</summary>
    public void UpdateNewGunIDs() =>
        newGunIDs = [.. GunManager.instance.allGunsData.Where(static gun => gun.gunLevel == 0).Select(static gun => gun.gunID)];

    public IReadOnlyList<GunID> GetNewGunIDs() => newGunIDs;
    public void RemoveIDFromNewGunIDs(GunID id) => newGunIDs.Remove(id);

    /// <summary>Records one surplus card of a gun, which was refunded.</summary>
    public void AddRefundGunData(GunID gunID)
    {
        // A gun without an entry reads as 0, so its first card gives 1 and the next one 2.
        refundGunDatas[gunID] = GetRefundGunExtraCardCount(gunID) + 1;
        Log.Info($"Refund Gun Datas: {refundGunDatas.Count}");
    }

    public void SetRefundGunExtraCardCount(GunID gunID, int newCount) { if (refundGunDatas.ContainsKey(gunID)) refundGunDatas[gunID] = newCount; }
    public int GetRefundGunExtraCardCount(GunID gunID) => refundGunDatas.GetValueOrDefault(gunID);
    public void ClearRefundGunDatas() => refundGunDatas.Clear();

    public void OnGunCrateAnimationStart()
    {
        // Only the canvas is switched off here. openTab isn't touched, and
        // OnGunCrateAnimationFinish uses it to redraw the page.
        canvas.enabled = false;
        UIManager.instance.TogglePlayerCashGoldCanvas(false);
    }

    public void OnGunCrateAnimationFinish()
    {
        canvas.enabled = true;
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        pages[(int)openTab].Toggle(true); // closes the case again
    }
}
