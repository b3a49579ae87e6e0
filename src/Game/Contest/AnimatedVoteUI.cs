/*
 * Plays a burst of floating icons. A routine takes one icon every quarter second, places it at
 * random within this component's rectangle and starts the tweens that pop, raise and fade it.
 * Icons are cloned on demand and kept for reuse, and a new burst first cancels the one before.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Floats an icon over the player's gun for each vote received since the last visit.</summary>
public sealed class AnimatedVoteUI : Component
{
    private const int MaxIcons = 21;
    private const float SpawnInterval = 0.25f, PopSeconds = 0.1f, RiseSeconds = 0.9f, FadeSeconds = 0.4f, Rise = 120;

    /// <summary>Cloned for each floating icon.</summary>
    public Graphic template = null!;
    [NotCloned] private readonly List<Graphic> icons = [];
    [NotCloned] private Routine? running;

    public void DoVoteIncreasedEffect(int votes)
    {
        running?.Stop();
        // Stopping the routine only prevents further spawns. Icons already in flight run on their
        // own tweens, and an old fade would hide an icon that the new burst has reused.
        foreach (Graphic icon in icons) { Tween.Kill(icon); icon.SetActive(false); }
        if (votes > 0) running = StartRoutine(SpawnImage(Math.Min(votes, MaxIcons)));
    }

    private IEnumerator SpawnImage(int count)
    {
        for (int i = 0; i < count; i++)
        {
            // With 3 icons kept and a count of 5, only i = 3 and i = 4 clone.
            if (i == icons.Count) icons.Add(SceneObject.Instantiate(template, transform));
            DoAnim(icons[i], new Vector2(Rng.Value, Rng.Value / 2) * ((RectTransform)transform).size);
            yield return new WaitSeconds(SpawnInterval);
        }
    }

    private static void DoAnim(Graphic icon, Vector2 position)
    {
        RectTransform rect = icon.rectTransform;
        (rect.anchoredPosition, rect.localScale, icon.alpha) = (position, Vector3.Zero, 1);
        icon.SetActive(true);
        rect.TweenScale(1, PopSeconds);
        Tweens.To(() => rect.anchoredPosition, to => rect.anchoredPosition = to, position + new Vector2(0, Rise), RiseSeconds, icon, "rise")
            .SetEase(Ease.OutCubic)
            .OnComplete(() => Tweens.To(() => icon.alpha, alpha => icon.alpha = alpha, 0, FadeSeconds, icon, "fade").OnComplete(() => icon.SetActive(false)));
    }
}
