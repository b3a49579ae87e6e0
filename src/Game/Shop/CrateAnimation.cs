/*
 * Runs the crate opening as one routine over a set of cards, the shop's case and two overlays. An
 * Assign method fills the cards and sorts them into badge lists, then DoAnimation takes over the
 * case on show and starts OpenCase. The routine's natural end, a click on skip and the crateless
 * sale path all finish in OnAnimationCompleteEvent, which reveals the badges and the done button.
 * That button closes the canvas through Cancel and hands control back to the shop.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// The crate opening sequence: the case moves to the centre, unlatches and glows in the best card's rarity colour, then the cards fly out and flip one by one.
/// A click skips to the result.
/// </summary>
public sealed class CrateAnimation : Component
{
    private const float GlideSeconds = 0.5f, DimAlpha = 0.62f, MusicSeconds = 0.25f, CardInterval = 0.075f;

    public Canvas canvas = null!;
    /// <summary>The UI rectangle that frames the case while it opens.</summary>
    public RectTransform crateFrame = null!;
    public SceneObject tenCardsObj = null!, oneCardObj = null!;
    public List<CrateItemGainAnimation> tenCrateAnimationItems = [];
    public CrateItemGainAnimation oneCrateAnimationItem = null!;
    public Button doneAnimationButton = null!, skipButton = null!;
    /// <summary>Full-screen overlays: one dims the room behind the cards, the other flashes when a rare card flips.</summary>
    public Plate dimmer = null!, flash = null!;
    /// <summary>
    /// Filled by Assign but shown only at the end, so the badges don't give a card away before it
    /// flips.
    /// </summary>
    private readonly List<CrateItemGainAnimation> upgradeReadyItems = [], newGunItems = [], refundUIs = [];
    [NotCloned] private CrateItemGainAnimation[] cards = [];
    [NotCloned] private GunCase box = null!;
    [NotCloned] private FramedSubject holder = null!;
    /// <summary>
    /// The crate frame's own laid-out offsets, where the case comes to rest. Awake reads them
    /// before DoAnimation first overwrites the frame.
    /// </summary>
    [NotCloned] private Vector2 restMin, restMax;
    [NotCloned] private Routine? sequence;

    private static ShopManager Shop => ShopManager.instance;

    protected override void Awake()
    {
        (restMin, restMax) = (crateFrame.offsetMin, crateFrame.offsetMax);
        skipButton.onClick.AddListener(ShowResult);
        doneAnimationButton.OnClick(AudioManager.instance.PlayButton1SFX, CloseAnimation);
    }

    /// <summary>Opens a crate with one gun in it.</summary>
    public void AssignOneData(GunObject gunData, bool isSkip, GunCrateID crateID)
    {
        Assign([oneCrateAnimationItem], [gunData], crateID);
        DoAnimation(isOne: true, isSkip);
    }

    /// <summary>Opens a crate with up to ten guns in it.</summary>
    public void AssignTenData(IReadOnlyList<GunObject> gunData, bool isSkip, GunCrateID crateID)
    {
        // Uses as many cards as there are guns, so three guns take the first three cards.
        Assign([.. tenCrateAnimationItems.Take(gunData.Count)], gunData, crateID);
        DoAnimation(isOne: false, isSkip);
    }

    /// <summary>Shows a gun from a sale, without a crate. The game doesn't call it: the reward screen shows what a sale brings.</summary>
    public void AssignSaleData(GunObject gunData)
    {
        // No crate was opened, so the gun's own crate decides the refund amount.
        Assign([oneCrateAnimationItem], [gunData], gunData.crateData.Id);
        DoSaleAnimation();
    }

    private void Assign(CrateItemGainAnimation[] cards, IReadOnlyList<GunObject> guns, GunCrateID crateID)
    {
        this.cards = cards;
        foreach (List<CrateItemGainAnimation> marked in (List<CrateItemGainAnimation>[])[upgradeReadyItems, newGunItems, refundUIs]) marked.Clear();
        // Runs for a single card too, so cards from an earlier pull can't linger.
        foreach (CrateItemGainAnimation unused in tenCrateAnimationItems) unused.SetActive(false);
        for (int i = 0; i < cards.Length; i++)
        {
            cards[i].Assign(guns[i].displayName, guns[i].icon, guns[i].rarity);
            // Has to run before the upgrade filter, which leaves out cards already marked as new.
            FilterNewGunItem(guns[i].itemID, cards[i]);
            FilterUpgradeReadyItem(guns[i], cards[i]);
        }
        // Of several copies, the last are the surplus ones.
        for (int i = cards.Length - 1; i >= 0; i--) FilterRefundGunItem(guns[i].itemID, cards[i], crateID);
    }

    /// <summary>Only the first copy of a new gun is marked as new.</summary>
    private void FilterNewGunItem(GunID gunID, CrateItemGainAnimation card)
    {
        if (!Shop.GetNewGunIDs().Contains(gunID)) return;
        // Taking the id off the shop's list is what keeps a second copy in the same pull from
        // being marked as new.
        Shop.RemoveIDFromNewGunIDs(gunID);
        newGunItems.Add(card);
    }

    private void FilterUpgradeReadyItem(GunObject gun, CrateItemGainAnimation card)
    {
        GunReferenceData owned = GunManager.instance.GetGunReferenceData(gun.itemID)!;
        // The gun's level is the index of the requirement for its next level. At level 3 with 20
        // as entry 3's x, 20 cards are enough. A level equal to the list's length has no next
        // entry, and the first test stops the lookup.
        bool ready = owned.gunLevel < gun.levelXPReqAndUpgradeCost.Count && owned.itemCount >= gun.levelXPReqAndUpgradeCost[owned.gunLevel].x;
        if (ready && !newGunItems.Contains(card)) upgradeReadyItems.Add(card);
    }

    private void FilterRefundGunItem(GunID gunID, CrateItemGainAnimation card, GunCrateID crateID)
    {
        // The shop holds the number of surplus copies still to be marked. With copies at positions
        // 2, 5 and 7 and a count of 2, the backward loop marks 7 and 5 and leaves 2 alone.
        if (Shop.GetRefundGunExtraCardCount(gunID) is not (> 0 and var left)) return;
        Log.Info($"Refund from crate {(int)crateID}");
        card.SetRefundText($"+ {Util.GOLD_SPRITE}{GameTables.Shipped.Crates.RefundOf(crateID)}");
        refundUIs.Add(card);
        Shop.SetRefundGunExtraCardCount(gunID, left - 1);
    }

    private void DoAnimation(bool isOne, bool isSkip)
    {
        Open(isOne);
        dimmer.alpha = 0;
        skipButton.SetActive(true);
        (box, holder) = (Shop.crateOnShow!, Shop.stage!.holder);
        (crateFrame.offsetMin, crateFrame.offsetMax) = (Shop.crateFrame.offsetMin, Shop.crateFrame.offsetMax);
        // The case now follows this frame. Copying the shop frame's offsets first lets it start
        // from where the shop showed it, without a jump.
        holder.frame = crateFrame;
        sequence = StartRoutine(OpenCase(isSkip));
    }

    /// <summary>
    /// Sets no case, holder or sequence, which ShowResult needs. Completing at once hides the skip
    /// button, so that path stays out of reach.
    /// </summary>
    private void DoSaleAnimation()
    {
        Open(isOne: true);
        dimmer.alpha = DimAlpha;
        cards[0].SnapFaceUp();
        OnAnimationCompleteEvent();
    }

    private void Open(bool isOne)
    {
        oneCardObj.SetActive(isOne);
        tenCardsObj.SetActive(!isOne);
        doneAnimationButton.SetActive(false);
        flash.alpha = 0;
        // Cancel brings the music back, so any way of closing the screen has to go through it.
        AudioManager.instance.FadeBGMVolume(0, MusicSeconds);
        canvas.enabled = true;
        Shop.OnGunCrateAnimationStart();
    }

    /// <summary>
    /// Needs at least one card, since Max throws on an empty array, and relies on the enum rising
    /// with rarity.
    /// </summary>
    private RARITY BestRarity => cards.Max(static card => card.rarity);

    private IEnumerator OpenCase(bool skip)
    {
        AudioManager sound = AudioManager.instance;
        // Skipping makes the glide all but instant and leaves out the unlatching, which saves 1.31
        // seconds of waits. The cards still fly and flip.
        Glide(skip ? 0.01f : GlideSeconds);
        if (!skip)
        {
            yield return new WaitSeconds(GlideSeconds);
            sound.PlayOpenCrate1();
            box.Unlatch(0);
            yield return new WaitSeconds(0.09f);
            box.Unlatch(1);
            yield return new WaitSeconds(0.36f);
            sound.PlayOpenCrate2();
            box.Rattle(BestRarity.Color());
            yield return new WaitSeconds(0.36f);
        }
        sound.PlayOpenCrate3();
        box.Open(BestRarity.Color(), GlowIntensity(BestRarity));
        // The room is fully dimmed 0.7 seconds after the case opens, while the first card leaves
        // at 0.3, so the two overlap.
        Tweens.To(() => dimmer.alpha, dimmer.SetIMGAlpha, DimAlpha, 0.5f, dimmer, "alpha").SetDelay(0.2f);
        yield return new WaitSeconds(0.3f);

        // Worked out only now because the glide has moved the case. Dropping the depth leaves a
        // flat screen position for the cards.
        Vector3 origin = holder.view.WorldToScreen(box.spawnPosition) with { Z = 0 };
        for (int i = 0; i < cards.Length; i++)
        {
            cards[i].Fly(origin, i % 2 == 0 ? 34 : -34);
            sound.PlayWooshFast();
            yield return new WaitSeconds(CardInterval);
        }
        yield return new WaitSeconds(0.5f);
        foreach (CrateItemGainAnimation card in cards)
        {
            // Pause longer before rarer cards.
            yield return new WaitSeconds(card.rarity switch { RARITY.COMMON => 0.07f, RARITY.RARE => 0.13f, RARITY.EPIC => 0.35f, _ => 0.7f });
            Flip(card);
        }
        yield return new WaitSeconds(0.35f);
        OnAnimationCompleteEvent();
    }

    private void Flip(CrateItemGainAnimation card)
    {
        AudioManager sound = AudioManager.instance;
        card.Flip();
        switch (card.rarity)
        {
            // Returns early, so a common card neither flashes the screen nor changes the case's
            // glow.
            case RARITY.COMMON: sound.PlayTick(); return;
            case RARITY.RARE: sound.PlayHighlightGun(); break;
            case RARITY.EPIC: sound.PlayLevelUp1(); break;
            default: sound.PlayLevelUp3(); break;
        }
        float strength = card.rarity == RARITY.RARE ? 0.05f : card.rarity == RARITY.EPIC ? 0.2f : 0.42f;
        flash.color = card.rarity.Color().WithAlpha(strength);
        Tweens.To(() => flash.alpha, flash.SetIMGAlpha, 0, 0.5f, flash, "alpha");
        box.Glow(card.rarity.Color(), GlowIntensity(card.rarity));
    }

    /// <summary>Skips to the end of the sequence.</summary>
    private void ShowResult()
    {
        // Stopped first, so that no further card flies or flips over the final state.
        sequence?.Stop();
        // A tween still running would overwrite the values set below. These are the targets passed
        // to Tweens.To in this class; a tween on a new target needs an entry here too.
        foreach (object moving in (object[])[dimmer, flash, crateFrame, holder]) Tween.Kill(moving);
        (dimmer.alpha, flash.alpha) = (DimAlpha, 0);
        (crateFrame.offsetMin, crateFrame.offsetMax, holder.eulerAngles) = (restMin, restMax, Vector3.Zero);
        // Goes by the best card again, because flips may have set the glow to a lesser card's
        // colour.
        box.ShowOpen(BestRarity.Color(), GlowIntensity(BestRarity));
        foreach (CrateItemGainAnimation card in cards) card.SnapFaceUp();
        OnAnimationCompleteEvent();
    }

    private void OnAnimationCompleteEvent()
    {
        AudioManager.instance.PlayCratePrize();
        skipButton.SetActive(false);
        ShowUpgradeReadyIndicators();
        ShowNewGunIndicators();
        ShowRefundUIs();
        doneAnimationButton.SetActive(true);
    }

    private void ShowUpgradeReadyIndicators() { foreach (CrateItemGainAnimation card in upgradeReadyItems) card.ToggleUpgradeIndicator(true); }
    private void ShowNewGunIndicators() { foreach (CrateItemGainAnimation card in newGunItems) card.ToggleNewGunIndicator(true); }
    private void ShowRefundUIs() { foreach (CrateItemGainAnimation card in refundUIs) card.ToggleRefundUI(true); }

    /// <summary>Aborts the sequence, for when the shop closes.</summary>
    public void Cancel()
    {
        // The canvas doubles as the sign that an opening is in progress, so calling this at
        // another time leaves the music alone.
        if (!canvas.enabled) return;
        sequence?.Stop();
        AudioManager.instance.FadeBGMVolume(1, MusicSeconds);
        canvas.enabled = false;
    }

    private void CloseAnimation()
    {
        Cancel();
        // Cancel alone doesn't notify the shop, since the shop itself calls it when closing; only
        // the done button reports a finish.
        Shop.OnGunCrateAnimationFinish();
    }

    /// <summary>
    /// Moves the case by its frame while turning it to face front. The two tweens on the frame
    /// carry different names, "min" and "max", to tell them apart on one target.
    /// </summary>
    private void Glide(float seconds)
    {
        Tweens.To(() => crateFrame.offsetMin, min => crateFrame.offsetMin = min, restMin, seconds, crateFrame, "min").SetEase(Ease.InOutCubic);
        Tweens.To(() => crateFrame.offsetMax, max => crateFrame.offsetMax = max, restMax, seconds, crateFrame, "max").SetEase(Ease.InOutCubic);
        Tweens.To(() => holder.eulerAngles, turn => holder.eulerAngles = turn, Vector3.Zero, seconds, holder, "turn").SetEase(Ease.InOutCubic);
    }

    private static float GlowIntensity(RARITY rarity) => rarity switch { RARITY.COMMON => 0.7f, RARITY.RARE => 1.1f, RARITY.EPIC => 1.7f, _ => 2.5f };
}
