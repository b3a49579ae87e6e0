/*
 * Keeps members in an array that World walks by index: Remove leaves a null hole instead of
 * shifting the rest, so walkers must skip nulls until Compact closes the holes at the end of the
 * frame.
 */
namespace Tolerance.Engine;

/// <summary>Objects updated every frame, in the order in which they were added. Adding and removing is safe during iteration.</summary>
internal sealed class UpdateList<T> where T : class
{
    private T?[] items = new T?[64];
    private readonly Dictionary<T, int> indices = new(ReferenceEqualityComparer.Instance);
    private bool hasHoles;
    public int Count { get; private set; }
    public T? this[int index] => items[index];

    public void Add(T member)
    {
        if (Count == items.Length) Array.Resize(ref items, Count * 2);
        indices[member] = Count;
        items[Count++] = member;
    }
    public void Remove(T member)
    {
        if (!indices.Remove(member, out int index)) return;
        items[index] = null;
        hasHoles = true;
    }
    /// <summary>
    /// Changes indices, so it must not run during a walk. The order of members is kept.
    /// </summary>
    public void Compact()
    {
        if (!hasHoles) return;
        int kept = 0;
        for (int i = 0; i < Count; i++)
            if (items[i] is { } member) { indices[member] = kept; items[kept++] = member; }
        // Drops the leftover references behind the moved members.
        Array.Clear(items, kept, Count - kept);
        Count = kept;
        hasHoles = false;
    }
    public void Clear() { Array.Clear(items, 0, Count); indices.Clear(); Count = 0; hasHoles = false; }
}
