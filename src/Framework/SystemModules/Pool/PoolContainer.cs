/*
 * Keeps idle instances of one template on a stack and hands them out again, copying the template
 * when the stack is empty unless the allocator is Fixed. Push deactivates an instance and marks it
 * Stored, and Pop reverses both, so the mark keeps an instance from being stacked twice. Instances
 * in use are not tracked, so the capacity limits only the idle ones.
 */
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules;

public interface IPoolContainer { int GetLength(); }

public abstract class PoolContainerBase : IPoolContainer
{
    public enum Allocator
    {
        /// <summary>Grows without limit.</summary>
        Free,
        /// <summary>Keeps up to its capacity; returns null when empty.</summary>
        Fixed,
        /// <summary>Keeps up to its capacity; instantiates when empty.</summary>
        Dynamic,
    }
    public abstract int GetLength();
}

/// <summary>The pooled instances of one template, last in, first out.</summary>
public class PoolContainer(PoolObject original, PoolContainerBase.Allocator allocator, int capacity) : PoolContainerBase, IEnumerable<PoolObject>
{
    public sealed class PoolStack : SerializableStack<PoolObject>
    {
        public PoolStack() { }
        public PoolStack(IEnumerable<PoolObject> collection) : base(collection) { }
        public PoolStack(int capacity) : base(capacity) { }
    }

    private readonly PoolStack objectsStack = new();
    private PoolObject original = original;
    private Allocator allocator = allocator;
    private int capacity = capacity;

    public PoolContainer(PoolObject original) : this(original, Allocator.Dynamic, 1) { }

    public PoolStack GetObjectsStack() => objectsStack;
    public PoolObject GetOriginal() => original;
    public Allocator GetAllocator() => allocator;
    public int GetSize() => capacity;
    public override int GetLength() => objectsStack.Count;

    /// <summary>A template can be destroyed with its gun or scene; any other with the same id replaces it.</summary>
    internal void ReplaceLost(PoolObject template) { if (!original.IsAlive()) original = template; }

    public virtual void Push(PoolObject? value)
    {
        if (!value.IsAlive() || value.Stored) return;
        // Surplus is destroyed, not refused: with capacity 1 and one instance stored, a second
        // push destroys its scene object.
        if (allocator != Allocator.Free && objectsStack.Count >= capacity)
        {
            SceneObject.Destroy(value.sceneObject);
            return;
        }
        value.sceneObject.SetActive(false);
        objectsStack.Push(value);
        value.Stored = true;
        // For Free the capacity just runs ahead of the count: from 1, the first push raises it to
        // 2 and the second to 3.
        if (allocator == Allocator.Free && objectsStack.Count == capacity) capacity++;
    }

    public virtual PoolObject? Pop()
    {
        // TryPeek has dropped dead entries from the top, so the Pop below removes exactly the
        // instance found here.
        if (!TryPeek(out PoolObject? stored)) return allocator == Allocator.Fixed ? null : Copy();
        objectsStack.Pop();
        stored.Stored = false;
        stored.sceneObject.SetActive(true);
        return stored;
    }

    public virtual bool TryPeek([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out PoolObject? value)
    {
        while (objectsStack.Count > 0 && !objectsStack.Peek().IsAlive()) objectsStack.Pop(); // destroyed while pooled
        value = objectsStack.Count > 0 ? objectsStack.Peek() : null;
        return value is not null;
    }

    public virtual void Reallocate(Allocator allocator, int size)
    {
        (this.allocator, capacity) = (allocator, size);
        // Size 0 empties the stack, which PoolManager.RemoveContainer relies on.
        while (objectsStack.Count > size)
        {
            PoolObject surplus = objectsStack.Pop();
            if (surplus.IsAlive()) SceneObject.Destroy(surplus.sceneObject);
        }
        // Counts attempts and not the stack, so the loop ends even if the template is dead: Copy
        // then returns null, which Push ignores.
        for (int missing = size - objectsStack.Count; missing > 0; missing--) Push(Copy());
    }

    private PoolObject? Copy() => original.IsAlive() ? SceneObject.Instantiate(original) : null;

    public virtual IEnumerator<PoolObject> GetEnumerator() => ((IEnumerable<PoolObject>)objectsStack).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
