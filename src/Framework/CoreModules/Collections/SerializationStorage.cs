namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

public interface ISerializationStorage<out T> { T? GetStorageData(); }

public abstract class SerializationStorageBase;

/// <summary>A stored box around one value, for places where an array can't stand in an array.</summary>
public class SerializationStorage<T> : SerializationStorageBase, ISerializationStorage<T>
{
    protected T? storageData;
    public virtual T? GetStorageData() => storageData;
    public void SetStorageData(T? value) => storageData = value;
}
