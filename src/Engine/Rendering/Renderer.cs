using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Something visible: it has a place, a size and materials.</summary>
public abstract class Renderer : Component
{
    [NotCloned] internal readonly int Id = Stage.NextId();
    private Material[] slots = [];
    private bool ownsMaterials;
    [NotCloned] private bool checkedOwnership;

    /// <summary>What lights shine on unless they are told otherwise. The last layer is left for things that bring their own light along.</summary>
    internal const uint OrdinaryLight = uint.MaxValue >> 1;

    /// <summary>Only lights that share a bit with this mask shine on it.</summary>
    public uint lightLayers = 1;
    public bool castShadows = true;

    /// <summary>The materials themselves; a change shows on everything that uses them.</summary>
    public Material[] sharedMaterials
    {
        get => slots;
        set => (slots, ownsMaterials) = (value, false);
    }

    /// <summary>This renderer's own copies, made when first asked for.</summary>
    public Material[] materials
    {
        get
        {
            KeepOwn();
            if (!ownsMaterials) slots = Array.ConvertAll(slots, m => new Material(m));
            ownsMaterials = true;
            return slots;
        }
        set => (slots, ownsMaterials, checkedOwnership) = (value, true, true);
    }

    public Material? sharedMaterial
    {
        get => slots.Length > 0 ? slots[0] : null;
        set => sharedMaterials = value == null ? [] : slots.Length > 1 ? [value, .. slots[1..]] : [value];
    }

    public Material material
    {
        get => materials[0];
        set => materials = slots.Length > 1 ? [value, .. slots[1..]] : [value];
    }

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds bounds { get; }

    /// <summary>Changes when the picture of it would.</summary>
    internal virtual int Version => 0;

    protected override void Awake() => KeepOwn();
    protected override void OnEnable() => Stage.Renderers.Add(this);
    protected override void OnDisable() => Stage.Renderers.Remove(this);

    /// <summary>A clone brings its original's materials along; what was the original's own must not stay common to both.</summary>
    private void KeepOwn()
    {
        if (checkedOwnership) return;
        checkedOwnership = true;
        if (ownsMaterials) slots = Array.ConvertAll(slots, m => new Material(m));
    }
}
