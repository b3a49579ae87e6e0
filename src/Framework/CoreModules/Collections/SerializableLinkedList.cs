/*
 * Wraps a LinkedList<T> so that it can be stored as a plain list of values in the same order.
 * OnBeforeSerialize fills values, and OnAfterDeserialize builds a new linked list from it and
 * clears it. The rest forwards to the live list, including the methods that hand out or take
 * nodes.
 */
namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

public abstract class SerializableLinkedListBase : IStorable
{
    protected SerializableLinkedListBase() { }
    public abstract void OnAfterDeserialize();
    public abstract void OnBeforeSerialize();
}

/// <summary>A linked list serialised as a plain list. Deserialising builds a new list, so older nodes don't belong to it.</summary>
public class SerializableLinkedList<T> : SerializableLinkedListBase, IReadOnlyCollection<T>, ICollection
{
    [NotCloned] protected LinkedList<T> linkedList;
    /// <summary>
    /// Set by OnBeforeSerialize and emptied by OnAfterDeserialize; null means that nothing is
    /// waiting to be restored.
    /// </summary>
    private List<T>? values;

    public SerializableLinkedList() => linkedList = [];
    public SerializableLinkedList(IEnumerable<T> collection) => linkedList = new(collection);

    public override void OnBeforeSerialize() => values = [.. linkedList];
    public override void OnAfterDeserialize()
    {
        if (values is null) return;
        // Nodes kept from before this step make AddBefore, AddAfter and Remove(node) throw
        // InvalidOperationException, so callers must find their nodes again.
        linkedList = new(values);
        values = null;
    }

    public int Count => linkedList.Count;
    public bool IsSynchronized => false;
    /// <summary>
    /// Belongs to the wrapped list, so deserialising also changes the object to lock on.
    /// </summary>
    public object SyncRoot => ((ICollection)linkedList).SyncRoot;
    public LinkedListNode<T> AddFirst(T value) => linkedList.AddFirst(value);
    public LinkedListNode<T> AddLast(T value) => linkedList.AddLast(value);
    public LinkedListNode<T> AddBefore(LinkedListNode<T> node, T value) => linkedList.AddBefore(node, value);
    public LinkedListNode<T> AddAfter(LinkedListNode<T> node, T value) => linkedList.AddAfter(node, value);
    /// <summary>
    /// The node must be detached: one that is already in a list throws InvalidOperationException.
    /// </summary>
    public void AddFirst(LinkedListNode<T> node) => linkedList.AddFirst(node);
    public void AddLast(LinkedListNode<T> node) => linkedList.AddLast(node);
    public void AddBefore(LinkedListNode<T> node, LinkedListNode<T> newNode) => linkedList.AddBefore(node, newNode);
    public void AddAfter(LinkedListNode<T> node, LinkedListNode<T> newNode) => linkedList.AddAfter(node, newNode);
    public void Clear() => linkedList.Clear();
    public bool Contains(T value) => linkedList.Contains(value);
    public void CopyTo(T[] array, int index) => linkedList.CopyTo(array, index);
    void ICollection.CopyTo(Array array, int index) => ((ICollection)linkedList).CopyTo(array, index);
    public LinkedListNode<T>? Find(T value) => linkedList.Find(value);
    public LinkedListNode<T>? FindLast(T value) => linkedList.FindLast(value);
    public void Remove(LinkedListNode<T> node) => linkedList.Remove(node);
    /// <summary>
    /// Searches from the front and removes the first match, so later duplicates stay. Returns false
    /// if there is none.
    /// </summary>
    public bool Remove(T value) => linkedList.Remove(value);
    /// <summary>
    /// Throws InvalidOperationException on an empty list, as RemoveLast does.
    /// </summary>
    public void RemoveFirst() => linkedList.RemoveFirst();
    public void RemoveLast() => linkedList.RemoveLast();
    public LinkedList<T>.Enumerator GetEnumerator() => linkedList.GetEnumerator();
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => linkedList.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => linkedList.GetEnumerator();
}
