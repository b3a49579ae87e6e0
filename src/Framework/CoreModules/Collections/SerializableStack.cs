/*
 * Wraps a Stack<T> so that it can be stored as a list. OnBeforeSerialize copies the items into
 * values, and OnAfterDeserialize pushes them onto a new stack and clears the list; the other
 * members forward to the live stack.
 */
namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

public abstract class SerializableStackBase : IStorable
{
    protected SerializableStackBase() { }
    public abstract void OnAfterDeserialize();
    public abstract void OnBeforeSerialize();
}

/// <summary>A stack serialised as a list, top first. Deserialising reverses it, and callers rely on that.</summary>
public class SerializableStack<T> : SerializableStackBase, IReadOnlyCollection<T>, ICollection
{
    [NotCloned] protected Stack<T> stack;
    private List<T>? values;

    public SerializableStack() => stack = [];
    /// <summary>
    /// Pushes in sequence order, so the last element of the collection ends on top.
    /// </summary>
    public SerializableStack(IEnumerable<T> collection) => stack = new(collection);
    public SerializableStack(int capacity) => stack = new(capacity);

    public override void OnBeforeSerialize() => values = [.. stack];
    public override void OnAfterDeserialize()
    {
        if (values is null) return;
        // Pushing 1, 2, 3 stores 3, 2, 1; the constructor pushes in that order, so 1 is now on
        // top. A second round trip restores the first order.
        stack = new(values);
        values = null;
    }

    public int Count => stack.Count;
    public bool IsSynchronized => false;
    public object SyncRoot => ((ICollection)stack).SyncRoot;
    public void Push(T item) => stack.Push(item);
    /// <summary>
    /// Throws InvalidOperationException when empty, as Peek does.
    /// </summary>
    public T Pop() => stack.Pop();
    public T Peek() => stack.Peek();
    public void Clear() => stack.Clear();
    public bool Contains(T item) => stack.Contains(item);
    public T[] ToArray() => stack.ToArray();
    public void CopyTo(T[] array, int arrayIndex) => stack.CopyTo(array, arrayIndex);
    void ICollection.CopyTo(Array array, int index) => ((ICollection)stack).CopyTo(array, index);
    public void TrimExcess() => stack.TrimExcess();
    public Stack<T>.Enumerator GetEnumerator() => stack.GetEnumerator();
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => stack.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => stack.GetEnumerator();
}
