/*
 * Builds the settings panel with the pages General, Account, FAQ and Support, and leaves it
 * hidden. Build makes the canvas, the frame and the tabs, then calls one method per page and
 * stores each returned panel in the SettingsManager. The page methods also put their controls into
 * the manager's fields; texts that depend on the player or the current settings are created empty.
 * General, Account and Support fill a fixed page from Page, while Questions makes a list that
 * scrolls.
 */
using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The settings panel with its four pages.</summary>
internal static class SettingsScreen
{
    /// <summary>
    /// Width and Height apply to both the panel and the content inside it. With an Inset on each
    /// side, a page is 1180 - 112 = 1068 wide.
    /// </summary>
    private const float Width = 1180, Height = 860, Inset = 56, RowHeight = 92;

    public static SceneObject Build()
    {
        var top = new SceneObject("SettingsManager");
        var settings = top.AddComponent<SettingsManager>();
        settings.settingCanvas = Canvas.Make("Settings Canvas", Order.Page, top.transform);
        Plate scrim = Widgets.Scrim(settings.settingCanvas.transform);
        settings.settingsBG = scrim.sceneObject;
        Plate panel = Widgets.Panel(scrim.transform, "Settings", Style.PopupCut).At(Corner.Center, 0, 0, Width, Height);
        panel.color = Style.Ink8; // the menu's words must not shine through
        // Cuts off the content while the panel is smaller than it, since the content doesn't
        // shrink along.
        panel.sceneObject.AddComponent<RectMask>();
        settings.settingsUI = panel.rectTransform;
        // The content keeps its width while the panel opens around it.
        RectTransform inside = Widgets.Group(panel.transform, "Inside").At(Corner.Center, 0, 0, Width, Height);
        Widgets.Label(inside, "Title", "Settings", Style.ScreenTitle).At(Corner.TopLeft, Inset, 40, 600, 72);
        settings.closeSettingsButton = Widgets.IconButton(inside, "Close Settings", "close", 28).At(Corner.TopRight, 40, 40, 72, 72);
        settings.closeSettingsButton.shortcut = KeyCode.Escape;

        // The order of the names decides the index of each toggle, and the assignment below relies
        // on it. The panels further down are matched to their tabs only by the manager's fields.
        Toggle[] tabs = Widgets.Tabs(inside, "Settings Tabs", "General", "Account", "FAQ", "Support");
        // The strip itself is two levels above a toggle, so this depends on how Widgets.Tabs nests
        // its objects.
        tabs[0].transform.parent!.parent!.AcrossTop(Inset, 132, Inset, 56);
        (settings.generalTab, settings.accountTab, settings.faqTab, settings.supportTab) = (tabs[0], tabs[1], tabs[2], tabs[3]);
        settings.generalPanel = General(settings, Page(inside, "General"));
        settings.accountPanel = Account(settings, Page(inside, "Account"));
        settings.faqPanel = Questions(settings, inside);
        settings.supportPanel = Support(settings, Page(inside, "Support"));
        // Done last: the panel is complete but stays invisible until the canvas is enabled.
        settings.settingCanvas.enabled = false;
        return top;
    }

    private static RectTransform Page(Transform inside, string name)
    {
        // The tabs end at 132 + 56 = 188, which leaves a gap of 24 above the page.
        RectTransform page = Widgets.Group(inside, name + " Page").Filling(Inset, 212, Inset, 40);
        // Stacks whatever the page methods add, so the order of their calls is the order on
        // screen. Account and Support also fetch this layout to set its spacing.
        page.sceneObject.AddComponent<VerticalLayout>();
        return page;
    }

    /// <summary>A line with a label at the left and room for a control at the right.</summary>
    private static RectTransform Row(Transform page, string text, float height = RowHeight)
    {
        RectTransform row = Widgets.Group(page, text + " Row");
        row.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, height);
        // The label spans the full row, and callers put their control over its right end. A label
        // must therefore be short enough not to reach the control.
        Widgets.Label(row, "Label", text, Style.Label with { size = 28 }).Filling();
        Widgets.Hairline(row).AcrossBottom(0, 0, 0, 2);
        return row;
    }

    /// <summary>
    /// Music, Sound and Sensitivity get controls, but the picture quality is only shown as text. No
    /// handlers are attached here and no stored values are read.
    /// </summary>
    private static RectTransform General(SettingsManager settings, RectTransform page)
    {
        settings.musicSwitch = Widgets.Switch(Row(page, "Music"), "Music Switch", on: true).At(Corner.Right, 0, 0, 76, 40);
        settings.soundSwitch = Widgets.Switch(Row(page, "Sound"), "Sound Switch", on: true).At(Corner.Right, 0, 0, 76, 40);
        RectTransform row = Row(page, "Sensitivity");
        settings.sensitivityValueText = Widgets.Label(row, "Sensitivity Value", "", Style.Value with { align = TextAlign.Right }).At(Corner.Right, 0, 0, 80, 48);
        // Starts 110 from the right edge: 80 for the value beside it and a gap of 30. Steps of 0.1
        // from 0 to 1 give eleven positions.
        settings.sensitivitySlider = Widgets.Slider(row, "Sensitivity Slider", 0, 1, 0.1f).At(Corner.Right, 110, 0, 440, 56);
        settings.qualityText = Widgets.Label(Row(page, "Picture"), "Quality", "", Style.Label with { align = TextAlign.Right }, Style.Text2).Filling();
        return page;
    }

    /// <summary>
    /// Shows the player, one row per kind of account, the account actions and a details text, from
    /// top to bottom.
    /// </summary>
    private static RectTransform Account(SettingsManager settings, RectTransform page)
    {
        page.GetComponent<VerticalLayout>()!.spacing = 14;
        RectTransform who = Widgets.Group(page, "Player");
        // Holds two lines placed by hand: the name from 0 to 46 and the creation date from 48 to
        // 82, within a height of 92.
        who.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 92);
        settings.playerUsername = Widgets.Label(who, "User Name", "", Style.PlayerName with { size = 34, weight = FontWeight.SemiBold }).AcrossTop(0, 0, 0, 46);
        settings.accountCreated = Widgets.Label(who, "Created", "", Style.Label, Style.Text2).AcrossTop(0, 48, 0, 34);
        settings.gpgBar = Row("Google Play Games");
        settings.guestBar = Row("Guest");
        // Groups the two buttons so that the page's vertical layout treats them as one item and
        // they can stand side by side. Sign out spans 0 to 300 and delete starts at 316. The group
        // is 24 higher than its buttons, which sets them off from the rows above.
        RectTransform actions = Widgets.Group(page, "Account Actions");
        actions.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 108);
        settings.signOutButton = Widgets.Button(actions, "Sign Out", "Sign out").At(Corner.BottomLeft, 0, 0, 300, 84);
        settings.deleteAccountButton = Widgets.Button(actions, "Delete Account", "Delete account").At(Corner.BottomLeft, 316, 0, 340, 84);
        Widgets.LabelOf(settings.deleteAccountButton).color = Style.Loss;
        // Rich text is off so that markup characters in the details appear as they are.
        settings.detailsText = Widgets.Label(page, "Details", "", Style.Hint with { richText = false }, Style.Text2);
        settings.debuggerButton = LoginScreen.HiddenButton(settings.detailsText);
        return page;

        // Inside Account this local function hides the class's own Row, so a plain Row call here
        // makes an account button and not a labelled line.
        AccountRow Row(string name)
        {
            // Starts in the Idle look. The AccountRow below receives both looks, so it has what it
            // needs to mark the chosen account.
            Button button = Widgets.BareButton(page, name + " Account", Idle, Style.CardCut);
            button.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 96);
            var row = button.sceneObject.AddComponent<AccountRow>();
            (row.button, row.idle, row.chosen) = (button, Idle, Chosen);
            Widgets.Label(button.plate!.transform, "Way", name, Style.Label with { weight = FontWeight.SemiBold }).Filling(28, 0, 500, 0);
            var texts = Widgets.Group(button.plate.transform, "Texts").Filling(300, 0, 28, 0).sceneObject.AddComponent<VerticalLayout>();
            texts.alignment = new(0, 0.5f);
            // State and name share one vertical layout at the right of the button, with the state
            // above the name.
            row.stateText = Widgets.Label(texts.transform, "State", "", Style.Label with { align = TextAlign.Right }, Style.Text2);
            row.nameText = Widgets.Label(texts.transform, "Known Name", "", Style.PlayerName with { size = 22, align = TextAlign.Right });
            return row;
        }
    }
    /// <summary>An account that can't be chosen is not greyed out: it is only told about.</summary>
    private static readonly ButtonLook Idle = new(new(Style.Panel, Style.Line), new(Style.Ink6, Style.LineHover), new(Style.Ink9, Style.Line), new(Style.Panel, Style.Line)),
        Chosen = new(new(Style.Selected, Style.Signal), new(Style.Selected, Style.Signal), new(Style.Selected, Style.Signal), new(Style.Selected, Style.Signal));

    private static RectTransform Questions(SettingsManager settings, Transform inside)
    {
        // The list reaches down to the panel's edge, so rows scroll out of sight there and not
        // above an empty strip. The bottom padding on the next line lets the last answer be
        // scrolled 40 clear of that edge.
        ScrollRect list = Widgets.List(inside, "FAQ Page", 10, 84).Filling(Inset, 212, Inset, 0);
        list.content!.GetComponent<VerticalLayout>()!.padding = new(0, 0, 0, 40);
        settings.faqScrollRect = list;
        // Ask runs for each entry right here, because the collection expression enumerates the
        // query at once. The array and the list on screen thus share the table's order.
        settings.questions = [.. GameTables.Shipped.Texts.Faq.Select(entry => Ask(entry.Question, entry.Answer))];
        return (RectTransform)list.transform;

        // Adds the question's plate and then the answer as separate items of the list. The answer
        // is not a child of the plate, whose preferred height is fixed at 80, so a long text can
        // take the height it needs.
        Question Ask(string text, string answerText)
        {
            var toggle = Widgets.Panel(list.content, text, Style.ButtonCut).sceneObject.AddComponent<Toggle>();
            toggle.plate = toggle.GetComponent<Plate>();
            toggle.look = CardLook.Instance;
            toggle.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 80);
            // The right margin of 70 leaves room for the icon, which covers the stretch from 24 to
            // 48 from that edge.
            Widgets.Label(toggle.transform, "Question", text, Style.Label).Filling(24, 0, 70, 0);
            Widgets.Icon(toggle.transform, "down", Style.Text2).At(Corner.Right, 24, 0, 24, 24);
            var question = toggle.sceneObject.AddComponent<Question>();
            var answer = Widgets.Group(list.content, "Answer").sceneObject.AddComponent<VerticalLayout>();
            answer.padding = new(24, 10, 24, 20);
            Widgets.Label(answer.transform, "Text", answerText, Style.Body with { size = 26 }, Style.Text2);
            (question.toggle, question.answer) = (toggle, (RectTransform)answer.transform);
            return question;
        }
    }

    private static RectTransform Support(SettingsManager settings, RectTransform page)
    {
        // Relies on the layout that Page has added; a page without one would make this line throw.
        page.GetComponent<VerticalLayout>()!.spacing = 14;
        Widgets.Label(page, "Hint", "Something doesn't fit? Write to us, or ask the others.", Style.Body, Style.Text2);
        settings.contactSupportButton = Way("Contact support", "mail", main: true);
        settings.goToDiscord = Way("Discord", "link");
        settings.goToFB = Way("Facebook", "link");
        settings.goToIG = Way("Instagram", "link");
        settings.goToTwitter = Way("Twitter", "link");
        settings.goToTikTok = Way("TikTok", "link");
        return page;

        // The name becomes both the object's name and the caption. Only the button is made here;
        // what it opens is not decided in this method.
        Button Way(string name, string icon, bool main = false)
        {
            Button button = Widgets.Button(page, name, name, main, icon);
            button.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 78);
            return button;
        }
    }
}
