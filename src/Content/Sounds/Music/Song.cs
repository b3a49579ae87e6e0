using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Music;

/// <summary>A seamless music loop: note and reverb tails past the end wrap around to the start. Bars count from 1, and bar ranges are inclusive.</summary>
public sealed class Song
{
    public readonly record struct Note(string Instrument, float Beat, float Beats, int Pitch);

    private readonly float beat; // ms
    private readonly int beatsPerBar;
    private readonly float[] left, right, send;
    private readonly SoundRandom random;
    private readonly List<(string Instrument, int Pitch, int Version, float At, float Left, float Right, float Room)> played = [];
    public readonly Chord[] Chords;
    public readonly List<Note> Score = [];

    public Song(string name, float beatsPerMinute, int beatsPerBar, string chords)
    {
        beat = 60000 / beatsPerMinute;
        this.beatsPerBar = beatsPerBar;
        Chords = Harmony.Parse(chords, beatsPerBar);
        left = new float[SampleBuffer.Index((Chords[^1].Beat + Chords[^1].Beats) * beat)];
        right = new float[left.Length];
        send = new float[left.Length];
        random = new SoundRandom(SoundRandom.Seed(name));
    }

    public static float Length(float beatsPerMinute, int beatsPerBar, int bars) => bars * beatsPerBar * 60 / beatsPerMinute;

    /// <summary>Notes as "A4/1.5 D5/.5 -/2 | ...": name, length in beats, "-" for silence.</summary>
    public Song Melody(string instrument, int firstBar, float level, float pan, string text)
    {
        var measures = text.Split('|', StringSplitOptions.TrimEntries);
        for (var bar = 0; bar < measures.Length; bar++)
        {
            float at = 0;
            foreach (var token in measures[bar].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                var parts = token.Split('/');
                var beats = float.Parse(parts[1], System.Globalization.CultureInfo.InvariantCulture);
                var start = (firstBar - 1 + bar) * beatsPerBar + at;
                if (parts[0] != "-") PlayNote(instrument, start, beats, Notes.Number(parts[0]), level * (at == 0 ? 1 : 0.86f), pan, 0.5f);
                at += beats;
            }
            if (Math.Abs(at - beatsPerBar) > 0.01f)
                throw new FormatException($"{instrument}, bar {firstBar + bar}: {at} beats instead of {beatsPerBar}");
        }
        return this;
    }

    /// <summary>An arpeggio in eighth notes: 1 to 4 are the chord's voices from low to high, 0 is the bass an octave up, "." a rest.</summary>
    public Song Arpeggio(string instrument, int firstBar, int lastBar, float level, float pan, string pattern) =>
        EachEighth(firstBar, lastBar, pattern, (chord, at, step) =>
            PlayNote(instrument, at, 1, step == 0 ? chord.Bass + 12 : chord.Voices[step - 1], level * (at % 1 == 0 ? 1 : 0.75f), pan, 0.35f));

    /// <summary>A pattern in eighths: 1 root, 5 fifth, 8 octave.</summary>
    public Song Bass(int firstBar, int lastBar, float level, string pattern) =>
        EachEighth(firstBar, lastBar, pattern, (chord, at, step) =>
        {
            int above = step switch { 5 => chord.Bass > 40 ? -5 : 7, 8 => 12, _ => 0 };
            PlayNote("bass", at, 1, chord.Bass + above, level * (at % beatsPerBar == 0 ? 1 : 0.8f), 0, 0.04f);
        });

    /// <summary>A drum pattern in sixteenth notes: 1 to 9 is the velocity, "." a rest.</summary>
    public Song Drum(string tool, int firstBar, int lastBar, float level, float pan, string pattern)
    {
        for (var i = (firstBar - 1) * beatsPerBar * 4; i < lastBar * beatsPerBar * 4; i++)
            if (pattern[i % pattern.Length] is var hit and not '.') PlayNote(tool, i / 4f, 0, 0, level * (hit - '0') / 9f, pan, 0.3f);
        return this;
    }

    public Song Pad(int firstBar, int lastBar, float level)
    {
        foreach (var chord in Within(firstBar, lastBar))
            foreach (var voice in chord.Voices)
            {
                Score.Add(new("pad", chord.Beat, chord.Beats, voice));
                var (l, r) = Instruments.Pad(voice, chord.Beats * beat, 900, 1500, random);
                Mix(l, chord.Beat * beat, level, 0, 0.4f);
                Mix(r, chord.Beat * beat, 0, level, 0.4f);
            }
        return this;
    }

    public RenderedSound Finish(float loudness)
    {
        // The first launch waits for its music, so many notes are made at once.
        Parallel.ForEach(played.DistinctBy(static note => (note.Instrument, note.Pitch, note.Version % Instruments.Versions)), SoundBank.HalfTheCores,
            static note => Instruments.Play(note.Instrument, note.Pitch, note.Version));
        foreach (var note in played) Mix(Instruments.Play(note.Instrument, note.Pitch, note.Version), note.At, note.Left, note.Right, note.Room);
        Reverb.Studio.AddWet(send, left, right, 1, loop: true);
        var gain = MathF.Pow(10, (loudness - Mastering.Loudness(left, right)) / 20);
        return new RenderedSound(Mastering.Limit([left, right], gain));
    }

    private IEnumerable<Chord> Within(int firstBar, int lastBar) =>
        Chords.Where(c => c.Beat >= (firstBar - 1) * beatsPerBar && c.Beat < lastBar * beatsPerBar);

    private Song EachEighth(int firstBar, int lastBar, string pattern, Action<Chord, float, int> play)
    {
        foreach (var chord in Within(firstBar, lastBar))
            for (var i = 0; i < chord.Beats * 2; i++)
                if (pattern[i % pattern.Length] is var step and not '.') play(chord, chord.Beat + i / 2f, step - '0');
        return this;
    }

    private void PlayNote(string instrument, float at, float beats, int pitch, float level, float pan, float room)
    {
        Score.Add(new(instrument, at, beats, pitch));
        level *= random.Vary(1, 0.1f);
        var angle = (pan + 1) * MathF.PI / 4;
        played.Add((instrument, pitch, Score.Count, at * beat + random.Noise() * 5, level * MathF.Cos(angle), level * MathF.Sin(angle), room));
    }

    private void Mix(SampleBuffer buffer, float at, float toLeft, float toRight, float room)
    {
        var i = (SampleBuffer.Index(at) + left.Length) % left.Length;
        foreach (var x in buffer.Samples)
        {
            left[i] += x * toLeft;
            right[i] += x * toRight;
            send[i] += x * (toLeft + toRight) * room;
            if (++i == left.Length) i = 0;
        }
    }
}
