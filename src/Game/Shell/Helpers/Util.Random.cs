namespace Tolerance.Game;

public static partial class Util
{
    /// <summary>Moves all elements into a new list in random order.</summary>
    public static List<T> ShuffleList<T>(List<T> list)
    {
        var shuffled = new List<T>(list.Count);
        while (list.Count > 0)
        {
            int index = Rng.Range(0, list.Count);
            shuffled.Add(list[index]);
            list.RemoveAt(index);
        }
        return shuffled;
    }

    // The game doesn't call these: the backend draws the weighted prizes.
    /// <summary>Picks a weighted random index; −1 if no weight is positive. An infinite weight always wins.</summary>
    public static int GetRandomWeightedIndex(IReadOnlyList<float>? weights)
    {
        if (weights is null) return -1;
        float sum = 0;
        int last = -1;
        for (int i = 0; i < weights.Count; i++)
        {
            if (float.IsPositiveInfinity(weights[i])) return i;
            if (!(weights[i] > 0)) continue;
            sum += weights[i];
            last = i;
        }
        float drawn = Rng.Value, total = 0;
        for (int i = 0; i < weights.Count; i++)
        {
            if (!(weights[i] > 0)) continue;
            total += weights[i] / sum;
            if (drawn <= total) return i;
        }
        return last; // rounding may leave the total a little below 1
    }

    public static int Random(IReadOnlyList<float> probs)
    {
        float rest = probs.Sum() * Rng.Value;
        for (int i = 0; i < probs.Count; i++)
        {
            if (rest < probs[i]) return i;
            rest -= probs[i];
        }
        return probs.Count - 1;
    }

    /// <summary>Picks a random index, but never the last one.</summary>
    public static int RandomIndex<T>(T[] array) => array.Length < 2 ? 0 : Rng.Range(0, array.Length - 1);
}
