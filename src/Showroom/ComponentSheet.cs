using Tolerance.Content.Screens;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Showroom;

/// <summary>Every UI widget on one sheet, for side-by-side review.</summary>
public static class ComponentSheet
{
    public static void Register()
    {
        Scenes.Register("Components", static () => Build());
        Scenes.Register("Icons", static () => BuildIcons());
        Scenes.Register("Popups", PopupSheet.Build);
    }

    public static Canvas Build()
    {
        Canvas sheet = Canvas.Make("Component Sheet");
        Transform page = Widgets.Scrim(sheet.transform, Style.OnBone).transform;
        Buttons(page);
        Popup(page);
        Choices(page);
        Progress(page);
        Lists(page);
        Colours(page);
        return sheet;
    }

    public static Canvas BuildIcons()
    {
        Canvas sheet = Canvas.Make("Icon Sheet");
        Transform page = Widgets.Scrim(sheet.transform, Style.Ink8).transform;
        var colors = new Dictionary<string, Color> { ["cash"] = Icons.Cash, ["gold"] = Icons.Gold, ["ticket"] = Icons.Ticket, ["medal"] = Icons.Medal };
        int place = 0;
        foreach (string icon in Icon.Names)
        {
            float x = 146 + place % 12 * 148.2f, y = 83 + place / 12 * 136.2f;
            Widgets.Icon(page, icon, colors.GetValueOrDefault(icon, Style.Text1)).At(Corner.TopLeft, x - 39, y - 39, 78, 78);
            Widgets.Label(page, icon, icon.Replace('_', ' '), Style.Hint with { align = TextAlign.Center }, Style.Text2)
                .At(Corner.TopLeft, x - 74, y + 48, 148, 30);
            place++;
        }
        return sheet;
    }

    private static void Heading(Transform page, string text, float x, float y) =>
        Widgets.Label(page, text, text, Style.Heading).At(Corner.TopLeft, x, y - 16, 500, 32);

    private static void Buttons(Transform page)
    {
        Heading(page, "Buttons", 72, 67);
        string[] states = ["Normal", "Hover", "Pressed", "Disabled", "Focused"];
        for (int i = 0; i < states.Length; i++)
        {
            float x = 72 + i * 240;
            Show(Widgets.Button(page, "Main", "Build", main: true).At(Corner.TopLeft, x, 106, 212, 80), i);
            Show(Widgets.Button(page, "Dark", "Odds").At(Corner.TopLeft, x, 220, 212, 80), i);
            Show(Widgets.IconButton(page, "Icon", "settings").At(Corner.TopLeft, x, 334, 80, 80), i);
            Widgets.Label(page, states[i], states[i], Style.Hint, Style.Text2).At(Corner.TopLeft, x, 430, 200, 30);
        }
    }

    private static void Show(Selectable control, int state)
    {
        if (state == 3) control.interactable = false;
        else (control.sceneObject.AddComponent<Pose>().state, control.GetComponent<Pose>()!.focused) =
            (state is 1 or 2 ? (ControlState)state : ControlState.Normal, state == 4);
    }

    /// <summary>Forces a control's visual state.</summary>
    private sealed class Pose : Component
    {
        public ControlState state;
        public bool focused;
        protected override void Start() => GetComponent<Selectable>()!.skin!.Show(GetComponent<Selectable>()!, state, focused, instantly: true);
    }

    private static void Popup(Transform page)
    {
        Heading(page, "Popup and toast", 1330, 67);
        Plate popup = Widgets.Panel(page, "Popup", Style.PopupCut).At(Corner.TopLeft, 1330, 106, 518, 270);
        popup.color = Style.Ink7;
        popup.edge = Style.LineStrong;
        Widgets.Label(popup.transform, "Title", "Network error", Style.PopupTitle with { size = 30 }).At(Corner.TopLeft, 36, 26, 440, 40);
        Widgets.Label(popup.transform, "Body", "Please check your internet connection and retry.", Style.Body with { size = 24, lineHeight = 1.45f })
            .At(Corner.TopLeft, 36, 76, 446, 80);
        Button quit = Widgets.Button(popup.transform, "Quit", "Quit").At(Corner.TopLeft, 36, 172, 188, 68);
        Widgets.LabelOf(quit).color = Style.Signal;
        Widgets.Button(popup.transform, "Retry", "Retry", main: true).At(Corner.TopLeft, 237, 172, 245, 68);
        foreach (Button button in popup.sceneObject.GetComponentsInChildren<Button>()) Widgets.LabelOf(button).fontSize = 22;
        Widgets.Toast(page, "Toast", "Unlocks at gun level 5", "lock").Plate.At(Corner.TopLeft, 1330, 392, 357, 72);
    }

    private static void Choices(Transform page)
    {
        Heading(page, "Tabs, toggles, sliders", 72, 551);
        Toggle[] tabs = Widgets.Tabs(page, "Tabs", "General", "Account", "FAQ", "Support");
        tabs[0].transform.parent!.parent!.At(Corner.TopLeft, 72, 592, 520, 56);
        tabs[1].isOn = true;
        Widgets.Switch(page, "On", on: true).At(Corner.TopLeft, 72, 680, 76, 40);
        Widgets.Switch(page, "Off").At(Corner.TopLeft, 176, 680, 76, 40);
        Widgets.Switch(page, "Disabled").At(Corner.TopLeft, 280, 680, 76, 40).interactable = false;
        Slider slider = Widgets.Slider(page, "Slider", 0, 10, 1).At(Corner.TopLeft, 72, 752, 420, 56);
        slider.value = 4;
        Widgets.Label(page, "Value", "4.0", Style.Value with { size = 28 }).At(Corner.TopLeft, 520, 756, 80, 40);
        InputField field = Widgets.Field(page, "Name").At(Corner.TopLeft, 72, 832, 420, 72);
        field.text = "Copper_Ridge";
        field.sceneObject.AddComponent<Writing>();
    }

    private sealed class Writing : Component { protected override void Start() => GetComponent<InputField>()!.Select(); }

    private static void Progress(Transform page)
    {
        Heading(page, "Progress", 700, 551);
        void Caption(string text, float y) => Widgets.Label(page, text, text, Style.Hint, Style.Text2).At(Corner.TopLeft, 700, y, 400, 28);
        Caption("Countable steps", 586);
        Widgets.Slots(page, "Slots", 20, 14).At(Corner.TopLeft, 700, 625, 524, 15);
        Caption("Quantity with change", 664);
        Slider bar = Widgets.Bar(page, "Bar", 40, 100).At(Corner.TopLeft, 700, 704, 520, 10);
        Widgets.BarChange(bar, 40, 45);
        Caption("Duel health", 738);
        Widgets.Bar(page, "Own health", 72, 100, Color.Hex(0x00F7FEu)).At(Corner.TopLeft, 700, 778, 252, 18);
        Widgets.Bar(page, "Other health", 38, 100, Color.Hex(0xFE5459u)).At(Corner.TopLeft, 968, 778, 252, 18);
        Widgets.Spinner(page).At(Corner.TopLeft, 700, 830, 76, 76);
        Button shop = Widgets.IconButton(page, "Shop", "shop").At(Corner.TopLeft, 820, 832, 72, 72);
        Widgets.Badge(shop.transform);
        Widgets.Tag(page, "New", "NEW").transform.parent!.At(Corner.TopLeft, 936, 851, 76, 34);
        Widgets.Tag(page, "Refund", "+ <sprite=1> 37", dark: true).transform.parent!.At(Corner.TopLeft, 1056, 851, 104, 34);
    }

    private static void Lists(Transform page)
    {
        Heading(page, "Lists", 1330, 551);
        (string Rank, string Player, string Score, Color Color)[] rows = [("1", "Marrow & Pine", "128,400", Color.Hex(0xFFC000u)),
            ("2", "northern_lathe_company_of_old", "121,050", Color.Hex(0x00C0FFu)),
            ("3", "Ösgard", "118,900", Color.Hex(0xD66133u)), ("214", "Copper_Ridge_41", "24,310", Style.Text1)];
        for (int i = 0; i < rows.Length; i++)
            Widgets.RankRow(page, rows[i].Rank, rows[i].Player, rows[i].Score, rows[i].Color, own: i == 3).At(Corner.TopLeft, 1330, 590 + i * 76, 518, 68);
    }

    private static void Colours(Transform page)
    {
        (string Name, Color Color)[] all = [("ink 9", Style.Ink9), ("ink 8", Style.Ink8), ("ink 7", Style.Ink7), ("ink 6", Style.Ink6), ("bone", Style.Bone),
            ("signal", Style.Signal), ("text 2", Style.Text2),
            ("alert", Style.Alert), ("gain", Style.Gain), ("loss", Style.Loss), ("common", Color.Hex(0xC8C8C8u)), ("rare", Color.Hex(0x00A9DCu)),
            ("epic", Color.Hex(0xFF00FCu)), ("legendary", Color.Hex(0xFF4200u))];
        for (int i = 0; i < all.Length; i++)
        {
            Plate sample = Widgets.Panel(page, all[i].Name, 0).At(Corner.TopLeft, 72 + i * 127, 946, 113, 48);
            sample.color = all[i].Color;
            Widgets.Label(page, all[i].Name, all[i].Name, Style.Hint, Style.Text2).At(Corner.TopLeft, 72 + i * 127, 1002, 120, 28);
        }
    }
}
