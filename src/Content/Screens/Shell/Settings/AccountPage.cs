using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Online;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The account page: player name, sign-in methods, sign-out and deletion.</summary>
internal static class AccountPage
{
    public static RectTransform Build(SettingsManager settings, RectTransform page)
    {
        page.GetComponent<VerticalLayout>()!.spacing = 14;
        RectTransform who = Widgets.Group(page, "Player");
        who.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 92);
        settings.playerUsername = Widgets.Label(who, "User Name", "", Style.PlayerName with { size = 34, weight = FontWeight.SemiBold }).AcrossTop(0, 0, 0, 46);
        settings.accountCreated = Widgets.Label(who, "Created", "", Style.Label, Style.Text2).AcrossTop(0, 48, 0, 34);
        settings.gpgBar = Row("Google Play Games", PlayFabManager.instance.hasTestSignIns ? " (test)" : "");
        settings.guestBar = Row("Guest");
        RectTransform actions = Widgets.Group(page, "Account Actions");
        actions.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 108);
        settings.signOutButton = Widgets.Button(actions, "Sign Out", "Sign out").At(Corner.BottomLeft, 0, 0, 300, 84);
        settings.deleteAccountButton = Widgets.Button(actions, "Delete Account", "Delete account").At(Corner.BottomLeft, 316, 0, 340, 84);
        Widgets.LabelOf(settings.deleteAccountButton).color = Style.Loss;
        settings.detailsText = Widgets.Label(page, "Details", "", Style.Hint with { richText = false }, Style.Text2);
        settings.debuggerButton = LoginScreen.HiddenButton(settings.detailsText);
        return page;

        AccountRow Row(string name, string note = "")
        {
            Button button = Widgets.BareButton(page, name + " Account", Idle, Style.CardCut);
            button.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 96);
            var row = button.sceneObject.AddComponent<AccountRow>();
            (row.button, row.idle, row.chosen) = (button, Idle, Chosen);
            Widgets.Label(button.plate!.transform, "Way", name + note, Style.Label with { weight = FontWeight.SemiBold }).Filling(28, 0, 500, 0);
            var texts = Widgets.Group(button.plate.transform, "Texts").Filling(300, 0, 28, 0).sceneObject.AddComponent<VerticalLayout>();
            texts.alignment = new(0, 0.5f);
            row.stateText = Widgets.Label(texts.transform, "State", "", Style.Label with { align = TextAlign.Right }, Style.Text2);
            row.nameText = Widgets.Label(texts.transform, "Known Name", "", Style.PlayerName with { size = 22, align = TextAlign.Right });
            return row;
        }
    }
    /// <summary>A row that can't be clicked isn't greyed out: it still shows information.</summary>
    private static readonly ButtonSkin Idle = new(new(Style.Panel, Style.Line), new(Style.Ink6, Style.LineHover), new(Style.Ink9, Style.Line),
        new(Style.Panel, Style.Line)),
        Chosen = new(new(Style.Selected, Style.Signal), new(Style.Selected, Style.Signal),
            new(Style.Selected, Style.Signal), new(Style.Selected, Style.Signal));
}
