using Tolerance.Engine;

namespace Tolerance.Game;

/// <summary>The tiles of one list. They are made from their template when first needed, used again for every other content, and never removed.</summary>
public sealed class TilePool<T>(string address, Transform parent) where T : Component
{
    private readonly List<T> made = [];

    /// <summary>The tiles that show something, in their order.</summary>
    public IEnumerable<T> Shown => made.Take(Count);
    public int Count { get; private set; }
    /// <summary>How many there are, shown or waiting.</summary>
    public int Made => made.Count;

    /// <summary>Shows one tile for each item.</summary>
    public void Fill<TItem>(IReadOnlyList<TItem> items, Action<T, TItem> fill)
    {
        while (made.Count < items.Count) made.Add(Assets.Instantiate(address, parent).GetComponent<T>()!);
        Count = items.Count;
        for (int i = 0; i < made.Count; i++)
        {
            made[i].SetActive(i < items.Count);
            if (i < items.Count) fill(made[i], items[i]);
        }
    }
}
