namespace Tolerance.Game;

/// <summary>Picks random pairs of entries, skipping those seen recently.</summary>
public sealed class VotePairs
{
    private const int HistoryLength = 11;
    private readonly List<string> recentEntries = [];

    /// <summary>Null if fewer than two unseen entries remain.</summary>
    public (PlayerEntry Left, PlayerEntry Right)? Draw(IReadOnlyList<PlayerEntry> pool)
    {
        List<PlayerEntry> fresh = [.. pool.Where(entry => !recentEntries.Contains(entry.PlayFabId))];
        if (fresh.Count < 2) return null;
        return (Take(), Take());

        PlayerEntry Take()
        {
            PlayerEntry entry = fresh[Rng.Range(0, fresh.Count)];
            fresh.Remove(entry);
            if (recentEntries.Count == HistoryLength) recentEntries.RemoveAt(0);
            recentEntries.Add(entry.PlayFabId);
            return entry;
        }
    }
}
