using System.Collections.Concurrent;
using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.Material;

namespace Tolerance.Content.Sounds.Music;

/// <summary>Synthesised instruments: guitar, bass, tuned brass bars, a pad and workshop percussion.</summary>
public static class Instruments
{
    private static readonly ConcurrentDictionary<(string, int, int), Track> Played = new();
    private static readonly Body Bench = Body.Loose(Wood, 600, 240, 26, 80);
    private static readonly Body Pawl = Body.Plate(Steel, 60, 30, 1.3f, 14);
    private static readonly Body Case = Body.Cup(Brass, 6.5f, 0.5f, 160);

    /// <summary>Renders and caches a note, in three round-robin variations.</summary>
    public static Track Play(string instrument, int note, int version) =>
        Played.GetOrAdd((instrument, note, version % 3), key =>
        {
            var track = Make(key.Item1, key.Item2, new Dice(Dice.Seed(key.Item1, key.Item2 * 3 + key.Item3)));
            var tail = track.Samples.AsSpan(track.Samples.Length * 3 / 4);      // fade out over the last quarter
            for (var i = 0; i < tail.Length; i++) tail[i] *= 1 - i / (float)tail.Length;
            return track;
        });

    public static void Forget() => Played.Clear();

    private static Track Make(string instrument, int note, Dice dice)
    {
        var hertz = Notes.Hertz(note);
        switch (instrument)
        {
            case "guitar":
                var guitar = new Track(3600);
                float plucked = dice.Between(0.17f, 0.22f), ring = 4200 * MathF.Pow(220 / hertz, 0.5f);
                var finger = dice.Between(0.06f, 0.15f);      // contact time, from fingernail to fingertip
                // Two slightly detuned polarisations; the one parallel to the soundboard is quieter and decays more slowly.
                Body.String(hertz, plucked, ring * 0.7f).Strike(guitar, dice, 0, 0.7f, finger);
                Body.String(hertz, plucked, ring * 2, 2000).Strike(guitar, dice, 0, 0.3f, finger, 1.0008f);
                guitar.Burst(dice, 0, 0.05f, 0.3f, 12, Filter.Band(2600, 0.6f)).Burst(dice, 0, 0.12f, 0.3f, 60, Filter.Band(210, 2));
                // Body resonances: air cavity, top and back.
                foreach (var (pitch, gain) in new[] { (104f, 0.35f), (208f, 0.4f), (395f, 0.3f), (2300f, 0.4f) })
                {
                    var wood = Filter.Band(pitch, 2.5f);
                    foreach (ref var x in guitar.Samples.AsSpan()) x += gain * wood.Next(x);
                }
                return guitar.Through(Filter.High(80));
            case "bass":
                var bass = new Track(2600);
                Body.String(hertz, 0.28f, 2600, 2400).Strike(bass, dice, 0, 0.9f, 0.6f);
                return bass.Through(Filter.High(38), Filter.Low(1400));
            case "bar":
                var bar = new Track(3200);
                Body.TunedBar(hertz, 2600).Strike(bar, dice, 0, 0.45f, 0.1f);
                return bar;
            default:
                return Tool(instrument, dice);
        }
    }

    private static Track Tool(string name, Dice dice)
    {
        var foley = new Foley(400, (int)(dice.Unit() * 9999));
        return name switch
        {
            "mallet" => foley.Knock(0, 62, 1, 170).Knock(0, 130, 0.25f, 40).Track,            // leather mallet on the bench
            "tap" => foley.Hit(2, Bench, 0.9f, 0.25f, 1.3f).Track,                             // knuckles on wood
            "file" => foley.Air(0, 120, 1900, 2700, 0.5f, 1.1f).Track,                         // one short stroke
            "ratchet" => foley.Hit(2, Pawl, 0.5f).Track.Through(Filter.Low(6500)),
            "case" => foley.Hit(2, Case, 0.4f, 0, 0.9f).Track.Through(Filter.Low(7000)),
            _ => throw new ArgumentException($"No such instrument: {name}"),
        };
    }

    /// <summary>One stereo pad voice. Detuned oscillators give it width; the centre pair keeps it mono-compatible.</summary>
    public static (Track Left, Track Right) Pad(int note, float milliseconds, float rise, float fall, Dice dice)
    {
        var hertz = Notes.Hertz(note);
        var wave = new float[2049];
        for (var n = 1; n <= 14 && n * hertz < 3600; n++)
            for (var i = 0; i < wave.Length; i++)
                wave[i] += MathF.Sin(2 * MathF.PI * n * i / 2048) * MathF.Pow(n, -1.5f);
        Track Copies(params ReadOnlySpan<float> tuning)      // in cents
        {
            var track = new Track(milliseconds + fall);
            foreach (var cents in tuning)
            {
                float at = dice.Unit() * 2048, step = hertz * MathF.Pow(2, (cents + dice.Noise()) / 1200) * 2048 / Track.Rate;
                for (var i = 0; i < track.Samples.Length; i++, at = (at + step) % 2048)
                    track.Samples[i] += wave[(int)at] + (wave[(int)at + 1] - wave[(int)at]) * (at - (int)at);
            }
            for (var i = 0; i < track.Samples.Length; i++)
            {
                var time = i * 1000f / Track.Rate;
                var shape = Math.Min(1, Math.Min(time / rise, (milliseconds + fall - time) / fall));
                track.Samples[i] *= shape * shape * (3 - 2 * shape);
            }
            return track;
        }
        var middle = Copies(-3, 3);
        return (Copies(-7).Add(middle), Copies(7).Add(middle));
    }
}
