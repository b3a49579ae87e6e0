/*
 * Runs the FAQ and support pages of the settings panel. BindQuestions gives each question's toggle
 * a listener that opens or closes its answer, closes the others and starts ScrollTo, which glides
 * the list towards the chosen item. The questions share one routine field, so a new press stops
 * the scroll in progress. Initialize calls both Bind methods, and a second call would add every
 * listener again.
 */
using System.Collections;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed partial class SettingsManager
{
    private const float ScrollSeconds = 0.3f;

    public ScrollRect faqScrollRect = null!;
    public FaqItem[] questions = [];
    public Button contactSupportButton = null!, goToDiscord = null!, goToFB = null!, goToIG = null!, goToTwitter = null!, goToTikTok = null!;
    public string fbWebsiteLink = "https://tolerance.example/facebook", igWebsiteLink = "https://tolerance.example/instagram",
        twitterWebsiteLink = "https://tolerance.example/twitter", tiktokWebsiteLink = "https://tolerance.example/tiktok",
        discordWebsiteLink = "https://tolerance.example/discord",
        contactSupportLink = "mailto:support@tolerance.example?subject=EmailSubject&body=Email%0D%0ABody";

    [NotCloned] private Routine? scrolling;

    private void BindQuestions()
    {
        for (int i = 0; i < questions.Length; i++)
        {
            FaqItem question = questions[i];
            // The loop has one i for all its rounds, so a listener reading it later would see
            // questions.Length; the copy keeps each question's own index.
            int index = i;
            question.answer.SetActive(false);
            question.toggle.onValueChanged.AddListener(open =>
            {
                AudioManager.instance.PlayButton1SFX();
                question.Open(open);
                if (open) foreach (FaqItem other in questions) if (other != question) other.Open(false);
                scrolling?.Stop();
                scrolling = StartRoutine(ScrollTo(open ? question.answer : (RectTransform)question.transform, index));
            });
        }
    }

    private IEnumerator ScrollTo(RectTransform target, int index)
    {
        yield return null;
        // Opening and closing answers changes the content's height and the items' places, so the
        // layout must be brought up to date before they are measured.
        UISystem.LayOut();
        float from = faqScrollRect.verticalNormalizedPosition, hidden = faqScrollRect.content!.height - faqScrollRect.viewport!.height;
        // Content that fits the view needs no scroll, and hidden is a divisor below.
        if (hidden <= 0) yield break;
        float middle = MathF.Abs(target.anchoredPosition.Y) - faqScrollRect.viewport.height / 2;
        // 1 is the top of the list and 0 the bottom. With content 1000 high, a viewport of 400 and
        // a target 500 down, hidden is 600, middle 300 and the result 0.5. The first question
        // jumps to the top without the glide.
        float to = index == 0 ? 1 : Math.Clamp(1 - middle / hidden, 0, 1);
        for (float elapsed = 0; index > 0 && elapsed < ScrollSeconds; elapsed += Time.deltaTime)
        {
            faqScrollRect.verticalNormalizedPosition = from + (to - from) * elapsed / ScrollSeconds;
            yield return null;
        }
        faqScrollRect.verticalNormalizedPosition = to;
    }

    private void BindSupport()
    {
        contactSupportButton.OnClick(AudioManager.instance.PlayButton1SFX, () => Links.Open(contactSupportLink));
        goToDiscord.OnClick(AudioManager.instance.PlayButton1SFX, () => Links.Open(discordWebsiteLink));
        goToFB.OnClick(AudioManager.instance.PlayButton1SFX, () => Links.Open(fbWebsiteLink));
        goToIG.OnClick(AudioManager.instance.PlayButton1SFX, () => Links.Open(igWebsiteLink));
        goToTwitter.OnClick(AudioManager.instance.PlayButton1SFX, () => Links.Open(twitterWebsiteLink));
        goToTikTok.OnClick(AudioManager.instance.PlayButton1SFX, () => Links.Open(tiktokWebsiteLink));
    }

    public void GoToDiscord() => Links.Open(discordWebsiteLink);
}
