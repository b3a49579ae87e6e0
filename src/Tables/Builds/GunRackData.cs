namespace Tolerance;

/// <summary>A rack as it is saved. The members' names and order are the stored format, misspellings included.</summary>
public sealed class GunRackData
{
    public bool unlocked;
    public int activeStyleIndex;
    /// <summary>One entry per slot; a free slot is null or has no gun.</summary>
    public List<GunSlotData?> gunSlotDatas = [];

    public GunRackData() { }
    /// <summary>A locked rack with this many empty slots.</summary>
    public GunRackData(int slots) => gunSlotDatas.AddRange(Enumerable.Range(0, slots).Select(_ => new GunSlotData()));

    public string ToJson() => JsonSerializer.Serialize(this, SavedBuildFormat.Default.GunRackData);

    /// <summary>
    /// Parses a saved rack. An unreadable slot is preserved and written back unchanged. Returns null, with the reason, if the text is not a rack; the caller
    /// must then not overwrite it.
    /// </summary>
    public static GunRackData? FromJson(string json, out string problem)
    {
        GunRackData? rack = SavedBuildFormat.Read(json, SavedBuildFormat.Default.GunRackData, out problem);
        rack?.gunSlotDatas ??= [];
        return rack;
    }
}
