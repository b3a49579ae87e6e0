using Tolerance.Engine.Audio;

namespace Tolerance.Engine.Tests.Audio;

public class MixerTests
{
    private readonly Mixer mixer = new();
    private readonly float[] heard = new float[2 * Mixer.Rate / 10];

    private Voice Play(float seconds, float level, bool loop = false)
    {
        Voice voice = mixer.Claim()!;
        voice.Samples = Tone(seconds, 1);
        (voice.Left, voice.Right, voice.Pitch, voice.Loop, voice.Mono) = (level, level, 1, loop, false);
        voice.Start();
        return voice;
    }

    internal static Samples Tone(float seconds, float level)
    {
        var data = new short[(int)(seconds * Mixer.Rate)];
        for (int i = 0; i < data.Length; i++) data[i] = (short)(Math.Sin(i * 0.1) * level * short.MaxValue);
        return new Samples(data, 1);
    }

    [Fact]
    public void Forty_full_sounds_at_once_do_not_clip_and_a_single_one_is_left_alone()
    {
        Play(0.05f, 1);
        mixer.Render(heard);
        Assert.Equal(0.7f, heard.Max(), 0.01f);

        for (int i = 0; i < 40; i++) Play(1, 1);
        mixer.Render(heard);
        Assert.InRange(heard.Max(MathF.Abs), 0.8f, 1);
    }

    [Fact]
    public void When_voices_run_short_a_new_sound_steals_the_quietest()
    {
        Play(1, 1, loop: true);
        for (int i = 0; i < 90; i++)
        {
            Play(1, 0.001f);
            mixer.Render(heard);
        }
        Assert.InRange(heard.Max(), 0.6f, 1); // the loop is still there
    }

    [Fact]
    public void A_stopped_sound_fades_without_a_jump()
    {
        Voice voice = Play(1, 1);
        mixer.Render(heard);
        float last = heard[^2];
        Mixer.Stop(voice);
        mixer.Render(heard);
        Assert.InRange(heard[0] - last, -0.1f, 0.1f);
        Assert.Equal(0, heard[^1], 0.001f);
        Assert.Equal(0, mixer.ActiveVoices);
    }

    [Fact]
    public void Mixing_makes_no_garbage()
    {
        for (int i = 0; i < 20; i++) Play(60, 0.5f, loop: true);
        mixer.Render(heard);
        Assert.Equal(0, Garbage.Of(() => { for (int i = 0; i < 10; i++) mixer.Render(heard); }));
    }
}
