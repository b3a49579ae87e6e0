using System.Text;

namespace Tolerance.Backend;

/// <summary>
/// Finds banned words in public names. Handles case, accents, leetspeak, and repeated or spaced-out letters. Most entries match whole words only, to avoid
/// false positives.
/// </summary>
public static class ProfanityFilter
{
    private const string Substitutions = "0o1i3e4a5s7t@a$s!iáaàaâaäaãaåaçcéeèeêeëeíiìiîiïiñnóoòoôoöoõoúuùuûuüußs";
    private static readonly Lazy<List<(string Word, bool Anywhere)>> banned = new(ReadList);

    /// <summary>Preloads the word list.</summary>
    public static void Load() => _ = banned.Value;

    public static bool Contains(string text)
    {
        List<string> words = Words(text);
        string whole = string.Concat(words);
        foreach ((string word, bool anywhere) in banned.Value)
        {
            if (words.Exists(candidate => EndOfMatch(candidate, 0, word) == candidate.Length)) return true;
            if (!anywhere) continue;
            for (int start = 0; start < whole.Length; start++)
                if (EndOfMatch(whole, start, word) >= 0) return true;
        }
        return false;
    }

    /// <summary>The end index of the word's match at <paramref name="start"/>, or -1. Letters may be repeated ("fuuun").</summary>
    private static int EndOfMatch(string text, int start, string word)
    {
        int at = start;
        for (int i = 0; i < word.Length; i++)
        {
            if (at >= text.Length || text[at] != word[i]) return -1;
            at++;
            bool lastOfRun = i + 1 == word.Length || word[i + 1] != word[i];
            while (lastOfRun && at < text.Length && text[at] == word[i]) at++;
        }
        return at;
    }

    /// <summary>Splits text into normalized lower-case words. "BigGun" is two words, "b i g" is one.</summary>
    private static List<string> Words(string text)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        bool spelledOut = false, written = false; // digits alone are a number, not a word
        for (int i = 0; i <= text.Length; i++)
        {
            char letter = i < text.Length ? Normalize(text[i]) : ' ';
            bool camelBoundary = i > 0 && i < text.Length && char.IsUpper(text[i]) && char.IsLower(text[i - 1]);
            if (word.Length > 0 && (camelBoundary || !char.IsLetter(letter)))
            {
                bool single = word.Length == 1;
                if (single && spelledOut) words[^1] += word;
                else if (written) words.Add(word.ToString());
                spelledOut = single && written;
                written = false;
                word.Clear();
            }
            if (!char.IsLetter(letter)) continue;
            word.Append(letter);
            written |= char.IsLetter(text[i]);
        }
        return words;
    }

    private static char Normalize(char letter)
    {
        letter = char.ToLowerInvariant(letter);
        for (int i = 0; i < Substitutions.Length; i += 2)
            if (Substitutions[i] == letter) return Substitutions[i + 1];
        return letter;
    }

    private static List<(string, bool)> ReadList()
    {
        using var reader = new StreamReader(typeof(ProfanityFilter).Assembly.GetManifestResourceStream("banned-words.txt")!);
        var words = new List<(string, bool)>();
        while (reader.ReadLine() is { } line)
            if (line.Length > 0 && line[0] != '#')
                words.Add((string.Concat(line.TrimStart('*').Select(Normalize)), line[0] == '*'));
        return words;
    }
}
