namespace VantorFPSRuntime.SystemModules.InventoryModules;

/// <summary>An item that is held in the hands.</summary>
public class EquippableItem : InventoryItem
{
    /// <summary>The view model's template.</summary>
    public SceneObject? firstPersonObject;
    public Vector3 firstPersonPosition;
    /// <summary>Degrees.</summary>
    public Vector3 firstPersonRotation;
    /// <summary>Seconds to equip and to holster it.</summary>
    public float selectTime;
    public float hideTime;

    public SceneObject? GetFirstPersonObject() => firstPersonObject;
    public void SetFirstPersonObject(SceneObject? value) => firstPersonObject = value;
    public Vector3 GetFirstPersonPosition() => firstPersonPosition;
    public void SetFirstPersonPosition(Vector3 value) => firstPersonPosition = value;
    public Vector3 GetFirstPersonRotation() => firstPersonRotation;
    public void SetFirstPersonRotation(Vector3 value) => firstPersonRotation = value;
    public float GetSelectTime() => selectTime;
    public void SetSelectTime(float value) => selectTime = value;
    public float GetHideTime() => hideTime;
    public void SetHideTime(float value) => hideTime = value;
}

/// <summary>Links a view model to its item.</summary>
public class EquippableObjectIdentifier : Component
{
    public EquippableItem item = null!;
    public EquippableItem GetItem() => item;
    public void SetItem(EquippableItem value) => item = value;
}
