/*
 * Plays an icon animation with tweens: the icon grows while it rises by moveDir, and only when the
 * rise is complete does it fade out and get deactivated.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An icon that pops up, rises and fades: a vote that the player's entry has received.</summary>
public sealed class AnimatedVoteUI : Component
{
    private const float PopSeconds = 0.1f;

    public Graphic img = null!;
    public Vector2 moveDir = new(0, 120);
    public float moveDuration = 0.9f, fadeDuration = 0.4f;

    public void DoAnim(Vector2 from)
    {
        RectTransform rect = img.rectTransform;
        // Ends the rise or fade of an earlier call, which would otherwise go on moving the icon or
        // deactivate it during the new animation.
        Tween.Kill(img);
        (rect.anchoredPosition, rect.localScale, img.alpha) = (from, Vector3.Zero, 1);
        this.SetActive(true);
        rect.TweenScale(1, PopSeconds);
        Tweens.To(() => rect.anchoredPosition, to => rect.anchoredPosition = to, from + moveDir, moveDuration, img, "rise").SetEase(Ease.OutCubic)
            .OnComplete(() => Tweens.To(() => img.alpha, img.SetIMGAlpha, 0, fadeDuration, img, "fade").OnComplete(() => this.SetActive(false)));
    }
}
