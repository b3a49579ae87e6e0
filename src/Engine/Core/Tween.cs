/*
 * Moves values over time by calling back with an eased progress once per frame. Constructing a
 * Tween puts it in one static list, which World.Frame advances through AdvanceAll after the
 * routines have run. The factories in Tweens supply the callbacks: one captures the start value
 * when the tween begins, another blends from it to the goal. Killing or completing only clears
 * IsActive, and the sweep at the end of AdvanceAll takes such tweens off the list. Options are
 * chained onto a new tween before its first advance.
 */
using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Easing functions. Tweens default to <see cref="OutQuad"/>.</summary>
public enum Ease { Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
    InBack, OutBack, InOutBack, InSine, OutSine, InOutSine, OutElastic, OutBounce, SmoothStep }

/// <summary>
/// Animates a value over time; see <see cref="Tweens"/>. A new tween kills any other on the same target and channel. A killed tween never completes.
/// </summary>
public sealed class Tween
{
    /// <summary>
    /// In order of creation. Ended tweens stay here until the next sweep, so a reader that wants
    /// live ones must check IsActive.
    /// </summary>
    private static readonly List<Tween> Running = [];

    private readonly Action<float> apply;
    private readonly Action? begin;
    private readonly object? target;
    private readonly string channel;
    private readonly float duration;
    private Action? onStart, onComplete;
    private Ease ease = Ease.OutQuad;
    private Func<float, float>? curve;
    /// <summary>
    /// The time within the present loop, not in total: Advance takes off one duration for each
    /// finished loop.
    /// </summary>
    private float delay, elapsed;
    private int loops = 1, completedLoops;
    private bool pingPong, begun;
    private readonly bool realTime;

    public bool IsActive { get; private set; } = true;

    /// <param name="apply">Receives the eased progress: 0 to 1, or beyond where the ease overshoots.</param>
    /// <param name="begin">Captures the start value, after any delay.</param>
    /// <param name="target">What is animated. If it is an object or component, the tween ends with it.</param>
    /// <param name="channel">The animated property: the next tween on the same target and channel replaces this one.</param>
    public Tween(float duration, Action<float> apply, Action? begin = null, object? target = null, string channel = "")
    {
        (this.duration, this.apply, this.begin, this.target, this.channel) = (MathF.Max(duration, 0), apply, begin, target, channel);
        realTime = target is Component { transform: UI.RectTransform }; // UI must animate while the game is paused
        // Must come before the tween joins the list, or it would kill itself. The replaced tween
        // leaves the value where it was.
        if (target is not null && channel != "") Kill(target, channel);
        Running.Add(this);
    }

    public Tween SetEase(Ease value) { ease = value; return this; }
    public Tween SetEase(Func<float, float> value) { curve = value; return this; }
    /// <summary>
    /// Holds back only the start, not each loop, and counts on the same clock as the tween.
    /// </summary>
    public Tween SetDelay(float seconds) { delay = seconds; return this; }
    /// <param name="count">The total number of loops; negative for infinite.</param>
    public Tween SetLoops(int count, bool yoyo = false) { (loops, pingPong) = (count, yoyo); return this; }
    /// <summary>
    /// Runs after the delay but before the start value is captured, so a listener can still change
    /// where the tween starts from.
    /// </summary>
    public Tween OnStart(Action call) { onStart += call; return this; }
    public Tween OnComplete(Action call) { onComplete += call; return this; }

    /// <summary>
    /// Only sets a flag, so callbacks may call it while AdvanceAll is walking the list.
    /// </summary>
    public void Kill() => IsActive = false;

    /// <summary>Jumps to the end and completes.</summary>
    public void Complete()
    {
        if (!IsActive) return;
        // A tween that is still in its delay has no start value yet; the factories would otherwise
        // blend from their defaults.
        Begin();
        // A ping-pong with an even number of loops ends where it began: 2 loops go there and back
        // and give 0, 3 loops give 1.
        apply(ApplyEase(pingPong && loops % 2 == 0 ? 0 : 1));
        // Cleared before the callback, so that calling Complete again from there does nothing.
        IsActive = false;
        onComplete?.Invoke();
    }

    /// <summary>
    /// Compares targets by reference. A null channel matches all channels of the target.
    /// </summary>
    public static void Kill(object target, string? channel = null)
    {
        foreach (Tween tween in Running) if (tween.target == target && (channel is null || tween.channel == channel)) tween.Kill();
    }
    /// <summary>
    /// A tween waiting out its delay counts too.
    /// </summary>
    public static bool IsTweening(object target)
    {
        foreach (Tween tween in Running) if (tween.IsActive && tween.target == target) return true;
        return false;
    }

    internal static void AdvanceAll()
    {
        // The count is taken first: tweens that callbacks create are appended and wait for the
        // next frame. Indexing also tolerates that growth, where foreach would throw.
        for (int i = 0, count = Running.Count; i < count; i++)
        {
            Tween tween = Running[i];
            if (!tween.IsActive) continue;
            // A callback that throws ends its own tween only; the rest still advance.
            try
            {
                // Checked before advancing, so callbacks don't touch a destroyed target. Its
                // onComplete isn't called.
                if (tween.target is SceneObject { Destroyed: true } or Component { Destroyed: true }) tween.Kill();
                else tween.Advance(tween.realTime ? Time.unscaledDeltaTime : Time.deltaTime);
            }
            catch (Exception e) { tween.Kill(); Log.Error($"A tween of {tween.target} failed: {e}"); }
        }
        Running.RemoveAll(static tween => !tween.IsActive);
    }
    internal static void Reset() => Running.Clear();

    private void Begin()
    {
        // The start value is captured once, so later loops run from the same value as the first.
        if (begun) return;
        begun = true;
        onStart?.Invoke();
        begin?.Invoke();
    }

    private void Advance(float seconds)
    {
        if (delay > 0)
        {
            delay -= seconds;
            if (delay > 0) return;
            // What the frame had left after the delay goes into the first loop: with 0.02 s of
            // delay remaining and a frame of 0.05 s, the tween begins 0.03 s in.
            seconds = -delay;
        }
        Begin();
        elapsed += seconds;
        // The tolerance absorbs rounding in the summed frame times, which could otherwise cost an
        // extra frame. One long frame may finish several loops: with a duration of 0.1 and 0.25
        // elapsed, two end here and the third stands at half.
        while (IsActive && elapsed >= duration - 1e-6f)
        {
            elapsed -= duration;
            completedLoops++;
            // A negative count never gets here, while 0 acts like 1, because the first finished
            // loop already reaches it.
            bool last = loops >= 0 && completedLoops >= loops;
            // The end of a middle loop isn't applied, as the next loop's progress follows below in
            // the same call.
            if (last || duration == 0) apply(ApplyEase(pingPong && completedLoops % 2 == 0 ? 0 : 1));
            if (last)
            {
                // The last apply may have killed this tween, for example by starting another on
                // its channel, and a killed tween must not complete.
                if (!IsActive) return;
                IsActive = false;
                onComplete?.Invoke();
                return;
            }
            // Subtracting a zero duration never lowers elapsed, so the loop would not end without
            // this.
            if (duration == 0) return; // an infinite tween of zero duration loops once per frame
        }
        if (!IsActive) return;
        float progress = duration == 0 ? 1 : elapsed / duration;
        // Odd loops run backwards: 0.25 into the second loop gives 0.75. Mirroring before the ease
        // makes the way back retrace the same curve.
        apply(ApplyEase(pingPong && completedLoops % 2 == 1 ? 1 - progress : progress));
    }

    /// <summary>
    /// A custom curve takes precedence over the enum.
    /// </summary>
    private float ApplyEase(float t) => curve?.Invoke(t) ?? Eased(ease, t);

    public static float Eased(Ease ease, float t)
    {
        // With Over, InBack dips to about -0.1 near t = 0.42. InOutBack draws each half at half
        // height, so it needs the larger OverBoth to dip as far.
        const float Over = 1.70158f, OverBoth = Over * 1.525f;
        // The Out curves are the In curves turned around, 1 - In(1 - t), hence u.
        float u = 1 - t;
        return ease switch
        {
            Ease.InQuad => t * t,
            Ease.OutQuad => 1 - u * u,
            Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * u * u,
            Ease.InCubic => t * t * t,
            Ease.OutCubic => 1 - u * u * u,
            Ease.InOutCubic => t < 0.5f ? 4 * t * t * t : 1 - 4 * u * u * u,
            Ease.InBack => t * t * ((Over + 1) * t - Over),
            Ease.OutBack => 1 - u * u * ((Over + 1) * u - Over),
            Ease.InOutBack => t < 0.5f ? 2 * t * t * ((OverBoth + 1) * 2 * t - OverBoth) : 1 - 2 * u * u * ((OverBoth + 1) * 2 * u - OverBoth),
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
            Ease.InOutSine => 0.5f - 0.5f * MathF.Cos(t * MathF.PI),
            Ease.SmoothStep => t * t * (3 - 2 * t),
            Ease.OutElastic => t is 0 or 1 ? t : MathF.Pow(2, -10 * t) * MathF.Sin((t * 10 - 0.75f) * MathF.Tau / 3) + 1,
            Ease.OutBounce => Bounce(t),
            _ => t,
        };
    }

    /// <summary>
    /// Four parabolas that meet at 1, since n equals d squared. At t = 0.5 the second applies:
    /// 7.5625 * (0.5 - 1.5 / 2.75)² + 0.75 is about 0.766.
    /// </summary>
    private static float Bounce(float t)
    {
        const float n = 7.5625f, d = 2.75f;
        if (t < 1 / d) return n * t * t;
        // Operands are evaluated left to right, so the second t is already the shifted one.
        if (t < 2 / d) return n * (t -= 1.5f / d) * t + 0.75f;
        if (t < 2.5f / d) return n * (t -= 2.25f / d) * t + 0.9375f;
        return n * (t -= 2.625f / d) * t + 0.984375f;
    }
}

/// <summary>Factory methods for common tweens.</summary>
public static class Tweens
{
    public static Tween Value(float from, float to, float seconds, Action<float> set, object? target = null, string channel = "") =>
        new(seconds, t => set(from + (to - from) * t), null, target, channel);

    /// <summary>A delayed call, cancelled if the target is destroyed or another tween takes the channel.</summary>
    public static Tween After(float seconds, Action act, object target, string channel) =>
        new Tween(0, static _ => { }, null, target, channel).SetDelay(seconds).OnComplete(act);

    /// <summary>Tweens from whatever the value is when the tween starts.</summary>
    public static Tween To(Func<float> get, Action<float> set, float to, float seconds, object? target = null, string channel = "")
    {
        // Shared by both lambdas: begin fills it before the first apply reads it.
        float from = 0;
        return new(seconds, t => set(from + (to - from) * t), () => from = get(), target, channel);
    }
    public static Tween To(Func<Vector3> get, Action<Vector3> set, Vector3 to, float seconds, object? target = null, string channel = "")
    {
        Vector3 from = default;
        return new(seconds, t => set(from + (to - from) * t), () => from = get(), target, channel);
    }
    public static Tween To(Func<Vector2> get, Action<Vector2> set, Vector2 to, float seconds, object? target = null, string channel = "")
    {
        Vector2 from = default;
        return new(seconds, t => set(from + (to - from) * t), () => from = get(), target, channel);
    }
    public static Tween To(Func<Color> get, Action<Color> set, Color to, float seconds, object? target = null, string channel = "")
    {
        Color from = default;
        return new(seconds, t => set(Color.Lerp(from, to, t)), () => from = get(), target, channel);
    }

    /// <summary>
    /// Shares its channel with TweenLocalPosition and ShakePosition, so starting one of them ends
    /// the others on this target.
    /// </summary>
    public static Tween TweenPosition(this Transform target, Vector3 to, float seconds) =>
        To(() => target.position, v => target.position = v, to, seconds, target, "position");
    public static Tween TweenLocalPosition(this Transform target, Vector3 to, float seconds) =>
        To(() => target.localPosition, v => target.localPosition = v, to, seconds, target, "position");
    public static Tween TweenScale(this Transform target, Vector3 to, float seconds) =>
        To(() => target.localScale, v => target.localScale = v, to, seconds, target, "scale");
    public static Tween TweenScale(this Transform target, float to, float seconds) => target.TweenScale(new Vector3(to), seconds);

    /// <summary>Rotates along the shortest arc.</summary>
    public static Tween TweenLocalRotation(this Transform target, Quaternion to, float seconds)
    {
        Quaternion from = default;
        return new(seconds, t => target.localRotation = Quaternion.Slerp(from, to, t), () => from = target.localRotation, target, "rotation");
    }

    /// <summary>Scales out by an amount and springs back.</summary>
    public static Tween PunchScale(this Transform target, Vector3 by, float seconds)
    {
        Vector3 rest = default;
        // Only the first half of the sine is positive; the rest is cut to 0. At t = 0.25 the scale
        // is rest + 0.75 * by, and from t = 0.5 on it is rest. Linear, because the sine already
        // shapes the motion.
        return new Tween(seconds, t => target.localScale = rest + by * MathF.Max(MathF.Sin(t * MathF.Tau) * (1 - t), 0), () => rest = target.localScale,
            target, "scale").SetEase(Ease.Linear);
    }
    /// <summary>Shakes around the current position and returns to it.</summary>
    public static Tween ShakePosition(this Transform target, float seconds, Vector3 strength) =>
        Shake(seconds, strength, 20, fadeOut: false, () => target.localPosition, v => target.localPosition = v, target, "position");
    public static Tween ShakeScale(this Transform target, float seconds, Vector3 strength) =>
        Shake(seconds, strength, 4, fadeOut: true, () => target.localScale, v => target.localScale = v, target, "scale");

    /// <summary>The duration of a move at a given speed, for constant-speed tweens.</summary>
    public static float SecondsFor(Vector3 from, Vector3 to, float unitsPerSecond) => unitsPerSecond > 0 ? Vector3.Distance(from, to) / unitsPerSecond : 0;
    /// <summary>
    /// A speed of zero or less gives 0 seconds, so the tween jumps to its end on its first advance.
    /// </summary>
    public static float SecondsFor(Quaternion from, Quaternion to, float degreesPerSecond) =>
        degreesPerSecond > 0 ? Angles.Between(from, to) / degreesPerSecond : 0;

    /// <summary>
    /// The vibrato counts half swings along x: 20 makes ten full ones. The other axes run at
    /// slightly different rates, which keeps the motion off a straight line.
    /// </summary>
    private static Tween Shake(float seconds, Vector3 strength, int vibrato, bool fadeOut,
        Func<Vector3> get, Action<Vector3> set, object target, string channel)
    {
        Vector3 rest = default;
        return new Tween(seconds, t =>
        {
            // Forced to 0 at the end, because the y and z sines aren't at zero there and would
            // leave the target off its rest value.
            float left = t >= 1 ? 0 : fadeOut ? 1 - t : 1, phase = t * vibrato * MathF.PI;
            set(rest + strength * left * new Vector3(MathF.Sin(phase), MathF.Sin(phase * 1.13f + t * 0.7f), MathF.Sin(phase * 0.87f)));
        }, () => rest = get(), target, channel).SetEase(Ease.Linear);
    }
}
