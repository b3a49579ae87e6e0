/*
 * Merges newly granted finishes and reticles into the cached lists, so they count without another
 * inventory read, and reports how many distinct ones the player owns. Both grant callbacks go
 * through Add, which appends, recounts and then raises InventoryChanged. A full read replaces the
 * lists and calls CountCollections itself.
 */
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>How many different finishes and reticles the player has, for the achievements.</summary>
public sealed partial class PlayerDataManager
{
    /// <summary>Passes the achievement type and the number of distinct items owned.</summary>
    public event Action<AchievementEventType, int>? CollectionCounted;

    internal void SuccessAddGunDefaultCamoCallBack(List<CloudItemGrantResult> grantedItems) => Add(camoOwnedList, grantedItems);

    internal void SuccessAddReticleListCallBack(List<CloudItemGrantResult> grantedItems) => Add(reticleOwnedList, grantedItems);

    private void Add(List<ItemInstance> owned, List<CloudItemGrantResult> granted)
    {
        // The filter runs while AddRange appends, so an id that occurs twice in one grant is added
        // only once.
        owned.AddRange(PlayFabManager.ConvertGrantedItems(granted).Where(item => !owned.Exists(known => known.ItemId == item.ItemId)));
        CountCollections();
        InventoryChanged?.Invoke();
    }

    internal void CountCollections()
    {
        CheckCamoAchievementProgress();
        CheckReticleAchievementProgress();
    }

    /// <summary>
    /// Compares ids exactly, so case matters here, unlike for reticles.
    /// </summary>
    private void CheckCamoAchievementProgress() => CollectionCounted?.Invoke(AchievementEventType.Camo, camoOwnedList.DistinctBy(camo => camo.ItemId).Count());

    private void CheckReticleAchievementProgress()
    {
        List<string> ids = reticleOwnedList.ConvertAll(reticle => reticle.ItemId);
        // For example, "Blank_A", "blank_b", "Dot" and " dot " count as 2: one blank and one dot.
        int count = CountReticles(ids);
        Log.Info($"[reticle achievement] Owned: {ids.Count} ({string.Join(", ", ids)}), counted: {count}");
        if (ids.Exists(string.IsNullOrWhiteSpace)) Log.Warning("[reticle achievement] Found reticle with EMPTY ItemId.");
        CollectionCounted?.Invoke(AchievementEventType.Reticle, count);
    }

    /// <summary>Counts distinct ids, ignoring case and surrounding whitespace. All blank reticles count as one.</summary>
    internal static int CountReticles(IEnumerable<string> ids) =>
        ids.Select(id => id.Trim().ToLowerInvariant()).Where(id => id.Length > 0).Select(id => id.Contains("blank") ? "blank" : id).Distinct().Count();
}
