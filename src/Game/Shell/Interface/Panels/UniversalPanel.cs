using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A modal dialog that blocks the game. Requests are ignored while it is open.</summary>
public sealed class UniversalPanel
{
    private const float OpenSeconds = 0.25f;

    public required SceneObject Root { get; init; }
    public required RectTransform Plate { get; init; }
    public required LayoutGroup Content { get; init; }
    public required Text Header { get; init; }
    public required Text Body { get; init; }
    public required Button Action { get; init; }
    public required Button Quit { get; init; }
    /// <summary>Texts and buttons, which fade in after the panel has opened.</summary>
    public required CanvasGroup Fade { get; init; }

    public bool IsShown { get; private set; }

    /// <param name="act">Runs after the action button has closed the panel.</param>
    public void Show(string title, string text, string action, Action act)
    {
        if (IsShown) return;
        IsShown = true;
        (Header.text, Body.text) = (title, text);
        Bind(Action, action, () => Close(act));
        Bind(Quit, "QUIT", World.Quit);
        Open();
    }

    /// <summary>Shows a fatal message whose only button quits.</summary>
    public void ShowFatal(string title, string text)
    {
        if (IsShown) return;
        IsShown = true;
        (Header.text, Body.text) = (title, text);
        Bind(Action, "QUIT", World.Quit);
        Quit.SetActive(false);
        Open();
    }

    private void Open()
    {
        AudioManager.instance.PlayPopUp();
        Root.SetActive(true);
        Content.RebuildNow();
        Plate.SetHeight(((RectTransform)Content.transform).height);
        Fade.alpha = 0;
        Plate.DoExpandUIAnimation(OpenSeconds, () => Tweens.To(() => Fade.alpha, a => Fade.alpha = a, 1, PopupPanel.FadeSeconds, Fade, "alpha"));
    }

    private void Close(Action act)
    {
        AudioManager.instance.PlayButtonBack();
        Plate.DoExpandCloseUIAnimation(PopupPanel.OpenSeconds, () =>
        {
            Root.SetActive(false);
            IsShown = false;
            act();
        });
    }

    private static void Bind(Button button, string label, Action call)
    {
        button.SetActive(true);
        button.onClick.RemoveAllListeners();
        button.onClick.AddListener(call);
        Widgets.LabelOf(button).text = label;
    }
}
