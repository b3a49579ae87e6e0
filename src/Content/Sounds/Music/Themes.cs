using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Music;

/// <summary>The login and menu music. Both use the same motif (A-D-E, a fourth and a step up).</summary>
public static class Themes
{
    private const float Loudness = -14;

    public static readonly SoundRecipe Login = new(Song.Length(74, 4, 24), () => ComposeLogin().Finish(Loudness));
    public static readonly SoundRecipe Menu = new(Song.Length(88, 4, 44), () => ComposeMenu().Finish(Loudness));

    /// <summary>Slow, in D minor: a long melody over arpeggios, in three sections of eight bars.</summary>
    private static Song ComposeLogin() => new Song("login", 74, 4,
            "Dm9 | Bbmaj7 | Fmaj9 | Cadd9 | Dm9 | Bbmaj7 | Gm9 | A7sus4 |" +
            "Bbmaj7 | C6 | Am7 | Dm9 | Gm9 | C9 | Fmaj9 | A7sus4 |" +
            "Dm9 | Bbmaj7 | Fmaj9 | Cadd9 | Gm9 | Bbmaj7 | A7sus4 | A7")
        .Pad(1, 24, 0.012f)
        .Arpeggio("guitar", 1, 8, 0.3f, -0.3f, "0.2.3.4.")
        .Arpeggio("guitar", 9, 16, 0.3f, -0.3f, "0.234.32")
        .Arpeggio("guitar", 17, 24, 0.32f, -0.3f, "0.234.32")
        .Bass(5, 24, 0.42f, "1.....5.")
        .Melody("guitar", 1, 0.837f, 0.2f,
            "A4/1.5 D5/.5 E5/2 | F5/1.5 E5/.5 D5/2 | C5/1 A4/1 G4/2 | G4/1 C5/1 D5/2 |" +
            "A4/1.5 D5/.5 E5/2 | F5/1 G5/1 A5/2 | G5/1.5 F5/.5 D5/1 Bb4/1 | A4/3 -/1")
        .Melody("bar", 9, 0.68f, 0.3f,
            "D5/3 C5/1 | E5/3 D5/1 | C5/2 E5/2 | D5/3 E5/1 | D5/2 F5/2 | E5/1 D5/1 Bb4/2 | A4/2 C5/2 | D5/2 E5/2")
        .Melody("guitar", 17, 0.837f, 0.2f,
            "A4/1.5 D5/.5 E5/2 | F5/1.5 E5/.5 D5/2 | C5/1 A4/1 G4/2 | G4/1 C5/1 D5/2 |" +
            "G4/1.5 D5/.5 F5/2 | D5/1.5 F5/.5 A5/2 | G5/1 E5/1 D5/2 | C#5/3 -/1")
        .Melody("bar", 18, 0.4f, 0.35f, "-/2 A5/2 | -/4 | -/2 E5/2 | -/4 | -/2 F5/2 | -/4 | -/2 A5/2")
        .Drum("mallet", 9, 24, 0.3f, 0, "7.........4.....")
        .Drum("file", 9, 24, 0.45f, 0.4f, "....5.......6...")
        .Drum("ratchet", 17, 24, 0.6f, -0.5f, "..3...4...3...45");

    /// <summary>The same motif at a walking tempo, over workshop percussion.</summary>
    private static Song ComposeMenu() => new Song("menu", 88, 4,
            "Dm9 | Fmaj7 | Cadd9 | G6 | Dm9 | Fmaj7 | Cadd9 | G6 |" +
            "Dm9 | Fmaj7 | Cadd9 | G6 | Dm9 | Fmaj7 | Gm9 | A7sus4 |" +
            "Bbmaj7 | Fmaj7 | Gm7 | Dm9 | Bbmaj7 | C6 | Am7 | A7sus4 |" +
            "Gm9 | Bbmaj7 | C9sus4 | A7sus4 |" +
            "Fmaj9 | Cadd9 | Dm9 | Bbmaj7 | Fmaj9 | Am7 | Gm9 | C9sus4 |" +
            "Bbmaj7 | Cadd9 | Dm9 | Fmaj7 | Gm9 | Bbmaj7 | C9sus4 | A7sus4")
        .Pad(1, 44, 0.009f)
        .Arpeggio("guitar", 1, 16, 0.36f, -0.35f, "0.24.3.4")
        .Arpeggio("guitar", 17, 24, 0.34f, -0.35f, "0.2.4.3.")
        .Arpeggio("guitar", 25, 28, 0.36f, -0.35f, "0.24.3.4")
        .Arpeggio("guitar", 29, 36, 0.32f, -0.35f, "0.3.2.4.")
        .Arpeggio("guitar", 37, 44, 0.36f, -0.35f, "0.24.3.4")
        .Bass(1, 16, 0.39f, "1..1..5.")
        .Bass(17, 28, 0.38f, "1.....58")
        .Bass(29, 36, 0.36f, "1.....5.")
        .Bass(37, 44, 0.39f, "1..1..5.")
        .Melody("guitar", 5, 0.743f, 0.25f, "-/.5 A4/1 D5/.5 E5/2 | -/.5 F5/1 E5/.5 C5/2 | -/.5 D5/1 E5/.5 G4/2 | B4/1.5 A4/.5 G4/2")
        .Melody("guitar", 9, 0.783f, 0.25f,
            "-/.5 A4/1 D5/.5 E5/2 | F5/1 E5/.5 C5/1.5 A4/1 | -/.5 G4/1 C5/.5 E5/2 | D5/1.5 B4/.5 G4/2 |" +
            "-/.5 A4/1 D5/.5 E5/2 | F5/1 G5/.5 A5/2.5 | G5/1.5 F5/.5 D5/2 | E5/1 D5/1 A4/2")
        .Melody("bar", 17, 0.64f, 0.3f, "F5/3 D5/1 | C5/2 A4/2 | Bb4/3 D5/1 | E5/4 | F5/3 G5/1 | E5/2 C5/2 | C5/1 D5/1 E5/2 | D5/4")
        .Melody("bar", 25, 0.52f, 0.3f, "D5/4 | F5/4 | G5/4 | E5/2 D5/2")
        .Melody("bar", 29, 0.6f, 0.3f, "C5/3 A4/1 | D5/2 E5/2 | A4/1 D5/3 | F5/2 D5/2 | C5/3 G4/1 | E5/3 C5/1 | D5/2 F5/2 | G5/4")
        .Melody("guitar", 37, 0.76f, 0.25f,
            "-/.5 D5/1 F5/.5 A5/2 | G5/1.5 E5/.5 D5/2 | A4/1 D5/1 E5/2 | C5/1.5 A4/.5 C5/2 |" +
            "D5/1.5 F5/.5 A5/2 | F5/2 D5/2 | D5/1 F5/1 G5/2 | E5/2 D5/1 A4/1")
        .Drum("mallet", 1, 28, 0.34f, 0, "8.....5...7.....")
        .Drum("mallet", 33, 44, 0.34f, 0, "8.....5...7.....")
        .Drum("tap", 37, 44, 0.84f, 0.25f, "....7.......7..2")
        .Drum("tap", 3, 24, 0.84f, 0.25f, "....7.......7..2")
        .Drum("file", 5, 44, 0.39f, 0.45f, "..4...5...4...6.")
        .Drum("ratchet", 9, 24, 0.65f, -0.5f, "4.2.5.2.4.2.5.23")
        .Drum("case", 9, 44, 0.65f, 0.55f, "..........................5.....");
}
