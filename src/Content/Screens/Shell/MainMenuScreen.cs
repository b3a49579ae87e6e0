/*
 * Builds the main menu under one top object and fills the fields of its MainMenuManager, which
 * drives the menu afterwards. Build makes the canvas and a full-size page, then lets MainButtons,
 * Events, SmallButtons and Progress each add a group of buttons to that page and store them in the
 * manager. Parts that depend on the player's state, such as alerts, the shop bonus and the locked
 * notes, are created here but start inactive. The canvas starts disabled, so nothing shows until
 * it is enabled.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The main menu's layout: main buttons on the left, events below the gun, icon buttons at the upper right.</summary>
internal static class MainMenuScreen
{
    /// <summary>
    /// ButtonPitch is the distance from one main button's top to the next: 118 - 104 leaves a gap
    /// of 14. It must stay above ButtonHeight, or the buttons overlap.
    /// </summary>
    private const float ButtonWidth = 440, ButtonHeight = 104, ButtonPitch = 118, CardWidth = 352, CardHeight = 122, SmallSize = 72;

    public static SceneObject Build()
    {
        var top = new SceneObject("MainMenuManager");
        var menu = top.AddComponent<MainMenuManager>();
        menu.mainMenuCanvas = Canvas.Make("Main Menu Canvas", CanvasOrder.Menu, top.transform);
        Shade.FromLeft(menu.mainMenuCanvas.transform, 0.45f);
        Shade.FromBottom(menu.mainMenuCanvas.transform, 0.24f);
        RectTransform page = menu.mainMenuSafeArea = Widgets.Group(menu.mainMenuCanvas.transform, "Main Menu").Filling();
        MainButtons(menu, page);
        Events(menu, page);
        // Covers the avatar and name, which are on the shell's own canvas.
        menu.profileButton = Widgets.BareButton(page, "Profile Button", ButtonSkin.Bare).At(Corner.TopLeft, Style.MarginSide - 8, 32, 584, 96);
        SmallButtons(menu, page);
        Progress(menu, page);
        // The menu has a toast of its own on this page, apart from the shell's, so it is hidden
        // together with the menu canvas.
        menu.reminder = Popups.Toast(page);
        menu.mainMenuCanvas.enabled = false;
        return top;
    }

    private static void MainButtons(MainMenuManager menu, RectTransform page)
    {
        // The height is three buttons and the two gaps between them: 104 + 2 * 118 = 340. A fourth
        // button would need 3 * ButtonPitch here.
        RectTransform column = Widgets.Group(page, "Doors").At(Corner.Left, Style.MarginSide, 0, ButtonWidth, ButtonHeight + 2 * ButtonPitch);
        // Added to the position that At has just set, so it must come after that call.
        column.anchoredPosition += new Vector2(0, -32);
        (menu.goToWorkshopButton, _) = MainButton(0, "Workshop", "workshop", main: true);
        (menu.goToGunRangeButton, menu.gunRackIcon) = MainButton(1, "Gun racks", "rack");
        (menu.goToShopButton, menu.shopIcon) = MainButton(2, "Shop", "shop");
        menu.goToWorkshopButton.shortcut = KeyCode.Enter;
        menu.workshopButtonAlertObj = Alert(menu.goToWorkshopButton);
        menu.mainMenuShopAlertObj = Alert(menu.goToShopButton);
        // An outline over the button with a clear fill. It takes no pointer input, otherwise it
        // would swallow the clicks meant for the button beneath it.
        Plate shine = Widgets.Add<Plate>(menu.goToGunRangeButton.transform, "Shine").Filling();
        (shine.raycastTarget, shine.color, shine.edge, shine.cut) = (false, Color.clear, Style.Signal, Style.ButtonCut);
        menu.ftueRangeShine = shine.sceneObject;
        menu.ftueRangeShine.SetActive(false);
        // Tag returns the text, but the visible tag is the text's parent. That is why the parent
        // is the one placed and hidden, while the text is kept for changing the wording.
        Text bonus = Widgets.Tag(menu.goToShopButton.transform, "Gold Bonus", "BONUS");
        bonus.transform.parent!.At(Corner.Right, 24, 0, 110, 34);
        (menu.goldBonusShopButtonText, menu.goldBonusShopButtonObject) = (bonus, bonus.transform.parent!.sceneObject);
        menu.goldBonusShopButtonObject.SetActive(false);

        (Button, Icon) MainButton(int row, string text, string icon, bool main = false)
        {
            Button button = Widgets.BareButton(column, text + " Button", main ? ButtonSkin.Main : ButtonSkin.Dark, Style.CardCut)
                .At(Corner.TopLeft, 0, row * ButtonPitch, ButtonWidth, ButtonHeight);
            // The main button has a different skin from the others, so its icon and label need the
            // matching dark or light text colour.
            Color color = main ? Style.OnBone : Style.Text1;
            Icon glyph = Widgets.Icon(button.plate!.transform, icon, color).At(Corner.Left, 36, 0, 42, 42);
            // The icon ends at 36 + 42 = 78, so a left inset of 106 leaves 28 units before the
            // text.
            Text label = Widgets.Label(button.plate.transform, "Label", text, Style.Button with { size = 34, align = TextAlign.Left }, color)
                .Filling(106, 0, 20, 0);
            // Lists the graphics that the button recolours or dims with its state; a graphic left
            // out keeps its own colour.
            button.content = [glyph, label];
            return (button, glyph);
        }
    }

    private static void Events(MainMenuManager menu, RectTransform page)
    {
        // Cards are counted from the right edge, so index 2 is the leftmost of the three.
        menu.goToEventButton = Card(2, "Weekly event", "event", out menu.eventTimerText, out menu.eventDetailUI, out menu.eventLockedUI);
        // Faint, so that the text on it stays legible.
        Image backdrop = menu.eventButtonImage = Widgets.Add<Image>(menu.goToEventButton.plate!.transform, "Event Image").Filling(2, 2, 2, 2);
        (backdrop.raycastTarget, backdrop.covers, backdrop.cut, backdrop.alpha) = (false, true, Style.CardCut - 1, 0.2f);
        Shade.FromLeft(backdrop.transform, 0.8f);
        // Card gives timers the dimmer Text2; this one gets the brighter colour because a picture
        // can lie behind it.
        menu.eventTimerText.color = Style.Text1;
        // The image is created after the card's texts and icon and would cover them, so it is
        // moved to the back of the plate. Its shade is a child and moves along, and is also hidden
        // with it.
        backdrop.transform.SetSiblingIndex(0);
        backdrop.sceneObject.SetActive(false);
        menu.goToContestButton = Card(1, "Build contest", "contest", out menu.contestTimerText, out menu.contestDetailUI, out menu.contestLockedUI);
        // The timer and locked line are discarded, so nothing in the manager can change them: this
        // card keeps an empty timer and a hidden locked line.
        menu.goToPVPButton = Card(0, "PVP", "pvp", out _, out _, out _);
        (menu.eventAlertObj, menu.contestAlertObj, menu.pvpAlertObj) = (Alert(menu.goToEventButton), Alert(menu.goToContestButton), Alert(menu.goToPVPButton));

        Button Card(int fromRight, string text, string icon, out Text timer, out SceneObject detail, out SceneObject locked)
        {
            // With a pitch of 352 + 14 = 366, the card with index 2 starts 732 units further in
            // than the one with index 0.
            Button card = Widgets.BareButton(page, text + " Button", ButtonSkin.Dark, Style.CardCut)
                .At(Corner.BottomRight, Style.MarginSide + fromRight * (CardWidth + 14), Style.MarginBottom, CardWidth, CardHeight);
            Transform plate = card.plate!.transform;
            // The right inset of 84 keeps the texts clear of the icon, which takes up 26 + 42 = 68
            // units there.
            var texts = Widgets.Group(plate, "Texts").Filling(26, 0, 84, 0).sceneObject.AddComponent<VerticalLayout>();
            (texts.alignment, texts.spacing) = (new(0, 0.5f), 4);
            Text label = Widgets.Label(texts.transform, "Label", text, Style.Button with { size = 28, align = TextAlign.Left });
            timer = Widgets.Label(texts.transform, "Timer", "", Style.Label, Style.Text2);
            // The detail object is the timer line itself. It and the locked line sit in the same
            // vertical layout, so showing one and hiding the other swaps them in place.
            detail = timer.sceneObject;
            locked = Widgets.Label(texts.transform, "Locked",
                $"Unlocks at gun level {GameTables.Shipped.WeeklyEvents.WeeklyEventUnlockGunLvlReq}", Style.Label, Style.Text2).sceneObject;
            locked.SetActive(false);
            Icon glyph = Widgets.Icon(plate, icon, Style.Text2).At(Corner.Right, 26, 0, 42, 42);
            card.content = [label, glyph]; // not the timer: the countdown sets its colour
            return card;
        }
    }

    private static void SmallButtons(MainMenuManager menu, RectTransform page)
    {
        menu.openSettings = Small(0, "Settings", "settings");
        menu.shareScreenshot = Small(1, "Screenshot", "share");
        menu.openDailies = Small(2, "Daily", "daily");
        menu.newsButton = Small(3, "News", "news");
        (menu.screenshortAlert, menu.dailyRewardAlert) = (Alert(menu.shareScreenshot), Alert(menu.openDailies));

        // Counted from the right edge with a pitch of 72 + 12 = 84: Settings is in the corner and
        // News is 252 units further in.
        Button Small(int fromRight, string name, string icon) =>
            Widgets.IconButton(page, name + " Button", icon, 32)
                .At(Corner.TopRight, Style.MarginSide + fromRight * (SmallSize + 12), 132, SmallSize, SmallSize);
    }

    private static void Progress(MainMenuManager menu, RectTransform page)
    {
        // This button is 206 wide and the next starts 218 in, which leaves a gap of 12. Widening
        // it means moving the other too.
        menu.goToDailyMissionsButton = Widgets.Button(page, "Missions Button", "Missions", icon: "missions")
            .At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 206, 84);
        menu.goToAchievementsButton = Widgets.Button(page, "Achievements Button", "Achievements", icon: "achieve")
            .At(Corner.BottomLeft, Style.MarginSide + 218, Style.MarginBottom, 280, 84);
        // The icons are read below as content[0], which relies on Widgets.Button putting the icon
        // first when one is given. If that order changed, the casts to Icon would fail as the menu
        // is built.
        foreach (Button button in (Button[])[menu.goToDailyMissionsButton, menu.goToAchievementsButton]) Widgets.LabelOf(button).fontSize = 22;
        (menu.goToDailyMissionsIcon, menu.goToAchievementsIcon) = ((Icon)menu.goToDailyMissionsButton.content[0], (Icon)menu.goToAchievementsButton.content[0]);
        (menu.goToDailyMissionsAlertObj, menu.goToAchievementsAlertObj) = (Alert(menu.goToDailyMissionsButton), Alert(menu.goToAchievementsButton));
    }

    /// <summary>
    /// Adds a badge to a button and hides it, so an alert shows only after the manager activates
    /// it.
    /// </summary>
    private static Badge Alert(Button owner)
    {
        Badge badge = Widgets.Badge(owner.transform);
        badge.sceneObject.SetActive(false);
        return badge;
    }
}
