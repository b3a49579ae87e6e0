/*
 * Dresses the workshop's pages for finishes and reticles, and the purchase question, with made-up
 * content. Finish and Reticle go the same way: MakeBuild gives the workshop, HideParts clears away
 * the part building, the page's own panels are switched on and filled from the gun manager's
 * lists, and an M4 is stood in view. Purchase runs Finish and lays its pop-up over the result.
 * HideParts has to come before the panels are filled, and the gun must have its parts before it is
 * covered or aimed.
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
    /// Switches off what belongs to choosing parts and switches on what both pages share, the
    /// colour panel and the balances. The panels for finishes or reticles are left to the caller.
    /// </summary>
    private static void HideParts(WorkshopManager workshop)
    {
        workshop.basicBuildGunPartsBG.sceneObject.SetActive(false);
        workshop.saveToRackButtonBG.SetActive(false);
        workshop.colorCamoButton.sceneObject.SetActive(false);
        workshop.customizeSightReticleButton.sceneObject.SetActive(false);
        workshop.basicBuildScrollRect.sceneObject.SetActive(false);
        workshop.buildGunStatsUIHolder.SetActive(false);
        workshop.openBuildGunStatsUIButton.sceneObject.SetActive(false);
        workshop.zoomInButton.sceneObject.SetActive(false);
        workshop.inspectModeToggle.sceneObject.SetActive(false);
        workshop.basicBuildColorBG.sceneObject.SetActive(true);
        // This page has its own canvas for the balances, so the amounts are written again, the
        // same as in Stand.Begin.
        workshop.camoReticlePlayerCashGoldCanvas.enabled = true;
        (workshop.camoReticleCashText.text, workshop.camoReticleGoldText.text) = (Util.CASH_SPRITE + "48,250", Util.GOLD_SPRITE + "1,340");
    }

    /// <summary>
    /// Takes the hex digits without the hash, as the input field shows them; the hash is added only
    /// for parsing. The picker, the preview and the field are set together so that they agree.
    /// </summary>
    private static void ShowColor(WorkshopManager workshop, string hex)
    {
        workshop.colorPicker.SetWithoutNotify(Color.Hex("#" + hex));
        (workshop.colorPickerReviewImage.color, workshop.colorPickerInputField.text) = (Color.Hex("#" + hex), hex);
    }

    public static void Finish()
    {
        WorkshopManager workshop = MakeBuild();
        HideParts(workshop);
        foreach (RectTransform side in (RectTransform[])[workshop.basicBuildCamoBG, workshop.camoVariantBG]) side.sceneObject.SetActive(true);
        workshop.seperateCamoUIHolder.SetActive(true);
        // Set before Stand.Show is given the frame. The third value follows
        // FinishScreen.ListWidth, so a change to the list's width carries over to the gun's place.
        workshop.buildGunFrame.Filling(450, 180, FinishScreen.ListWidth + 110, 260);
        GunObject gun = Stand.Show(GunID.M4, Stand.Room(), workshop.buildGunFrame, new(0, 0, 0), Fitted);
        CamoData chosen = Stand.Guns.GetCamo(CamoID.GEOMETRIC, GunID.M4)!;
        // Only three categories get the finish; the other parts keep their own look beside it. A
        // category without an active part is skipped.
        foreach (GunPartCategoryData category in gun.partsCategories.Where(category => category.partCategory is PART_CATEGORY.HANDGUARD or PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.BODY)) category.activePart?.model.Cover(-1, chosen);
        int place = 0;
        foreach (CamoData camo in Stand.Guns.camoAssets.camoData[GunID.UNASSIGNED].Where(camo => camo.itemUnlockMethod is not (ItemUnlockMethod.NOT_ASSIGNED or ItemUnlockMethod.NO_LONGER_AVAILABLE)))
        {
            BasicBuildCamoUI tile = FinishScreen.Finish();
            tile.transform.SetParent(workshop.basicBuildCamoContent, keepWorldPose: false);
            (tile.colorTypeCamoImg.sprite, tile.camoNameText.text, tile.rarityImg.color) = (Swatch(camo.camoID), camo.camoName, PageParts.BarOf(camo.rarity));
            tile.colorPickerUI.sceneObject.SetActive(camo.type == CAMO_TYPE.COLOR);
            tile.highlightObj.SetActive(camo == chosen);
            // Compares the place before it is raised, so places 0 to 6 are owned: seven tiles, to
            // match the 007 in the count below.
            bool owned = place++ < 7;
            // An owned finish is passed on with price 0, which hides its price chip.
            Price(tile.priceUI, tile.priceText, owned ? 0 : camo.unlockPrice, camo.itemUnlockMethod);
            // The lock is for what is neither owned nor for sale. An unowned finish with a price
            // shows the price instead.
            tile.lockedUI.sceneObject.SetActive(!owned && camo.unlockPrice == 0);
            // The place has already been raised, so the loop ends once the 24th tile is complete.
            if (place == 24) break;
        }
        // A fixed text, not counted from the list; change it along with the number of owned tiles.
        workshop.camoCountText.text = "UNLOCKED <color=white>007/052</color>";
        foreach (string piece in (string[])["Upper", "Lower"])
        {
            SeperateCamoButton button = FinishScreen.Piece(piece);
            button.transform.SetParent(workshop.seperateCamoUIHolder.transform, keepWorldPose: false);
        }
        // Marks the whole gun, not one of its pieces, as the current choice.
        workshop.noSeperateButton.activeObj.SetActive(true);
        workshop.noSeperateButton.nameText.color = Style.Text1;
        // Three variants of the chosen finish, drawn with indexes 0 to 2, the first one
        // highlighted.
        for (int i = 0; i < 3; i++)
        {
            CamoVariantUI variant = FinishScreen.Variant();
            variant.transform.SetParent(workshop.camoVariantScrollSnap, keepWorldPose: false);
            variant.camoVariantImg.sprite = Swatch(CamoID.GEOMETRIC, i);
            variant.highlightObj.SetActive(i == 0);
        }
        ShowColor(workshop, "C8643C");
    }

    /// <summary>
    /// Price 0 hides the chip, though the text is still written. Cash has its own sign and any
    /// other method gets gold, so 1200 bought with cash reads as the cash sign and 1,200.
    /// </summary>
    private static void Price(SceneObject chip, Text label, int price, ItemUnlockMethod method)
    {
        chip.SetActive(price > 0);
        label.text = (method == ItemUnlockMethod.BUY_WITH_CASH ? Util.CASH_SPRITE : Util.GOLD_SPRITE) + " " + Stand.Number(price);
    }

    /// <summary>A sample as wide as a tile.</summary>
    private static Sprite Swatch(CamoID camo, int variant = 0) => new(FinishIcons.Draw(camo, variant, 256)) { uvMin = new(0, 0.24f), uvMax = new(1, 0.78f) };

    public static void Reticle()
    {
        WorkshopManager workshop = MakeBuild();
        HideParts(workshop);
        foreach (RectTransform side in (RectTransform[])[workshop.basicBuildReticleBG, workshop.reticleSizeAdjustBG]) side.sceneObject.SetActive(true);
        foreach (ReticleData reticle in Stand.Guns.reticleAssets.reticleData.Where(reticle => reticle.itemUnlockMethod is not (ItemUnlockMethod.NOT_ASSIGNED or ItemUnlockMethod.NO_LONGER_AVAILABLE)).Take(24))
        {
            BasicBuildReticleUI tile = FinishScreen.Reticle();
            tile.transform.SetParent(workshop.basicBuildReticleContent, keepWorldPose: false);
            (tile.reticleIcon.sprite, tile.reticleNameText.text, tile.rarityImg.color) = (reticle.reticleIconSprite, reticle.reticleName, PageParts.BarOf(reticle.rarity));
            tile.highlightObj.SetActive(reticle.reticleID == ReticleID.TARGET_DOT);
            // The target dot stands for the one in use, so it is passed on with price 0 and shows
            // no chip.
            Price(tile.priceUI, tile.priceText, reticle.reticleID == ReticleID.TARGET_DOT ? 0 : reticle.unlockPrice, reticle.itemUnlockMethod);
            // Default reticles have no price either but are free to use, so they get no lock.
            tile.lockedUI.sceneObject.SetActive(reticle.unlockPrice == 0 && reticle.itemUnlockMethod != ItemUnlockMethod.DEFAULT);
        }
        workshop.reticleCountText.text = "UNLOCKED <color=white>005/045</color>";
        workshop.reticleSizeText.text = "0.55";
        ShowColor(workshop, "FF3B30");

        // Stand.Show is not used here, because the gun is held up to the camera and not fitted
        // into a frame.
        Camera view = Stand.Room();
        GunObject gun = Stand.Guns.SpawnNewGun(GunID.M4)!;
        gun.ResetDefaultGunParts();
        foreach ((PART_CATEGORY category, int part) in Fitted) gun.ToggleActiveGunPart(category, part);
        // Copies the gun's build and changes only the reticle. Its colour and size repeat the
        // FF3B30 and 0.55 written into the panel above.
        gun.Show(gun.build with { Reticle = new(ReticleID.TARGET_DOT, "FF3B30", 0.55f) });
        gun.ToggleActiveGunPart(PART_CATEGORY.SIGHT, 2);
        // Read after the sight is switched, since the aiming pose below belongs to the sight that
        // is active now.
        GunPartData sight = gun.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT)!;
        gun.transform.SetParent(view.transform, keepWorldPose: false);
        // The aiming pose is relative to the eye, so the gun is made a child of the camera first.
        // The extra 0.13 moves it a little further ahead.
        gun.transform.SetLocalPose(sight.aimDownSightGunPos + new System.Numerics.Vector3(0, 0, 0.13f), Angles.ToRotation(sight.aimDownSightGunRot));
    }

    public static void Purchase()
    {
        // Must run first: it makes the workshop that is read from WorkshopManager.instance next,
        // and the page seen behind the question.
        Finish();
        WorkshopManager workshop = WorkshopManager.instance;
        workshop.unlockInfoPopUpCanvas.enabled = true;
        workshop.purchaseBlackBG.SetActive(true);
        CamoData camo = Stand.Guns.GetCamo(CamoID.FLORAL, GunID.M4)!;
        // The whole drawing this time, without the crop that Swatch makes for tiles.
        workshop.purchaseItemIcon.sprite = new Sprite(FinishIcons.Draw(camo.camoID, 0, 256));
        workshop.purchaseItemDescription.text = $"Purchase {camo.camoName} for {Util.GOLD_SPRITE} {camo.unlockPrice}?";
    }
}
