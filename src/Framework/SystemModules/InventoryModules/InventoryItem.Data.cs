/*
 * Stores typed values for an item under string keys. Make converts a value to its kind and puts it
 * in one field of a CustomValue: numbers and booleans share a float, vectors and quaternions share
 * four axes. TryGetCustomData reads the same field back, so the two switches must agree on each
 * kind.
 */
using System.Globalization;
using VantorFPSRuntime.CoreModules.ValueTypes;
using Kind = VantorFPSRuntime.CoreModules.ValueTypes.CustomValue.ValueType;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

// Custom data attached to an item. Each entry keeps the type it was added with; a value of another kind is the caller's error.
public partial class InventoryItem
{
    public bool ContainsCustomData(string key) => customDatas.ContainsKey(key);
    public bool RemoveCustomData(string key) => customDatas.Remove(key);

    public bool AddCustomData(string key, Kind type, object? value)
    {
        if (customDatas.ContainsKey(key)) return false;
        customDatas.Add(key, Make(type, value));
        return true;
    }
    public bool TrySetCustomData(string key, object? value)
    {
        if (!customDatas.TryGetValue(key, out CustomValue? entry)) return false;
        // Make runs before the assignment, so a value that fails to convert throws and leaves the
        // old entry in place.
        customDatas[key] = Make(entry.valueType, value);
        return true;
    }

    public bool TryGetCustomData(string key, Kind type, out object? value)
    {
        value = null;
        // The kind must match exactly: asking for Float on an Integer entry gives false, not a
        // conversion.
        if (!customDatas.TryGetValue(key, out CustomValue? entry) || entry.valueType != type) return false;
        Quaternion axes = entry.axesValue;
        value = type switch
        {
            Kind.Integer => (int)MathF.Round(entry.numberValue),
            Kind.Float => entry.numberValue,
            Kind.String => entry.stringValue,
            Kind.Bool => entry.numberValue != 0,
            Kind.Vector2 => new Vector2(axes.X, axes.Y),
            Kind.Vector3 => new Vector3(axes.X, axes.Y, axes.Z),
            Kind.Quaternion => axes,
            _ => entry.objectValue,
        };
        return true;
    }

    private static CustomValue Make(Kind type, object? value)
    {
        var made = new CustomValue { valueType = type };
        switch (type)
        {
            case Kind.Integer: made.numberValue = Convert.ToInt32(value, CultureInfo.InvariantCulture); break;
            // True is stored as 1 and read back as nonzero.
            case Kind.Float or Kind.Bool: made.numberValue = Convert.ToSingle(value, CultureInfo.InvariantCulture); break;
            case Kind.String: made.stringValue = Convert.ToString(value, CultureInfo.InvariantCulture) ?? ""; break;
            // Padded with zeros: (3, 4) is held as (3, 4, 0, 0). The cast needs an actual Vector2,
            // so null or another type throws.
            case Kind.Vector2: made.axesValue = new(new Vector3((Vector2)value!, 0), 0); break;
            case Kind.Vector3: made.axesValue = new((Vector3)value!, 0); break;
            case Kind.Quaternion: made.axesValue = (Quaternion)value!; break;
            case Kind.Object: made.objectValue = value; break;
        }
        return made;
    }
}
