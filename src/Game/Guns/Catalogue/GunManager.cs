using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game.Guns;

/// <summary>The catalogue of guns, finishes and reticles, and the player's progress with each gun.</summary>
public sealed partial class GunManager : Singleton<GunManager>
{
    /// <summary>Content address of the manager with its catalogues.</summary>
    public const string Address = "GunManager";

    public GunDataAsset gunAssets = new();
    public CamoDataAsset camoAssets = new();
    public ReticleDataAsset reticleAssets = new();
    public List<ItemInstance> currentGunData = [];
    public readonly List<GunReferenceData> allGunsData = [];

    /// <summary>Whether the workshop's list has an owned gun that hasn't been viewed; null until the list is populated.</summary>
    public Func<bool?>? unseenGunInSelection;

    /// <summary>An entry has been read from the player's inventory.</summary>
    public event Action<GunReferenceData>? GunLoaded;
    /// <summary>Reports an owned gun's level and its key, for collection achievements.</summary>
    public event Action<int, string>? GunCollection;
    /// <summary>Reports whether there is a new gun that hasn't been viewed.</summary>
    public event Action<bool>? NewGunAlert;

    protected override void Ended() => PlayerDataManager.current?.InventoryChanged -= ReadInventory;

    /// <summary>Fills the catalogue and subscribes to inventory changes.</summary>
    public Task Initialize()
    {
        foreach ((GunID id, GunObject template) in gunAssets.gunData) allGunsData.Add(new() { gunID = id, gunRef = template });
        PlayerDataManager.current?.InventoryChanged -= ReadInventory;
        PlayerDataManager.current?.InventoryChanged += ReadInventory;
        return Task.CompletedTask;
    }

    /// <summary>Resets every gun to unowned.</summary>
    public Task ForgetPlayer()
    {
        allGunsData.Clear();
        (currentGunData, chosenBuild) = ([], null);
        CheckForNewGunUnlocked();
        return Initialize();
    }

    private void ReadInventory()
    {
        ShowGuns(PlayerDataManager.instance.gunOwnedList);
        CheckForNewGunUnlocked();
    }

    public GunObject? GetGunData(GunID id) => gunAssets.gunData.GetValueOrDefault(id);
    public GunReferenceData? GetGunReferenceData(GunID id) => allGunsData.Find(entry => entry.gunID == id);

    /// <summary>A fresh gun in its default build.</summary>
    public GunObject? SpawnNewGun(GunID id)
    {
        if (GetGunReferenceData(id) is not { } entry) return null;
        GunObject gun = SceneObject.Instantiate(entry.gunRef);
        gun.itemID = id;
        return gun;
    }

    /// <summary>A finish as it looks on a gun: from the gun's own list, then from the shared one.</summary>
    public CamoData? GetCamo(CamoID camoID, GunID gunID) =>
        camoAssets.camoData.GetValueOrDefault(gunID)?.Find(camo => camo.camoID == camoID)
            ?? camoAssets.camoData.GetValueOrDefault(GunID.UNASSIGNED)?.Find(camo => camo.camoID == camoID);

    public ReticleData? GetReticle(ReticleID reticleID) => reticleAssets.reticleData.Find(reticle => reticle.reticleID == reticleID);

    /// <summary>Updates levels and card counts from inventory items. Guns missing from the list are left unchanged.</summary>
    public void ShowGuns(List<ItemInstance> gunList)
    {
        if (gunList.Count == 0) return;
        currentGunData = [.. gunList];
        foreach (ItemInstance item in gunList)
        {
            if (!Enum.TryParse(item.ItemId, out GunID id) || GetGunReferenceData(id) is not { } entry) continue;
            // One faulty gun must not keep the others from loading.
            try { Load(entry, item); }
            catch (Exception e) { Log.Error($"[GunLoad] ERROR processing gun {id} | {e}"); }
            GunLoaded?.Invoke(entry);
        }
    }

    private void Load(GunReferenceData entry, ItemInstance item)
    {
        Log.Info($"[GunLoad] RAW ITEM > id={item.ItemId} instance={item.ItemInstanceId}");
        Log.Info($"[GunLoad] RAW CUSTOM DATA > level={Raw("level")} itemCount={Raw("itemCount")}");
        entry.LoadData(item.ItemInstanceId, PlayerDataManager.LevelOf(item), PlayerDataManager.CardsOf(item), true);
        Log.Info($"[GunLoad] PARSED VALUES > level={entry.gunLevel} itemCount={entry.itemCount}");
        // A level 1 gun without cards doesn't count as collected yet.
        int counted = entry is { gunLevel: 1, itemCount: <= 0 } ? 0 : entry.gunLevel;
        if (counted != entry.gunLevel) Log.Info("[GunLoad] LEVEL ADJUSTMENT TRIGGERED > level=1 but itemCount<=0 => forcing level 0");
        Log.Info($"[GunLoad] FINAL VALUES USED > gunID={entry.gunID} level={counted} itemCount={entry.itemCount}");
        GunCollection?.Invoke(counted, entry.gunID.ToString().ToLowerInvariant() + "_operator");

        string Raw(string key) => item.CustomData?.GetValueOrDefault(key) ?? "NULL";
    }

    /// <summary>Preference key suffix: the player has viewed this gun in the workshop.</summary>
    public const string SeenKey = "Seen";
    /// <summary>Starter guns are never marked as new.</summary>
    public static bool IsFirstGun(GunID gun) => gun is GunID.M1911 or GunID.APC;

    /// <summary>Raises <see cref="NewGunAlert"/> with the current state.</summary>
    public void CheckForNewGunUnlocked()
    {
        bool found = allGunsData.Exists(entry => entry is { unlocked: true, gunLevel: 1 } && !IsFirstGun(entry.gunID)
            && Preferences.GetInt(entry.gunID + SeenKey) == 0);
        Log.Info($"New Gun Alert: {found}");
        NewGunAlert?.Invoke(found && (unseenGunInSelection?.Invoke() ?? true));
    }
}
