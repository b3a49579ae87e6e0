using System.Numerics;
using System.Runtime.CompilerServices;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Small helpers that every screen uses.</summary>
public static partial class Util
{
    /// <summary>Icons in front of amounts.</summary>
    public const string CASH_SPRITE = "<sprite index=0>", GOLD_SPRITE = "<sprite index=1>",
        TICKET_SPRITE = "<sprite index=2>", MEDAL_SPRITE = "<sprite index=3>";

    /// <summary>Full sizes of panels being animated, so that one reopened in mid-tween doesn't stay narrow.</summary>
    private static readonly ConditionalWeakTable<RectTransform, StrongBox<Vector2>> RestingSizes = [];

    /// <summary>Activates or deactivates the component's scene object.</summary>
    public static void SetActive(this Component element, bool state) => element.sceneObject.SetActive(state);
    public static RectTransform GetButtonRectTransform(this Button button) => (RectTransform)button.transform;

    /// <summary>Replaces all click listeners of a reused button with one.</summary>
    public static void SetOnClick(this Button button, Action effect)
    {
        button.onClick.RemoveAllListeners();
        button.onClick.AddListener(effect);
    }

    /// <summary>For tweens.</summary>
    public static void SetIMGAlpha(this Graphic image, float _newAlpha) => image.alpha = _newAlpha;
    public static void SetLeft(this RectTransform rect, float _left) => rect.offsetMin = rect.offsetMin with { X = _left };
    public static void SetRight(this RectTransform rect, float _right) => rect.offsetMax = rect.offsetMax with { X = -_right };

    public static void DoOpenPanelAnimation(this RectTransform rect, Action? callback, float speed)
    {
        rect.localScale = Vector3.Zero;
        rect.TweenScale(1, speed).SetEase(Ease.OutBack).OnComplete(() => callback?.Invoke());
    }
    public static void DOClosePanelAnimation(this RectTransform rect, Action? callback, float speed) =>
        rect.TweenScale(0, speed).SetEase(Ease.InBack).OnComplete(() =>
        {
            rect.localScale = Vector3.One;
            callback?.Invoke();
        });

    public static void DoBounceUIAnimation(this RectTransform rect, Vector3 punch, Action? callback) =>
        rect.PunchScale(punch, 0.5f).SetEase(Ease.OutBack).OnComplete(() => callback?.Invoke());

    public static void DoScale(this Transform target, float targetSize, Action? callback, float speed) =>
        target.TweenScale(targetSize, speed).SetEase(Ease.Linear).OnComplete(() => callback?.Invoke());

    /// <summary>Expands a panel from zero width to its full size.</summary>
    public static void DoExpandUIAnimation(this RectTransform rect, float _duration, Action? callback)
    {
        Vector2 full = RestingSize(rect);
        rect.sizeDelta = full with { X = 0 };
        TweenSize(rect, full, _duration).OnComplete(() => { RestingSizes.Remove(rect); callback?.Invoke(); });
    }
    public static void DoExpandUIAnimation(this RectTransform rect, float duration, Vector2 targetSize, Action? onComplete)
    {
        rect.sizeDelta = targetSize with { X = 0 };
        TweenSize(rect, targetSize, duration).SetEase(Ease.OutBack).OnComplete(() => onComplete?.Invoke());
    }

    /// <summary>Collapses a panel to zero width. Its size is restored after the callback, which should hide it.</summary>
    public static void DoExpandCloseUIAnimation(this RectTransform rect, float _duration, Action? callback)
    {
        Vector2 full = RestingSize(rect);
        TweenSize(rect, full with { X = 0 }, _duration).OnComplete(() =>
        {
            callback?.Invoke();
            // The callback may have opened the panel again.
            if (!Tween.IsTweening(rect)) rect.StopSizeTween();
        });
    }
    public static void DoExpandCloseUIAnimation(this RectTransform rect, float duration, Vector2 originalSize, Action? onComplete) =>
        TweenSize(rect, originalSize with { X = 0 }, duration).SetEase(Ease.InBack).OnComplete(() =>
        {
            rect.sizeDelta = originalSize;
            onComplete?.Invoke();
        });

    /// <summary>Cancels a panel's size tween without its callback and restores the size.</summary>
    public static void StopSizeTween(this RectTransform rect)
    {
        Tween.Kill(rect, "size");
        if (RestingSizes.TryGetValue(rect, out StrongBox<Vector2>? full)) rect.sizeDelta = full.Value;
        RestingSizes.Remove(rect);
    }

    private static Vector2 RestingSize(RectTransform rect) => RestingSizes.GetValue(rect, static r => new(r.sizeDelta)).Value;
    private static Tween TweenSize(RectTransform rect, Vector2 to, float seconds) =>
        Tweens.To(() => rect.sizeDelta, size => rect.sizeDelta = size, to, seconds, rect, "size");

    // The game doesn't call these: it lays rectangles out with Filling, and panels slide as SlidingPanel.
    public static void SetTop(this RectTransform rect, float _top) => rect.offsetMax = rect.offsetMax with { Y = -_top };
    public static void SetBottom(this RectTransform rect, float _bottom) => rect.offsetMin = rect.offsetMin with { Y = _bottom };

    public static void DoSlideInPanelAnimation(this RectTransform rect, Vector3 end, Action? callback, float _time) =>
        rect.TweenLocalPosition(end, _time).SetEase(Ease.Linear).OnComplete(() => callback?.Invoke());

    public static void DoSlideOutPanelAnimation(this RectTransform rect, Vector3 end, Action? callback, float _time, bool _relative) =>
        rect.DoSlideInPanelAnimation(_relative ? rect.localPosition + end : end, callback, _time);
}
