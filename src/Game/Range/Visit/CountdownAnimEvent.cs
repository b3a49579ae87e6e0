/*
 * Shows and sounds each count of the start countdown, then tells ShootingRangeManager that play
 * may begin.
 */
using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Receives the events of the start countdown's animation, beside its animator.</summary>
public sealed class CountdownAnimEvent : Component
{
    /// <summary>
    /// StartEventCountdownCorou plays the animator state of this name, so renaming one means
    /// renaming the other.
    /// </summary>
    public const string State = "Countdown";

    public Text countdownText = null!;

    public void Show(int count)
    {
        countdownText.text = count.ToString(CultureInfo.InvariantCulture);
        CountdownTickSFX();
    }

    private static void CountdownTickSFX() => AudioManager.instance.PlayTimerTickSFX();

    public void CountdownComplete()
    {
        AudioManager.instance.PlayTimerBeepSFX();
        ShootingRangeManager.instance.CountdownCompleteEvent();
    }
}
