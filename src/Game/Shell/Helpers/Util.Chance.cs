using System.Globalization;
using System.Text.RegularExpressions;
using Tolerance.Engine;

namespace Tolerance.Game;

public static partial class Util
{
    /// <summary>The one source of chance here, so that tests can fix it.</summary>
    public static Random Dice { get; set; } = new();

    /// <summary>Draws an index by weight; −1 if nothing can be drawn. An endless weight always wins.</summary>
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
        float drawn = Dice.NextSingle(), total = 0;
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
        float rest = probs.Sum() * Dice.NextSingle();
        for (int i = 0; i < probs.Count; i++)
        {
            if (rest < probs[i]) return i;
            rest -= probs[i];
        }
        return probs.Count - 1;
    }

    /// <summary>Draws an index, but never the last one.</summary>
    public static int RandomIndex<T>(T[] array) => array.Length < 2 ? 0 : Dice.Next(array.Length - 1);

    /// <summary>Moves all elements into a new list in random order.</summary>
    public static List<T> ShuffleList<T>(List<T> list)
    {
        var shuffled = new List<T>(list.Count);
        while (list.Count > 0)
        {
            int index = Dice.Next(list.Count);
            shuffled.Add(list[index]);
            list.RemoveAt(index);
        }
        return shuffled;
    }

    public static string FirstCharToUpper(string input)
    {
        ArgumentNullException.ThrowIfNull(input);
        if (input.Length == 0) throw new ArgumentException("input cannot be empty", nameof(input));
        return char.ToUpperInvariant(input[0]) + input[1..];
    }

    /// <summary>"SOME_WORDS" as "Some Words".</summary>
    public static string ToPascalCase(string str) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(str.ToLowerInvariant().Replace('_', ' '));

    public static string ToCamelCase(string str)
    {
        string[] words = str.Split(['_', ' '], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0) return "";
        string first = FirstWord().Replace(words[0], m => m.Groups[1].Value.ToLowerInvariant() + m.Groups[2].Value.ToLowerInvariant() + m.Groups[3].Value);
        return first + string.Concat(words.Skip(1).Select(FirstCharToUpper));
    }
    [GeneratedRegex(@"([A-Z])([A-Z]+|[a-z0-9]+)($|[A-Z]\w*)")]
    private static partial Regex FirstWord();

    public static TimeSpan CalculateTimeDiff(DateTime now, DateTime pass) => now - pass;

    /// <summary>Keeps an angle read in 0 to 360 between a negative and a positive limit.</summary>
    public static float ClampAngle(float _angle, float _from, float _to)
    {
        if (_angle < 0) _angle += 360;
        return _angle > 180 ? MathF.Max(_angle, _from + 360) : MathF.Min(_angle, _to);
    }

    public static int SetBitmask(int bitmask, int bitVal, bool set) => set ? bitmask | bitVal : bitmask & ~bitVal;

    public static void SetLayerRecursively(SceneObject? target, int layer) => target?.SetLayerRecursively(layer);

    /// <summary>All below an object, each followed by its own.</summary>
    public static List<SceneObject> GetChildren(SceneObject? target)
    {
        var found = new List<SceneObject>();
        if (target is not null) Collect(target.transform);
        return found;
        void Collect(Transform node)
        {
            foreach (Transform child in node.Children) { found.Add(child.sceneObject); Collect(child); }
        }
    }

    /// <summary>Moves a parent by the mean place of some objects: away from it in x and y, onto it in z.</summary>
    public static void CenterToChildren(Transform parent, IReadOnlyCollection<Transform> children, bool _x, bool _y, bool _z)
    {
        if (children.Count == 0) return;
        System.Numerics.Vector3 mean = children.Aggregate(System.Numerics.Vector3.Zero, (sum, child) => sum + child.position) / children.Count, now = parent.position;
        parent.position = new(_x ? -mean.X : now.X, _y ? -mean.Y : now.Y, _z ? mean.Z : now.Z);
    }
}
