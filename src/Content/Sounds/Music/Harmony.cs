namespace Tolerance.Content.Sounds.Music;

/// <summary>A chord as written, the bass note under it, and four upper voices from low to high. Notes as MIDI numbers.</summary>
public sealed record Chord(string Name, float Beat, float Beats, int Bass, int[] Voices);

/// <summary>Parses chord symbols and picks voicings with smooth voice leading.</summary>
public static class Harmony
{
    private const int Lowest = 52, Highest = 74; // close voicings sound muddy below this range
    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        ["m7"] = [0, 3, 7, 10], ["m9"] = [3, 7, 10, 2], ["maj7"] = [0, 4, 7, 11], ["maj9"] = [4, 7, 11, 2], ["add9"] = [0, 4, 7, 2],
        ["6"] = [0, 4, 7, 9], ["7"] = [0, 4, 7, 10], ["9"] = [4, 7, 10, 2], ["7sus4"] = [0, 5, 7, 10], ["9sus4"] = [5, 7, 10, 2],
    };

    /// <summary>Bars are separated by "|"; chords in one bar share it evenly; "%" holds the previous chord.</summary>
    public static Chord[] Parse(string text, int beatsPerBar)
    {
        var chords = new List<Chord>();
        var bars = text.Split('|', StringSplitOptions.TrimEntries);
        for (var bar = 0; bar < bars.Length; bar++)
        {
            var names = bars[bar].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var beats = beatsPerBar / (float)names.Length;
            if (names is ["%"])
            {
                chords[^1] = chords[^1] with { Beats = chords[^1].Beats + beats };
                continue;
            }
            for (var i = 0; i < names.Length; i++)
            {
                var (root, _) = Notes.Split(names[i]);
                chords.Add(new Chord(names[i], bar * beatsPerBar + i * beats, beats, BassNear(chords.Count > 0 ? chords[^1].Bass : 38, root), []));
            }
        }
        // Two passes, so that the last chord also leads into the first.
        for (var i = 0; i < chords.Count * 2; i++)
        {
            var now = i % chords.Count;
            chords[now] = chords[now] with { Voices = Lead(chords[(i + chords.Count - 1) % chords.Count], chords[now]) };
        }
        return [.. chords];
    }

    private static int BassNear(int before, int root) =>
        Enumerable.Range(33, 14).Where(note => note % 12 == root).MinBy(note => Math.Abs(note - before));

    private static int[] Lead(Chord before, Chord chord)
    {
        var (root, kind) = Notes.Split(chord.Name);
        IEnumerable<int[]> voicings = [[]];
        foreach (var step in Kinds[kind])
            voicings = [.. from voicing in voicings
                           from note in Enumerable.Range(Lowest, Highest - Lowest + 1)
                           where note % 12 == (root + step) % 12
                           select (int[])[.. voicing, note]];
        return voicings.Select(v => v.Order().ToArray()).MinBy(v => Cost(before, chord, v))!;
    }

    private static float Cost(Chord before, Chord chord, int[] voices)
    {
        float cost = MathF.Abs(voices.Sum() / 4f - 63) * 0.6f;
        for (var i = 0; i + 1 < voices.Length; i++)
        {
            var gap = voices[i + 1] - voices[i];
            if (gap == 1) cost += i == 2 ? 14 : 7; // semitones are harsh, most of all on top
            if (gap < 3 && voices[i] < 55) cost += 8;
            if (gap > 7) cost += 3 * (gap - 7);
        }
        if (before.Voices.Length == 0) return cost;
        int[] old = [before.Bass, .. before.Voices], now = [chord.Bass, .. voices];
        for (var i = 0; i < old.Length; i++)
        {
            if (i > 0) cost += Math.Abs(now[i] - old[i]);
            for (var j = i + 1; j < old.Length; j++) // penalise parallel fifths and octaves
                if (now[i] != old[i] && (now[j] - now[i]) % 12 is 0 or 7 && (old[j] - old[i]) % 12 == (now[j] - now[i]) % 12
                    && now[j] - old[j] == now[i] - old[i])
                    cost += 25;
        }
        return cost;
    }
}

public static class Notes
{
    private static readonly string[] Names = ["C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"];

    /// <summary>"Bbmaj7" is 10 and "maj7"; "F#5" is 6 and "5".</summary>
    public static (int Root, string Kind) Split(string text)
    {
        var length = text.Length > 1 && text[1] is '#' or 'b' ? 2 : 1;
        var root = Array.IndexOf(Names, text[..length]);
        return root >= 0 ? (root, text[length..]) : throw new FormatException($"No such note: {text}");
    }

    public static int Number(string note) => Split(note) is var (root, octave) ? root + 12 * (int.Parse(octave) + 1) : 0;

    public static float Hertz(int note) => 440 * MathF.Pow(2, (note - 69) / 12f);
}
