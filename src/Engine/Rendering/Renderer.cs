namespace Tolerance.Engine;

/// <summary>Base of all visible components: bounds and materials.</summary>
public abstract class Renderer : Component
{
    [NotCloned] internal readonly int Id = RenderScene.NextId();
    private Material[] slots = [];
    private bool ownsMaterials;
    [NotCloned] private bool checkedOwnership;

    /// <summary>The layers that lights affect by default. The highest is reserved for objects with their own lighting rig.</summary>
    internal const uint DefaultLightLayers = uint.MaxValue >> 1;

    /// <summary>Only lights that share a bit with this mask affect it.</summary>
    public uint lightLayers = 1;
    public bool castShadows = true;

    /// <summary>The shared materials: a change affects every renderer that uses them.</summary>
    public Material[] sharedMaterials
    {
        get => slots;
        set => (slots, ownsMaterials) = (value, false);
    }

    /// <summary>This renderer's own instances, copied on first access.</summary>
    public Material[] materials
    {
        get
        {
            UnshareMaterials();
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

    /// <summary>World-space bounds.</summary>
    public abstract Bounds bounds { get; }

    /// <summary>Changes whenever its appearance does.</summary>
    internal virtual int Version => 0;

    protected override void Awake() => UnshareMaterials();
    protected override void OnEnable() => RenderScene.Renderers.Add(this);
    protected override void OnDisable() => RenderScene.Renderers.Remove(this);

    /// <summary>A clone starts with its original's materials, so it must copy those that were the original's own instances.</summary>
    private void UnshareMaterials()
    {
        if (checkedOwnership) return;
        checkedOwnership = true;
        if (ownsMaterials) slots = Array.ConvertAll(slots, m => new Material(m));
    }
}
