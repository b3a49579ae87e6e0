namespace Tolerance.Game.Guns;

/// <summary>A catalogue entry: a gun's template and the player's progress with it.</summary>
public sealed class GunReferenceData
{
    public GunID gunID;
    /// <summary>The template.</summary>
    public GunObject gunRef = null!;
    public string itemInstanceID = "";
    /// <summary>0 for guns the player has never owned.</summary>
    public int gunLevel;
    public int itemCount;
    public bool unlocked;
    public GunRefPartUnlocks gunRefPartUnlocks = new();

    public void LoadData(string itemInstanceID, int gunLevel, int itemCount, bool unlocked)
    {
        (this.itemInstanceID, this.gunLevel, this.itemCount, this.unlocked) = (itemInstanceID, gunLevel, itemCount, unlocked);
        gunRefPartUnlocks = gunRef.GetPartUnlocks();
    }

    /// <summary>The next parts to unlock. Adds whole levels until there are at least two parts.</summary>
    public List<GunPartData> GetNext3UnlockPartData()
    {
        var parts = new List<GunPartData>();
        foreach (GunObject.UnlockPartData level in gunRefPartUnlocks.partUnlockData)
        {
            if (level.level <= gunLevel) continue;
            parts.AddRange(level.partUnlockDatas.Select(unlock => unlock.part));
            if (parts.Count > 1) break;
        }
        return parts;
    }

    public int GetCurrentUnlockedPartAmt() =>
        gunRefPartUnlocks.partUnlockData.TakeWhile(level => level.level <= gunLevel).Sum(level => level.partUnlockDatas.Count);
}
