/*
 * Hands out and takes back pooled instances, finding the container by the id that a template
 * shares with its instances. CreateOrPop makes a missing container and gets an instance from it;
 * Push returns one and parents it to the manager. Pop, TryPeek and ReallocateContainer only use
 * containers that exist. Before a scene unloads, active instances below the manager are recalled
 * and containers whose template is gone are removed.
 */
using System.Diagnostics.CodeAnalysis;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Object pool for bullets, casings, decals and the like: one container per template, created on first use.</summary>
public class PoolManager : Singleton<PoolManager>
{
    public sealed class ContainerDictionary : SerializableDictionary<string, PoolContainer>
    {
        private string[]? keys;
        private PoolContainer[]? values;
        protected override string[]? GetKeys() => keys;
        protected override PoolContainer[]? GetValues() => values;
        protected override void SetKeys(string[]? keys) => this.keys = keys;
        protected override void SetValues(PoolContainer[]? values) => this.values = values;
    }

    private readonly ContainerDictionary pool = new();

    protected override void Awake()
    {
        base.Awake();
        Scenes.Unloading += RecallAll;
    }
    protected override void OnDestroy()
    {
        Scenes.Unloading -= RecallAll;
        base.OnDestroy();
    }

    /// <summary>Recalls active instances before a scene change: they are parented to the manager and would outlive their scene.</summary>
    private void RecallAll()
    {
        // Counts down so that a child leaving the list does not shift those still to be visited.
        // Container holders are children too, but have no PoolObject and are skipped.
        for (int i = transform.childCount - 1; i >= 0; i--) transform.GetChild(i).GetComponent<PoolObject>()?.Push();
        // Otherwise instances of destroyed templates would pile up with every scene change.
        foreach (string id in pool.Keys.Where(id => !pool[id].GetOriginal().IsAlive()).ToList()) RemoveContainer(id);
    }

    /// <summary>Prewarms a container.</summary>
    public void InstantiateContainer(PoolObject? original, PoolContainerBase.Allocator allocator, int capacity)
    {
        if (!original.IsAlive()) return;
        string id = original.GetPoolObjectID();
        var container = new PoolContainer(original, allocator, capacity);
        // Adds without looking for an existing container, so the id must not have one yet;
        // ContainsContainer tells.
        pool.Add(id, container);
        var holder = new SceneObject($"{id} [Container]", transform);
        for (int i = 0; i < capacity; i++)
        {
            PoolObject copy = SceneObject.Instantiate(original);
            copy.transform.SetParent(holder.transform);
            copy.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            // Goes straight to the container, because the manager's Push would move the copy out
            // of its holder. Once popped and pushed back, it does end up directly under the
            // manager.
            container.Push(copy);
        }
    }

    /// <summary>A pooled instance of the template, or a new one.</summary>
    public PoolObject? CreateOrPop(PoolObject? original)
    {
        if (!original.IsAlive()) return null;
        PoolContainer container = ContainerOf(original);
        // Must precede Pop, which may have to copy the template: the stored one can be dead, while
        // this one has just been checked.
        container.ReplaceLost(original);
        return container.Pop();
    }
    public PoolObject? CreateOrPop(PoolObject? original, Vector3 position, Quaternion rotation)
    {
        PoolObject? instance = CreateOrPop(original);
        // A reused instance is already active here, as PoolContainer.Pop activates it, so code
        // that runs on activation still sees the old pose.
        instance?.transform.SetPositionAndRotation(position, rotation);
        return instance;
    }
    public PoolObject? CreateOrPop(PoolObject? original, Vector3 position, Quaternion rotation, Transform? parent)
    {
        PoolObject? instance = CreateOrPop(original, position, rotation);
        instance?.transform.SetParent(parent);
        return instance;
    }
    /// <summary>
    /// T must fit the template: for another type the result is null, although an instance has left
    /// the pool.
    /// </summary>
    public T? CreateOrPop<T>(PoolObject? original) where T : PoolObject => CreateOrPop(original) as T;
    public T? CreateOrPop<T>(PoolObject? original, Vector3 position, Quaternion rotation) where T : PoolObject =>
        CreateOrPop(original, position, rotation) as T;
    public T? CreateOrPop<T>(PoolObject? original, Vector3 position, Quaternion rotation, Transform? parent) where T : PoolObject =>
        CreateOrPop(original, position, rotation, parent) as T;

    private PoolContainer ContainerOf(PoolObject template)
    {
        string id = template.GetPoolObjectID();
        // Free never turns a pushed instance away, and creates a copy whenever the stack is empty.
        if (!pool.TryGetValue(id, out PoolContainer? container)) pool.Add(id, container = new(template, PoolContainerBase.Allocator.Free, 1));
        return container;
    }

    /// <summary>
    /// Unlike CreateOrPop, gives null when the id has no container.
    /// </summary>
    public PoolObject? Pop(string id) => GetPoolContainer(id)?.Pop();
    public PoolObject? Pop(PoolObject? original) => GetPoolContainer(original)?.Pop();

    public void Push(PoolObject? value)
    {
        if (!value.IsAlive() || value.Stored) return;
        // The instance serves as the template here: without a container for its id, it becomes the
        // original of a new one.
        ContainerOf(value).Push(value);
        value.transform.SetParent(transform);
    }

    public bool TryPeek(string id, [NotNullWhen(true)] out PoolObject? value)
    {
        // Without a container the conditional call is skipped and would leave the out value
        // unassigned.
        value = null;
        return GetPoolContainer(id)?.TryPeek(out value) ?? false;
    }
    public bool TryPeek(PoolObject? original, [NotNullWhen(true)] out PoolObject? value)
    {
        value = null;
        return GetPoolContainer(original)?.TryPeek(out value) ?? false;
    }

    public void ReallocateContainer(string id, PoolContainerBase.Allocator allocator, int capacity) => GetPoolContainer(id)?.Reallocate(allocator, capacity);
    public void ReallocateContainer(PoolObject? original, PoolContainerBase.Allocator allocator, int capacity) =>
        GetPoolContainer(original)?.Reallocate(allocator, capacity);

    /// <summary>Destroys a template's container and its pooled instances.</summary>
    public bool RemoveContainer(string id)
    {
        if (!pool.TryGetValue(id, out PoolContainer? container)) return false;
        // Destroys idle instances only. One still in use lives on, and its next Push starts a new
        // container; RecallAll therefore pushes before it removes.
        container.Reallocate(container.GetAllocator(), 0);
        return pool.Remove(id);
    }
    public bool RemoveContainer(PoolObject? original) => original is not null && RemoveContainer(original.GetPoolObjectID());

    public bool ContainsContainer(string id) => pool.ContainsKey(id);
    public bool ContainsContainer(PoolObject? original) => original is not null && ContainsContainer(original.GetPoolObjectID());
    public PoolContainer? GetPoolContainer(string id) => pool.TryGetValue(id, out PoolContainer? container) ? container : null;
    public PoolContainer? GetPoolContainer(PoolObject? original) => original is null ? null : GetPoolContainer(original.GetPoolObjectID());
    public int ContainerCount() => pool.Count;
}
