namespace Tolerance;

/// <summary>A rack as it is saved. The members' names and order are the stored format, misspellings included.</summary>
public sealed class GunRackData
{
    public bool unlocked;
    public int activeStyleIndex;
    /// <summary>One entry for each slot; null or one without a gun where the slot is free.</summary>
    public List<GunSlotData?> gunSlotDatas = [];

    public GunRackData() { }
    /// <summary>A rack still to be bought, with so many free slots.</summary>
    public GunRackData(int slots) => gunSlotDatas.AddRange(Enumerable.Range(0, slots).Select(_ => new GunSlotData()));

    public string ToJson() => JsonSerializer.Serialize(this, SavedBuildFormat.Default.GunRackData);

    /// <summary>
    /// Reads a saved rack. A slot that can't be understood is kept as it is and written back unchanged. Null, with the reason, where the
    /// text is no rack at all: whoever reads it must then leave the stored text alone.
    /// </summary>
    public static GunRackData? FromJson(string json, out string problem)
    {
        GunRackData? rack = SavedBuildFormat.Read(json, SavedBuildFormat.Default.GunRackData, out problem);
        rack?.gunSlotDatas ??= [];
        return rack;
    }
}
