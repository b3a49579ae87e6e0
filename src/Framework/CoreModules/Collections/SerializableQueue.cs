/*
 * Wraps a Queue<T> so that it can be stored as a list. OnBeforeSerialize copies the items into
 * values, and OnAfterDeserialize makes a new queue from them and clears the list; the other
 * members forward to the live queue.
 */
namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

public abstract class SerializableQueueBase : IStorable
{
    protected SerializableQueueBase() { }
    public abstract void OnAfterDeserialize();
    public abstract void OnBeforeSerialize();
}

/// <summary>A queue serialised as a list, head first.</summary>
public class SerializableQueue<T> : SerializableQueueBase, IReadOnlyCollection<T>, ICollection
{
    [NotCloned] protected Queue<T> queue;
    private List<T>? values;

    public SerializableQueue() => queue = [];
    public SerializableQueue(IEnumerable<T> collection) => queue = new(collection);
    public SerializableQueue(int capacity) => queue = new(capacity);

    public override void OnBeforeSerialize() => values = [.. queue];
    public override void OnAfterDeserialize()
    {
        // No stored list, so the current queue is kept.
        if (values is null) return;
        // The constructor enqueues in list order, which keeps the order: items 1, 2, 3 are stored
        // as 1, 2, 3 and 1 is still dequeued first.
        queue = new(values);
        values = null;
    }

    public int Count => queue.Count;
    public bool IsSynchronized => false;
    public object SyncRoot => ((ICollection)queue).SyncRoot;
    public void Enqueue(T item) => queue.Enqueue(item);
    /// <summary>
    /// Throws InvalidOperationException when empty, as Peek does, so check Count first.
    /// </summary>
    public T Dequeue() => queue.Dequeue();
    public T Peek() => queue.Peek();
    public void Clear() => queue.Clear();
    public bool Contains(T item) => queue.Contains(item);
    public T[] ToArray() => queue.ToArray();
    public void CopyTo(T[] array, int arrayIndex) => queue.CopyTo(array, arrayIndex);
    void ICollection.CopyTo(Array array, int index) => ((ICollection)queue).CopyTo(array, index);
    public void TrimExcess() => queue.TrimExcess();
    public Queue<T>.Enumerator GetEnumerator() => queue.GetEnumerator();
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => queue.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => queue.GetEnumerator();
}
