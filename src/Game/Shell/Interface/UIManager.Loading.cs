using System.Collections;
using System.Runtime.CompilerServices;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    private const float LoadingFadeSeconds = 0.2f, ToastMoveSeconds = 0.4f, ToastHoldSeconds = 1;

    public CanvasGroup loadingScreen = null!;
    /// <summary>The magazine icon of the loading screen, at its bottom or in its middle.</summary>
    public SceneObject loadingIconBottom = null!, loadingIconMiddle = null!;
    public WaitingRing waitingRing = null!;
    public RectTransform simplePopup = null!;
    public SceneObject simplePopupBG = null!;
    public Text simplePopupText = null!;
    /// <summary>Icon and line; the panel is as wide as they need.</summary>
    public LayoutGroup simplePopupContent = null!;

    private readonly List<Action> loadingScreenEndCallbacks = [];
    [NotCloned] private Routine? simplePopupCorou, loadingTimer;

    public bool CheckLoadingScreenActive() => loadingScreen.sceneObject.activeInHierarchy && loadingScreen.enabled;

    /// <param name="pos">With an icon: true puts it in the middle, false at the bottom.</param>
    public void ToggleLoadingScreen(bool state, bool loadingIcon = true, bool pos = false, [CallerMemberName] string caller = "")
    {
        Log.Info($"[LoadingScreen] ToggleLoadingScreen({state}) called\n{caller}");
        Tween.Kill(loadingScreen);
        loadingScreen.alpha = 1;
        if (state)
        {
            loadingIconMiddle.SetActive(loadingIcon && pos);
            loadingIconBottom.SetActive(loadingIcon && !pos);
            loadingScreen.sceneObject.SetActive(true);
            return;
        }
        loadingIconBottom.SetActive(false);
        Tweens.To(() => loadingScreen.alpha, a => loadingScreen.alpha = a, 0, LoadingFadeSeconds, loadingScreen, "alpha").OnComplete(() =>
        {
            loadingScreen.sceneObject.SetActive(false);
            Action[] waiting = [.. loadingScreenEndCallbacks];
            loadingScreenEndCallbacks.Clear();
            foreach (Action callback in waiting) callback();
        });
    }

    /// <summary>Shows the loading screen for a while. Each callback runs once, when the screen is gone, even if it was asked for again meanwhile.</summary>
    public void SetLoadingScreenWithTimer(float timer, Action? callback = null, bool icon = true)
    {
        if (callback is not null) loadingScreenEndCallbacks.Add(callback);
        ToggleLoadingScreen(true, icon);
        loadingTimer?.Stop();
        loadingTimer = StartRoutine(EndLater());
        IEnumerator EndLater()
        {
            yield return new WaitSeconds(timer);
            ToggleLoadingScreen(false);
        }
    }

    /// <summary>The player has to wait until the answer is let go: <c>using IDisposable waiting = UIManager.instance.ShowWaiting();</c></summary>
    public IDisposable ShowWaiting() => waitingRing.Show();

    /// <summary>One line that goes by itself.</summary>
    public void ToggleSimplePopupUI(string text)
    {
        simplePopupCorou?.Stop();
        simplePopupBG.SetActive(false);
        simplePopupText.text = text;
        simplePopupBG.SetActive(true);
        simplePopup.SetActive(true);
        simplePopup.StopPanelMotion();
        simplePopup.SetWidth(simplePopupContent.PreferredSize(0).X);
        simplePopupCorou = StartRoutine(Show());
        IEnumerator Show()
        {
            simplePopup.DoExpandUIAnimation(ToastMoveSeconds, null);
            yield return new WaitSeconds(ToastMoveSeconds + ToastHoldSeconds);
            simplePopup.DoExpandCloseUIAnimation(ToastMoveSeconds, () => simplePopup.SetActive(false));
            yield return new WaitSeconds(ToastMoveSeconds + ToastHoldSeconds);
            simplePopupBG.SetActive(false);
        }
    }
}
