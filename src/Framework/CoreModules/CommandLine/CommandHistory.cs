namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>The commands entered so far, browsed with the arrow keys.</summary>
public sealed class CommandHistory
{
    private readonly List<string> historyCache = [];
    private int position;

    public int Count => historyCache.Count;
    public IReadOnlyList<string> Commands => historyCache;

    public void Push(string line)
    {
        if (line.Length == 0) return;
        historyCache.Add(line);
        position = Count;
    }
    public string Previous() => Count == 0 ? "" : historyCache[position = Math.Max(position - 1, 0)];
    public string Next()
    {
        position = Math.Min(position + 1, Count);
        return position < Count ? historyCache[position] : "";
    }
    public void Clear()
    {
        historyCache.Clear();
        position = 0;
    }
}

/// <summary>Completes the last word of a line to the longest common prefix of its matches.</summary>
public sealed class CommandAutoComplete
{
    private readonly List<string> knownWords = [];

    public void Register(string word) => knownWords.Add(word.ToLowerInvariant());

    /// <param name="width">Raised to the length of the longest match.</param>
    public string[] Complete(ref string text, ref int width)
    {
        int start = text.LastIndexOf(' ') + 1;
        string prefix = text[start..].ToLowerInvariant();
        string[] matches = [.. knownWords.Where(word => word.StartsWith(prefix, StringComparison.Ordinal))];
        text = text[..start] + (matches.Length == 0 ? "" : matches.Aggregate(CommonPrefix));
        foreach (string match in matches) width = Math.Max(width, match.Length);
        return matches;
    }

    private static string CommonPrefix(string a, string b) => a[..a.AsSpan().CommonPrefixLength(b)];
}
