namespace Tolerance.Engine.Audio;

/// <summary>
/// One mixer channel. The main thread claims a free voice, sets it up and publishes it through its state; the audio thread frees it again. In between, the main
/// thread writes only single target values, so no lock is needed.
/// </summary>
internal sealed class Voice
{
    public const int Free = 0, Playing = 1, Stopping = 2, Fading = 3;
    private const float Smoothing = 0.35f; // per block: volume changes ramp over about 10 ms
    private const float SlowSmoothing = 0.05f; // a tenth of the volume is left after 130 ms

    public volatile int State;
    public int Generation; // incremented on each claim, to detect that a voice was reused
    public Samples Samples = null!;
    public bool Loop, Mono;
    public float Left, Right, Pitch = 1;

    /// <summary>One-pole low-pass coefficient: 1 is unfiltered, lower values are duller.</summary>
    public float Brightness = 1;

    private double position;
    private float left, right, filteredLeft, filteredRight;

    public void Start()
    {
        position = 0;
        // No ramp at the start, which would soften the attack. A loop may begin in the middle of a wave, though.
        (left, right) = Loop ? (0, 0) : (Left, Right);
        filteredLeft = filteredRight = 0;
        State = Playing;
    }

    /// <summary>Adds the next samples to a block of interleaved stereo.</summary>
    public void MixInto(float[] block)
    {
        int state = State;
        bool stopping = state is Stopping or Fading;
        float smoothing = state == Fading ? SlowSmoothing : Smoothing;
        int frames = block.Length / 2;
        float leftStep = ((stopping ? 0 : Left) - left) * smoothing / frames;
        float rightStep = ((stopping ? 0 : Right) - right) * smoothing / frames;
        short[] data = Samples.Data;
        int count = Samples.Frames, stereo = Samples.Channels - 1;
        float brightness = Brightness;
        double pitch = Pitch;

        for (int i = 0; i < block.Length; i += 2)
        {
            if (position >= count)
            {
                if (!Loop || count == 0) { State = Free; return; }
                position %= count;
            }
            int at = (int)position, next = at + 1 < count ? at + 1 : Loop ? 0 : at;
            float fraction = (float)(position - at);
            at <<= stereo;
            next <<= stereo;
            float l = data[at] + (data[next] - data[at]) * fraction;
            float r = data[at + stereo] + (data[next + stereo] - data[at + stereo]) * fraction;
            if (Mono) l = r = (l + r) * 0.5f;
            filteredLeft += (l - filteredLeft) * brightness;
            filteredRight += (r - filteredRight) * brightness;
            block[i] += filteredLeft * left;
            block[i + 1] += filteredRight * right;
            left += leftStep;
            right += rightStep;
            position += pitch;
        }
        if (stopping && MathF.Abs(left) + MathF.Abs(right) < 1e-3f) State = Free;
    }
}
