/*
 * Builds the FAQ list and the support page, and hands their controls to the SettingsManager.
 * Questions makes its own scrolling list, while Support fills a page that the caller has prepared.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The FAQ and support pages.</summary>
internal static class HelpPages
{
    public static RectTransform Questions(SettingsManager settings, Transform inside)
    {
        ScrollRect list = SettingsScreen.List(inside, "FAQ", 10, 84);
        settings.faqScrollRect = list;
        // The collection expression runs Ask for each entry at once, so the rows are created here,
        // in the order of the table.
        settings.questions = [.. GameTables.Shipped.Texts.Faq.Select(entry => Ask(entry.Question, entry.Answer))];
        return (RectTransform)list.transform;

        // Adds two neighbours to the list: the question's plate, then its answer. The answer must
        // be created second to stand below its question.
        FaqItem Ask(string text, string answerText)
        {
            var toggle = Widgets.Panel(list.content!, text, Style.ButtonCut).sceneObject.AddComponent<Toggle>();
            toggle.plate = toggle.GetComponent<Plate>();
            toggle.skin = CardSkin.Instance;
            toggle.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 80);
            // The right margin of 70 keeps the text clear of the arrow, which takes 24 + 24 = 48
            // from that edge.
            Widgets.Label(toggle.transform, "Question", text, Style.Label).Filling(24, 0, 70, 0);
            var question = toggle.sceneObject.AddComponent<FaqItem>();
            question.arrow = Widgets.Icon(toggle.transform, "down", Style.Text2).At(Corner.Right, 24, 0, 24, 24);
            var answer = Widgets.Group(list.content!, "Answer").sceneObject.AddComponent<VerticalLayout>();
            // The side margins of 24 and 70 repeat those of the question, so that both texts line
            // up.
            answer.padding = new(24, 10, 70, 20);
            Widgets.Label(answer.transform, "Text", answerText, Style.Body with { size = 26 }, Style.Text2);
            (question.toggle, question.answer) = (toggle, (RectTransform)answer.transform);
            return question;
        }
    }

    public static RectTransform Support(SettingsManager settings, RectTransform page)
    {
        // The page must already carry a VerticalLayout, as those from SettingsScreen.Page do;
        // without one this line throws.
        page.GetComponent<VerticalLayout>()!.spacing = 14;
        Widgets.Label(page, "Hint", "Need help? Contact support or ask the community.", Style.Body, Style.Text2);
        settings.contactSupportButton = LinkButton("Contact support", "mail", main: true);
        settings.goToDiscord = LinkButton("Discord", "link");
        settings.goToFB = LinkButton("Facebook", "link");
        settings.goToIG = LinkButton("Instagram", "link");
        settings.goToTwitter = LinkButton("Twitter", "link");
        settings.goToTikTok = LinkButton("TikTok", "link");
        return page;

        // Uses the name as both object name and caption. No click handler is attached here; the
        // SettingsManager only receives the button.
        Button LinkButton(string name, string icon, bool main = false)
        {
            Button button = Widgets.Button(page, name, name, main, icon);
            button.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 78);
            return button;
        }
    }
}
