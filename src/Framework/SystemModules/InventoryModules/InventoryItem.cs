using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

/// <summary>An item that can be carried, used and dropped.</summary>
public partial class InventoryItem : BaseItem
{
    /// <summary>Selects the item's inventory group.</summary>
    public string itemType = "";
    /// <summary>Spawned when the item is dropped; without one it just disappears.</summary>
    public PoolObject? dropObject;
    /// <summary>Degrees.</summary>
    public Vector3 dropRotation;
    /// <summary>Spawn distance in front of the owner.</summary>
    public float dropForwardMultiplier;
    public float dropForce;
    public float dropTorque;
    /// <summary>Otherwise it is consumed on use.</summary>
    public bool reusable;
    public Sprite? itemImage;
    public CustomDatas customDatas = new();
    /// <summary>Invoked on use.</summary>
    public List<CustomEvent> functions = [];

    /// <summary>Override to pass state, such as an ammo count, to the dropped object.</summary>
    protected internal virtual void OnDropped(InventorySystem owner, PoolObject dropped) { }

    public bool CompareType(InventoryItem other) => itemType == other.itemType;
    public void InitializeEventFunctions(Component owner) { foreach (CustomEvent function in functions) function.Initialize(owner); }
    public void InvokeEventFunctions() { foreach (CustomEvent function in functions) function.Invoke(); }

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
}
