using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.CoreModules.ValueTypes;

/// <summary>A variant value for custom item data.</summary>
public class CustomValue
{
    public enum ValueType { Integer, Float, String, Bool, Vector2, Vector3, Quaternion, Object }

    public static readonly float DefalutNumber = 0;
    public static readonly string DefalutString = "";
    public static readonly Quaternion DefalutAxes = Quaternion.Identity;
    public static readonly object? DefalutObject = null;

    public ValueType valueType;
    /// <summary>Integers, floats and booleans.</summary>
    public float numberValue = DefalutNumber;
    public string stringValue = DefalutString;
    /// <summary>Vectors and rotations; unused components are zero.</summary>
    public Quaternion axesValue = DefalutAxes;
    /// <summary>A scene object, a component or an asset.</summary>
    public object? objectValue = DefalutObject;
}

public class CustomDatas : SerializableDictionary<string, CustomValue>
{
    private string[]? keys;
    private CustomValue[]? values;

    protected override string[]? GetKeys() => keys;
    protected override CustomValue[]? GetValues() => values;
    protected override void SetKeys(string[]? keys) => this.keys = keys;
    protected override void SetValues(CustomValue[]? values) => this.values = values;
}
