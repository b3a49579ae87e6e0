/*
 * Removal blanks a slot and moves nothing, so a loop by index keeps its position, meets nulls on
 * the way, and sees Count shrink only once Tidy closes the gaps.
 */
namespace Tolerance.Engine;

/// <summary>Objects updated every frame, in the order in which they were added. Adding and removing is safe during iteration.</summary>
internal sealed class CallList<T> where T : class
{
    private T?[] items = new T?[64];
    private readonly Dictionary<T, int> places = new(ReferenceEqualityComparer.Instance);
    private bool holes;
    public int Count { get; private set; }
    public T? this[int index] => items[index];

    public void Add(T member)
    {
        if (Count == items.Length) Array.Resize(ref items, Count * 2);
        places[member] = Count;
        items[Count++] = member;
    }
    public void Remove(T member)
    {
        if (!places.Remove(member, out int place)) return;
        items[place] = null;
        holes = true;
    }
    public void Tidy()
    {
        if (!holes) return;
        int kept = 0;
        // With A, null, C in the slots, C moves to slot 1, its place is updated and Count becomes
        // 2. Since kept is never ahead of i, no unread slot is overwritten.
        for (int i = 0; i < Count; i++)
            if (items[i] is { } member) { places[member] = kept; items[kept++] = member; }
        Array.Clear(items, kept, Count - kept);
        Count = kept;
        holes = false;
    }
    public void Clear() { Array.Clear(items, 0, Count); places.Clear(); Count = 0; holes = false; }
}
