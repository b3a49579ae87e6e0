namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

public interface ISerializationStorage<out T> { T? GetStorageData(); }

public abstract class SerializationStorageBase;

/// <summary>A serialisable wrapper around one value, for where arrays can't be nested.</summary>
public class SerializationStorage<T> : SerializationStorageBase, ISerializationStorage<T>
{
    protected T? storageData;
    public virtual T? GetStorageData() => storageData;
    public void SetStorageData(T? value) => storageData = value;
}
