namespace Tolerance.Game;

/// <summary>
/// The wait between two shots. Most guns' rates differ by less than a frame, so the time by which one wait overshoots is taken off the next.
/// </summary>
internal sealed class ShotInterval : CustomWait
{
    private const float Tolerance = 1e-5f;
    private float left;

    public override bool KeepWaiting => (left -= Time.deltaTime) > Tolerance;

    public ShotInterval Wait(float seconds)
    {
        left += seconds;
        return this;
    }

    public void Restart() => left = 0;
}
