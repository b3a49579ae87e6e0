using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

/// <summary>Something that can be carried, used and thrown away.</summary>
public partial class InventoryItem : BaseItem
{
    /// <summary>The kind of item, which says where it is kept.</summary>
    public string itemType = "";
    /// <summary>What lies in the world when it is thrown away; without one it is gone.</summary>
    public PoolObject? dropObject;
    /// <summary>Degrees.</summary>
    public Vector3 dropRotation;
    /// <summary>How far before the bearer it falls.</summary>
    public float dropForwardMultiplier;
    public float dropForce;
    public float dropTorque;
    /// <summary>Otherwise it is gone after one use.</summary>
    public bool reusable;
    public Sprite? itemImage;
    public CustomDatas customDatas = new();
    /// <summary>What its use does.</summary>
    public List<CustomEvent> functions = [];

    public string GetItemType() => itemType;
    public void SetItemType(string value) => itemType = value;
    public PoolObject? GetDropObject() => dropObject;
    public void SetDropObject(PoolObject? value) => dropObject = value;
    public Vector3 GetDropRotation() => dropRotation;
    public void SetDropRotation(Vector3 value) => dropRotation = value;
    public float GetDropForwardMultiplier() => dropForwardMultiplier;
    public void SetDropForwardMultiplier(float value) => dropForwardMultiplier = value;
    public float GetDropForce() => dropForce;
    public void SetDropForce(float value) => dropForce = value;
    public float GetDropTorque() => dropTorque;
    public void SetDropTorque(float value) => dropTorque = value;
    public bool Reusable() => reusable;
    public void Reusable(bool value) => reusable = value;
    public Sprite? GetItemImage() => itemImage;
    public void SetItemImage(Sprite? value) => itemImage = value;
    public List<CustomEvent> GetEventFunction() => functions;
    public void SetEventFunction(List<CustomEvent> value) => functions = value;

    /// <summary>For an item whose dropped object takes something along, such as a count.</summary>
    protected internal virtual void OnDropped(InventorySystem owner, PoolObject dropped) { }

    public bool CompareType(InventoryItem other) => itemType == other.itemType;
    public void InitializeEventFunctions(Component owner) { foreach (CustomEvent function in functions) function.Initialize(owner); }
    public void InvokeEventFunctions() { foreach (CustomEvent function in functions) function.Invoke(); }
}
