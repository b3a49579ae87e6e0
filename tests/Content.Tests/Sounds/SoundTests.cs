using Tolerance.Content.Sounds;
using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Music;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Engine.Audio;

namespace Tolerance.Content.Tests.Sounds;

public sealed class SoundTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sounds").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Cached_sounds_are_read_back_and_a_damaged_cache_is_rebuilt()
    {
        int made = 0;
        SoundRecipe recipe = new(0.1f, () =>
        {
            made++;
            return new RenderedSound([[0.25f, -0.5f, 1]]);
        });

        Load();
        Load();
        Assert.Equal(1, made);

        string file = Directory.GetFiles(folder).Single();
        using (FileStream stream = File.OpenWrite(file)) stream.SetLength(stream.Length - 2);
        Load();
        Load();
        Assert.Equal(2, made);

        void Load()
        {
            var clip = new AudioClip("click", recipe.Seconds);
            new SoundBank("test", [(clip, [recipe])]).Load(folder);
            Assert.True(clip.IsReady);
        }
    }

    [Fact]
    public void Music_has_no_seam()
    {
        RenderedSound loop = new Song("test", 240, 4, "Dm9 | A7sus4").Pad(1, 2, 0.02f).Bass(1, 2, 0.4f, "1.5.").Finish(-18);
        float seam = 0, elsewhere = 0;
        foreach (float[] channel in loop.Channels)
        {
            seam = Math.Max(seam, Math.Abs(channel[0] - channel[^1]));
            for (int i = 1; i < channel.Length; i++) elsewhere = Math.Max(elsewhere, Math.Abs(channel[i] - channel[i - 1]));
        }
        Assert.InRange(seam, 0, elsewhere);
    }

    [Fact]
    public void Every_small_sound_can_be_made_and_begins_and_ends_quietly() =>
        Assert.All((SoundList.Entry[])[.. SoundList.Interface(), .. SoundList.WeaponHandling(), .. SoundList.StepsAndImpacts()], entry =>
        {
            float[] samples = entry.Takes[0].Make().Channels[0];
            Assert.InRange(samples.Max(MathF.Abs), 0.1f, 0.98f);
            Assert.InRange(MathF.Max(MathF.Abs(samples[0]), MathF.Abs(samples[^1])), 0, 0.03f);
        });

    [Fact]
    public void Every_gun_has_a_shot_of_its_own_at_the_loudness_of_its_cartridge()
    {
        var colours = new List<(string Gun, float[] Bands)>();
        foreach (GunAcoustics gun in Arsenal.All)
        {
            float[] samples = ShotSounds.Fire(gun, Muzzle.Standard, Reverb.Of(Surroundings.Room)[0], 0).Make().Channels[0];
            Assert.InRange(samples.Max(MathF.Abs), 0.5f, 0.98f);
            Assert.Equal(ShotSounds.Loudness(gun.Round, Muzzle.Standard), Mastering.Loudness(samples), 1.5f);
            colours.Add((gun.Name, Spectrum(samples)));
        }
        for (int a = 0; a < colours.Count; a++)
            for (int b = 0; b < a; b++)
            {
                float apart = MathF.Sqrt(colours[a].Bands.Zip(colours[b].Bands, (x, y) => (x - y) * (x - y)).Average());
                Assert.True(apart > 1, $"{colours[a].Gun} and {colours[b].Gun} sound alike: {apart:0.0} dB apart");
            }
    }

    /// <summary>Level in third octaves, in dB around their mean.</summary>
    private static float[] Spectrum(float[] samples)
    {
        var bands = new List<float>();
        for (float hertz = 100; hertz < 9000; hertz *= 1.26f)
        {
            Biquad band = Biquad.BandPass(hertz, 4.3f);
            bands.Add(10 * MathF.Log10(samples.Sum(x => band.Next(x) is var y ? y * y : 0)));
        }
        float mean = bands.Average();
        return [.. bands.Select(level => level - mean)];
    }
}
