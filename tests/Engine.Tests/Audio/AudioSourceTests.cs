using System.Numerics;
using Tolerance.Engine.Audio;

namespace Tolerance.Engine.Tests.Audio;

/// <summary>Only tests that check the output use a mixer; the others run as on a machine without an audio device.</summary>
public sealed class AudioSourceTests : IDisposable
{
    private readonly AudioClip tone = new("tone", 0.5f), music = new("music", 2);
    private readonly AudioSource source;

    public AudioSourceTests()
    {
        World.Reset();
        tone.SetVariants(MixerTests.Tone(0.5f, 0.5f));
        source = new SceneObject("Speaker").AddComponent<AudioSource>();
    }

    public void Dispose()
    {
        World.Reset();
        Playback.Use(null);
    }

    private static void Advance(float seconds, int framesPerSecond = 60)
    {
        for (int i = 0; i < MathF.Round(seconds * framesPerSecond); i++) World.Frame(1f / framesPerSecond);
    }

    [Theory, InlineData(30), InlineData(144)]
    public void One_shots_overlap_and_end_by_the_games_clock(int framesPerSecond)
    {
        source.PlayOneShot(tone);
        Advance(0.3f, framesPerSecond);
        source.PlayOneShot(tone);
        Advance(0.4f, framesPerSecond);
        Assert.True(source.isPlaying);
        Advance(0.2f, framesPerSecond);
        Assert.False(source.isPlaying);
    }

    [Fact]
    public void A_muted_loop_plays_until_stopped_and_a_disabled_source_is_silent()
    {
        (source.clip, source.loop, source.mute) = (music, true, true);
        source.Play();
        Advance(5);
        Assert.True(source.isPlaying);
        source.Stop();
        Assert.False(source.isPlaying);

        source.Play();
        source.enabled = false;
        source.PlayOneShot(tone);
        Assert.False(source.isPlaying);
    }

    [Fact]
    public void Sounds_follow_volume_mute_and_position_while_they_play()
    {
        var mixer = new Mixer();
        Playback.Use(mixer);
        Transform eye = new SceneObject("Eye").AddComponent<Camera>().transform;
        (eye.position, eye.eulerAngles) = (new(0, 0, 100), new(0, 180, 0));
        (source.clip, source.loop, source.positional) = (tone, true, true);
        source.transform.position = new Vector3(-4, 0, 100);
        source.Play();

        (float left, float right) = Listen();
        Assert.True(right > 3 * left, $"left {left}, right {right}");
        source.transform.position = new Vector3(-40, 0, 100);
        Assert.InRange(Listen().Right, 0.1f * right, 0.5f * right);
        source.mute = true;
        Assert.Equal((0, 0), Listen());
        source.mute = false;
        AudioListener.effectsVolume = 0;
        Assert.Equal((0, 0), Listen());
        source.isMusic = true;
        Assert.True(Listen().Right > 0);
        AudioListener.volume = 0;
        Assert.Equal((0, 0), Listen());

        (float Left, float Right) Listen()
        {
            Advance(0.1f);
            var heard = new float[Mixer.Rate / 2];
            mixer.Render(heard);
            Span<float> end = heard.AsSpan(Mixer.Rate / 4 & ~1);
            float l = 0, r = 0;
            for (int i = 0; i < end.Length; i += 2) (l, r) = (MathF.Max(l, MathF.Abs(end[i])), MathF.Max(r, MathF.Abs(end[i + 1])));
            return (MathF.Round(l, 3), MathF.Round(r, 3));
        }
    }

    [Fact]
    public void A_sound_at_a_point_outlives_its_caller_and_late_samples_are_heard_at_once()
    {
        var mixer = new Mixer();
        Playback.Use(mixer);
        AudioSource.PlayAt(tone, Vector3.Zero);
        (source.clip, source.loop) = (music, true);
        source.Play();
        Assert.Equal(1, mixer.ActiveVoices);
        music.SetVariants(MixerTests.Tone(2, 0.5f));
        Advance(0.1f);
        mixer.Render(new float[Mixer.Rate / 25]);
        Assert.Equal(2, mixer.ActiveVoices);

        SceneObject.Destroy(source.sceneObject);
        Advance(0.1f);
        mixer.Render(new float[Mixer.Rate / 10]);
        Assert.Equal(2, mixer.ActiveVoices); // it fades out
        mixer.Render(new float[Mixer.Rate * 4 / 5]);
        Assert.Equal(1, mixer.ActiveVoices);
    }

    [Fact]
    public void What_strikes_one_place_together_is_heard_once()
    {
        var mixer = new Mixer();
        Playback.Use(mixer);
        for (int pellet = 0; pellet < 6; pellet++) AudioSource.PlayAt(tone, new(0.3f * pellet, 0, 20));
        Assert.Equal(1, mixer.ActiveVoices);
        AudioSource.PlayAt(tone, new(0, 0, 5));
        Assert.Equal(2, mixer.ActiveVoices);
        Advance(0.1f);
        AudioSource.PlayAt(tone, new(0, 0, 5));
        Assert.Equal(3, mixer.ActiveVoices);
    }
}
