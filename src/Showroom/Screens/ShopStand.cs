/*
 * Fills the shop's tabs, the crate opening and the small shop with made-up content, one public
 * method for each look. A tab's method calls Make, which sets up the shell and opens the shop at
 * that tab, then parents tiles to the tab's holder and stands a crate, a gun or just the room
 * behind them. The opening pages take their own way through Opening and Open, and Mini stands on
 * the workshop's finish page instead. Content comes from the shipped tables, the gun catalogue or
 * figures written here. Stand.Shell and Stand.Guns are shared, so the set-up has to come before
 * anything that fills or frames.
 */
using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Finishes;
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Shop;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

internal static class ShopStand
{
    /// <summary>
    /// The tab is the number given to ShopScreen.Open: 0 featured, 1 crates, 2 customise, 3 supply,
    /// 4 gold, 5 cash, 6 tickets, 7 medals. A method must pass the tab whose holder it fills, or
    /// its tiles end up on a page that is not open.
    /// </summary>
    private static ShopManager Make(int tab)
    {
        // Comes first because it sets Stand.Shell, which Follow reads below, and brings in the gun
        // manager that the pages ask for names and icons.
        Stand.Begin();
        var shop = new SceneObject(nameof(ShopManager)).AddComponent<ShopManager>();
        ShopScreen.Build(shop);
        Stand.Follow(shop.canvas);
        ShopScreen.Open(shop, tab);
        // The supply tab carries its alert on all pages but its own.
        shop.supplyTabAlertObj.SetActive(tab != 3);
        return shop;
    }

    /// <summary>Puts a case on the table, its lid open by so many degrees. The answer is the lid.</summary>
    private static Transform ShowCrate(string address, RectTransform frame, float lid = 0, Vector3? turn = null)
    {
        // Instantiated here rather than through Stand.Room, because the room's table is needed
        // further down as the ground the crate stands on.
        SceneObject room = Assets.Instantiate(Backdrops.Shop);
        Camera eye = Stand.Eye();
        // Replaces the pose Stand.Eye has just given: the camera goes up from 0.28 to 0.42 and
        // tilts by 11 degrees, to look down on the table.
        eye.transform.localPosition = new(0, 0.42f, -1.6f);
        eye.transform.localRotation = Angles.ToRotation(11, 0, 0);
        SceneObject crate = Assets.Instantiate(address);
        // The crate's model needs a child named Lid. It turns about its own z axis, so 0 is shut
        // and 68 is the open look used by Opened.
        crate.transform.Find("Lid")!.localRotation = Angles.ToRotation(0, 0, lid);
        // The box is given by two opposite corners mirrored about the origin, with the crate's
        // Size.X running along z and a fixed 0.17 to either side in x. Without a turn the crate
        // stands at 24 degrees; the turn is nullable so that a caller can still ask for zero, as
        // Opening does.
        FramedSubject place = Stand.Place(crate, new(-new Vector3(0.17f, GunCrate.Size.Y / 2, GunCrate.Size.X / 2), new(0.17f, GunCrate.Size.Y / 2, GunCrate.Size.X / 2)), eye, frame, turn ?? new(0, 24, 0));
        (place.upright, place.ground, place.groundTop) = (true, room.transform.Find("Table"), -0.297f);
        return crate.transform.Find("Lid")!;
    }

    /// <summary>
    /// Fills two lists, the crates on sale and the guns in the chosen one, then puts the chosen
    /// crate on the table.
    /// </summary>
    public static void Crates()
    {
        ShopManager shop = Make(1);
        // One tile for each shipped crate, in table order, with only the Enforcer highlighted.
        foreach (CrateEntry crate in GameTables.Shipped.Crates.Crates)
        {
            ShopCrateItemUI tile = CratePage.Crate();
            tile.transform.SetParent(shop.crateItemsHolder, keepWorldPose: false);
            (tile.id, tile.itemNameText.text, tile.itemIcon.sprite) = (crate.Id, crate.Id.ToString(), GunCrate.Picture(crate.Id));
            tile.highlightObj.SetActive(crate.Id == GunCrateID.ENFORCER);
            tile.alertUI.SetActive(false);
        }
        shop.crateNameText.text = "Enforcer";
        // The contents are read from the first crate of the table, while the name, the highlight
        // and the model ask for the Enforcer outright. They agree as long as the Enforcer stays
        // first.
        foreach (GunID id in GameTables.Shipped.Crates.Crates[0].DropTable.Keys)
        {
            ShopCrateContentItemUI tile = CratePage.Gun();
            tile.transform.SetParent(shop.crateContentItemHolder, keepWorldPose: false);
            // A gun in the drop table must be known to the catalogue, since its name and icon are
            // read without a null check.
            GunObject gun = Stand.Guns.GetGunData(id)!;
            (tile.contentName.text, tile.contentIMG.sprite) = (gun.displayName, gun.icon);
            PageParts.Tint(tile.rarityImg, gun.rarity);
        }
        (shop.buy1CratePriceText.text, shop.buy10CratePriceText.text, shop.buy10CrateCutdownPriceText.text) = (Util.GOLD_SPRITE + " 100", Util.GOLD_SPRITE + " 900", "<s>1000</s>");
        ShowCrate(GunCrate.Address(GunCrateID.ENFORCER), shop.crateFrame);
    }

    /// <summary>
    /// Lays the odds panel over the finished crates page. Crates has to run first, as the panel is
    /// reached through ShopManager.instance.
    /// </summary>
    public static void Odds()
    {
        Crates();
        OddsUI odds = ShopManager.instance.oddsUI;
        odds.sceneObject.SetActive(true);
        // Last among its siblings, so that it is drawn over the page.
        odds.transform.SetAsLastSibling();
        odds.descriptionText.text = "Get Guns from Gun Crates. Use duplicates to upgrade your gun and unlock more parts.";
        // The three shares add up to 100 (75 + 15 + 10), which leaves nothing for legendary, so
        // that row is hidden below.
        Write(odds.commonOddsText, "COMMON", 75);
        Write(odds.rareOddsText, "RARE", 15);
        Write(odds.epicOddsText, "EPIC", 10);
        odds.legendaryOddsObj.SetActive(false);
        // The rarity keeps the label's own colour and the share goes under it, smaller and white:
        // COMMON, then Odds 75%.
        static void Write(Text label, string rarity, int share) => label.text = $"{rarity}\n<color=white><size=30>Odds {share}%</size></color>";
    }

    /// <summary>
    /// Turns one dealt card into a given result. The flags only switch badges, so they can be
    /// combined freely.
    /// </summary>
    private static void Clear(CrateItemGainAnimation card, GunID id, bool fresh, bool upgrade, int refund)
    {
        GunObject gun = Stand.Guns.GetGunData(id)!;
        (card.crateItemGainName.text, card.crateItemGainIMG.sprite) = (gun.displayName, gun.icon);
        PageParts.Tint(card.crateBGIMG, gun.rarity, 0.42f);
        card.newGunIndicatorUI.SetActive(fresh);
        card.upgradeIndicatorUI.SetActive(upgrade);
        // A refund of 0 hides the badge; its text is still written but not seen. A refund of 60
        // reads as a plus, the gold sign and 60.
        card.refundUI.SetActive(refund > 0);
        card.refundText.text = $"+ {Util.GOLD_SPRITE} {refund}";
    }

    /// <summary>
    /// Sets the stage before any card is seen: no balances, the crate facing straight ahead, both
    /// card groups and the done button hidden. The lid is handed back because Open has to move it
    /// later.
    /// </summary>
    private static (CrateAnimation Opening, Transform Lid) Opening(float lid)
    {
        Stand.Begin(balances: false);
        CrateAnimation opening = CrateOpening.Build(new SceneObject(nameof(ShopManager)).AddComponent<ShopManager>());
        Stand.Follow(opening.canvas);
        opening.tenCardsObj.SetActive(false);
        opening.oneCardObj.SetActive(false);
        opening.doneAnimationButton.SetActive(false);
        return (opening, ShowCrate(GunCrate.Address(GunCrateID.DEMOLISHER), opening.crateFrame, lid, Vector3.Zero));
    }

    /// <summary>
    /// The still look: the lid stands open at 68 degrees and no cards follow.
    /// </summary>
    public static void Opened() => Opening(68);

    /// <summary>The lid rises, the room darkens, the cards are dealt.</summary>
    private static void Open(CrateAnimation opening, Transform lid, SceneObject cards, params CrateItemGainAnimation[] dealt) => Stand.Later(() => Entrances.Open(lid, () =>
    {
        // Made only once Entrances.Open calls back, so the crate is not dimmed while its lid
        // rises. As the first sibling it lies behind the cards.
        Widgets.Scrim(opening.canvas.transform, Style.Ink9.WithAlpha(0.6f)).transform.SetAsFirstSibling();
        cards.SetActive(true);
        // The group is switched on before its cards are dealt. The cast means that a card's
        // transform must be a RectTransform, or this throws.
        Entrances.Deal([.. dealt.Select(card => (RectTransform)card.transform)], opening.doneAnimationButton);
    }));

    /// <summary>
    /// Starts from a shut lid, writes the ten results while the cards are still hidden, then lets
    /// Open play the scene.
    /// </summary>
    public static void TenCards()
    {
        (CrateAnimation opening, Transform lid) = Opening(0);
        GunID[] guns = [GunID.TEC9, GunID.UZI, GunID.MB590, GunID.TEC9, GunID.DEAGLE, GunID.UZI, GunID.AK, GunID.TEC9, GunID.UZI, GunID.MB590];
        // Shows the different outcomes side by side: cards 2 and 4 (MB590, DEAGLE) are new, 6 and
        // 9 (AK, MB590) are upgrades, 7 (TEC9) pays back 60 and the rest are plain. The page must
        // have at least as many cards as there are guns here.
        for (int i = 0; i < guns.Length; i++) Clear(opening.tenCrateAnimationItems[i], guns[i], i is 2 or 4, i is 6 or 9, i is 7 ? 60 : 0);
        Open(opening, lid, opening.tenCardsObj, [.. opening.tenCrateAnimationItems]);
    }

    /// <summary>
    /// The same path as TenCards with a single card, a new gun with neither upgrade nor refund.
    /// </summary>
    public static void OneCard()
    {
        (CrateAnimation opening, Transform lid) = Opening(0);
        Clear(opening.oneCrateAnimationItem, GunID.DEAGLE, true, false, 0);
        Open(opening, lid, opening.oneCardObj, opening.oneCrateAnimationItem);
    }

    /// <summary>
    /// Keeps the full width and the band from 0.24 to 0.78 of the height, a little over half, so
    /// the pattern is cropped to a wide tile instead of being squeezed.
    /// </summary>
    private static Sprite Swatch(CamoID camo) => new(FinishIcons.Draw(camo, 0, 256)) { uvMin = new(0, 0.24f), uvMax = new(1, 0.78f) };

    public static void Customise()
    {
        ShopManager shop = Make(2);
        shop.customizeCamoHighlight.SetActive(true);
        CamoData chosen = Stand.Guns.GetCamo(CamoID.FLORAL, GunID.M4)!;
        // False sorts before true, so the chosen finish comes first and the others keep their
        // order. Take comes after the sort, so the chosen one cannot fall outside the 14.
        foreach (CamoData camo in Stand.Guns.camoAssets.camoData[GunID.UNASSIGNED].Where(camo => camo.itemUnlockMethod is ItemUnlockMethod.BUY_WITH_CASH or ItemUnlockMethod.BUY_WITH_GOLD).OrderBy(camo => camo != chosen).Take(14))
        {
            LuckyBoxContentUI tile = PreviewPage.Item();
            tile.transform.SetParent(shop.customizationItemsContentHolder, keepWorldPose: false);
            (tile.contentIMG.sprite, tile.contentName.text, tile.rarityImg.color) = (Swatch(camo.camoID), camo.camoName, PageParts.BarOf(camo.rarity));
            tile.highlightIMG.SetActive(camo == chosen);
            tile.priceUI.SetActive(true);
            tile.priceText.text = $"{(camo.itemUnlockMethod == ItemUnlockMethod.BUY_WITH_CASH ? Util.CASH_SPRITE : Util.GOLD_SPRITE)} {camo.unlockPrice:N0}";
        }
        (shop.buyCustomizationItemNameText.text, shop.customizationItemRarityText.text, shop.buyCustomizationPriceText.text) = (chosen.camoName, "<color=#00a9dc>RARE</color>", $"{Util.GOLD_SPRITE} {chosen.unlockPrice}");
        // Stand.Show has fitted the muzzle by the time it returns, so Wear covers that part too.
        Wear(chosen, Stand.Show(GunID.M4, Stand.Room(), shop.customizationGunFrame, new(4, 22, 0), (PART_CATEGORY.MUZZLE, 1)));
    }

    /// <summary>
    /// Covers the active part of each category and skips categories that have none. Parts fitted
    /// afterwards would not get the finish.
    /// </summary>
    private static void Wear(CamoData camo, GunObject gun)
    {
        foreach (GunPartCategoryData category in gun.partsCategories) category.activePart?.model.Cover(-1, camo);
    }

    public static void Medals()
    {
        ShopManager shop = Make(7);
        shop.medalCamoHighlight.SetActive(true);
        CamoData chosen = Stand.Guns.GetCamo(CamoID.PEACOCK, GunID.M4)!;
        // Cheapest first, and without a limit, unlike Customise.
        foreach (CamoData camo in Stand.Guns.camoAssets.camoData[GunID.UNASSIGNED].Where(camo => camo.itemUnlockMethod == ItemUnlockMethod.MEDAL_SHOP).OrderBy(camo => camo.unlockPrice))
        {
            ShopMedalItemUI tile = PreviewPage.Medal();
            tile.transform.SetParent(shop.medalItemsHolder, keepWorldPose: false);
            (tile.itemIcon.sprite, tile.itemNameText.text, tile.rarityImg.color, tile.itemPriceText.text) = (Swatch(camo.camoID), camo.camoName, PageParts.BarOf(camo.rarity), $"{Util.MEDAL_SPRITE} {camo.unlockPrice:N0}");
            tile.highlightUI.SetActive(camo == chosen);
            // Copper alone goes on to the lines below, to show how an owned item looks.
            if (camo.camoID != CamoID.COPPER) continue;
            tile.ownedUI.SetActive(true);
            // Hides the parent of the price text, so that what surrounds the price goes with it.
            tile.itemPriceText.transform.parent!.sceneObject.SetActive(false);
        }
        (shop.currentMedalItemNameText.text, shop.currentMedalItemRarityText.text, shop.currentMedalItemPriceText.text) = (chosen.camoName, "<color=#ff00fc>EPIC</color>", $"{Util.MEDAL_SPRITE} {chosen.unlockPrice:N0}");
        (shop.currentSeasonHeader.text, shop.currentSeasonTimerHeader.text, shop.currentSeasonTimerText.text, shop.medalAmountText.text) = ("Season 9", "Next season", "Starts in 21d 6h 5m", Util.MEDAL_SPRITE + " 3,150");
        Wear(chosen, Stand.Show(GunID.M4, Stand.Room(), shop.medalGunFrame, new(4, 22, 0), (PART_CATEGORY.MUZZLE, 1)));
    }

    public static void Supply()
    {
        ShopManager shop = Make(3);
        // Shut, and turned a little further than the default 24 degrees.
        ShowCrate(GunCrate.Supply, shop.supplyFrame, 0, new(0, 28, 0));
    }

    /// <summary>
    /// Fills a tile for gold, cash or tickets alike. The pile picks the picture for its kind, and
    /// clip shows the description, which is on for the first pack of cash and of tickets and off
    /// for gold.
    /// </summary>
    private static void Pack(ShopExchangeItemUI tile, Transform holder, PAYOUT kind, int pile, string amount, string price, bool clip = false)
    {
        tile.transform.SetParent(holder, keepWorldPose: false);
        (tile.itemIcon.sprite, tile.itemRewardAmountText.text, tile.itemPriceText.text) = (ShopGoods.Picture(kind, pile), amount, price);
        tile.itemDescObj.SetActive(clip);
    }

    public static void Gold()
    {
        ShopManager shop = Make(4);
        Stand.Room(Backdrops.Shop);
        (string Amount, string Price)[] packs = [("100", "4,000"), ("300", "11,500"), ("1,100", "40,000"), ("2,500", "87,500"), ("6,000", "198,000"), ("14,000", "434,000")];
        for (int i = 0; i < packs.Length; i++)
        {
            ShopGoldItemUI tile = ExchangePage.Gold();
            Pack(tile, shop.goldItemsHolder, PAYOUT.PREMIUM_CURRENCY, i + 1, packs[i].Amount, $"{Util.CASH_SPRITE} {packs[i].Price}");
            // The last pack earns its banner: 434,000 for 14,000 is 31 cash for one gold, against
            // 40 in the first pack and about 36 in the popular one.
            tile.mostPopularBanner.SetActive(i == 2);
            tile.bestValueBanner.SetActive(i == 5);
        }
    }

    public static void Cash()
    {
        ShopManager shop = Make(5);
        Stand.Room(Backdrops.Shop);
        (string Amount, string Price)[] packs = [("150", "Free clip"), ("500", "40"), ("1,300", "100"), ("3,400", "250"), ("8,500", "600"), ("17,500", "1,200")];
        // The first pack is paid with a clip, so its price stands without the gold sign. The
        // pictures run from pile 1 to 6 with the amounts.
        for (int i = 0; i < packs.Length; i++) Pack(ExchangePage.Pack<ShopCashItemUI>(), shop.cashItemsHolder, PAYOUT.NORMAL_CURRENCY, i + 1, packs[i].Amount, i == 0 ? packs[i].Price : $"{Util.GOLD_SPRITE} {packs[i].Price}", i == 0);
    }

    public static void Mini()
    {
        // Gives the page that the small shop opens over. Make is not called here, so this must run
        // before Follow needs the shell.
        WorkshopStand.Finish();
        var shop = new SceneObject(nameof(ShopManager)).AddComponent<ShopManager>();
        MiniShop.Build(shop);
        Stand.Follow(shop.miniShopCanvas);
        shop.miniShopCanvas.enabled = true;
        shop.miniShopCashUI.SetActive(true);
        shop.miniShopHeader.text = "More cash";
        (string Amount, string Price)[] packs = [("150", "Free clip"), ("500", "40"), ("1,300", "100"), ("3,400", "250"), ("8,500", "600"), ("17,500", "1,200")];
        for (int i = 0; i < packs.Length; i++) Pack(ExchangePage.Pack<ShopCashItemUI>(small: true), shop.miniShopCashHolder, PAYOUT.NORMAL_CURRENCY, i + 1, packs[i].Amount, i == 0 ? packs[i].Price : $"{Util.GOLD_SPRITE} {packs[i].Price}", i == 0);
    }

    public static void Tickets()
    {
        ShopManager shop = Make(6);
        Stand.Room(Backdrops.Shop);
        (string Amount, string Price)[] packs = [("1", "1h 30m"), ("1", Util.CASH_SPRITE + " 200"), ("5", Util.CASH_SPRITE + " 900"), ("3", Util.GOLD_SPRITE + " 30"), ("10", Util.GOLD_SPRITE + " 90"), ("30", Util.GOLD_SPRITE + " 240")];
        // Picked by hand because the amounts do not rise evenly: 1, 1, 5, 3, 10 and 30 tickets get
        // piles 1, 1, 4, 3, 5 and 6, so a larger amount has the larger picture.
        int[] piles = [1, 1, 4, 3, 5, 6];
        // The prices already hold their own signs, since they mix a waiting time, cash and gold.
        for (int i = 0; i < packs.Length; i++) Pack(ExchangePage.Pack<ShopTicketItemUI>(), shop.ticketItemsHolder, PAYOUT.EVENT_TICKET, piles[i], packs[i].Amount, packs[i].Price, i == 0);
    }

    public static void Featured()
    {
        ShopManager shop = Make(0);
        Stand.Room(Backdrops.Shop);
        // Picks five offers by id and shows them in the table's order, not in the order written
        // here. An id missing from the table is passed over silently.
        foreach (OfferEntry entry in GameTables.Shipped.Featured.FeaturedItems.Where(entry => entry.ItemId is "m4sale" or "starter_1" or "pack_gentleman" or "pack_odyssey" or "pack_bullion"))
        {
            ShopFeaturedItemUI offer = FeaturedPage.Offer(entry.IsFlashSale);
            offer.transform.SetParent(shop.featuredItemHolder, keepWorldPose: false);
            (offer.itemHeaderText.text, offer.itemDescText.text, offer.itemPriceText.text) = (entry.ItemHeader, entry.ItemDesc, $"{Util.GOLD_SPRITE} {entry.ItemPrice}");
            offer.flashSaleItemHolder.SetActive(entry.IsFlashSale);
            offer.tieredItemHolder.SetActive(entry.IsTieredIAP);
            (offer.itemSaleDuration.text, offer.tieredItemTimer.text, offer.itemAmountBig.text) = ("10H 34M", "6d 23h", "x" + entry.Payout[0].PayoutAmount);
            // The first payout gives the offer its picture, so an offer needs at least one, and it
            // must be a finish or a gun.
            PayoutEntry first = entry.Payout[0];
            if (first.CamoData is { } camo) offer.itemIcon.sprite = new Sprite(FinishIcons.Draw(camo, 0, 448)) { uvMin = new(0, 0.17f), uvMax = new(1, 0.83f) };
            else
            {
                (offer.itemIcon.sprite, offer.itemIcon.preserveAspect) = (Stand.Guns.GetGunData(first.GunData!.Value)!.icon, true);
                offer.itemIcon.AcrossTop(30, 46, 30, 230);
            }
            // A flash sale shows no list; other offers get a line for each payout, the first
            // included.
            if (entry.IsFlashSale) continue;
            foreach (PayoutEntry line in entry.Payout) FeaturedPage.Line(offer, Say(line));
        }
    }

    /// <summary>
    /// Gives the wording of one payout line. Types not named fall through to gold, so a new kind of
    /// payout needs its own case. Guns, finishes and reticles need their id set and known; the M4
    /// is only there to look the finish up, as just its name is used.
    /// </summary>
    public static string Say(PayoutEntry line) => line.PayoutType switch
    {
        PAYOUT.GUNS => $"{line.PayoutAmount} x {Stand.Guns.GetGunData(line.GunData!.Value)!.displayName}",
        PAYOUT.CAMO => Stand.Guns.GetCamo(line.CamoData!.Value, GunID.M4)!.camoName,
        PAYOUT.RETICLE => Stand.Guns.GetReticle(line.ReticleData!.Value)!.reticleName + " reticle",
        PAYOUT.NORMAL_CURRENCY => $"{Util.CASH_SPRITE} {line.PayoutAmount:N0}",
        PAYOUT.EVENT_TICKET => $"{Util.TICKET_SPRITE} {line.PayoutAmount:N0}",
        _ => $"{Util.GOLD_SPRITE} {line.PayoutAmount:N0}",
    };
}
