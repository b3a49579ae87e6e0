namespace Tolerance.Game.Online;

/// <summary>Grants of guns, finishes and reticles. Each returns whether the player now owns the item.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>The starter items.</summary>
    private static NewAccountEntry StarterItems => GameTables.Shipped.Wallet.NewAccount;

    public async Task<bool> GrantStartingGun()
    {
        if (await GrantItemsViaCloud(CatalogNames.Guns, Names(StarterItems.Guns)) is not { } granted) return OnFailedFunction();
        Log.Info("Grant starting gun");
        foreach (CloudItemGrantResult gun in granted)
            if (gun.CustomData is null) await ReportCards(gun, 1);
        return await PlayerDataManager.instance.UpdatePlayerInventory();
    }

    /// <summary>Requests any default finishes that the player is missing.</summary>
    public async Task GrantDefaultCamos()
    {
        foreach (string camo in Names(StarterItems.Camos))
            if (!PlayerDataManager.instance.camoOwnedList.Exists(owned => owned.ItemId == camo)
                && await GrantItemsViaCloud(CatalogNames.Camos, camo) is { } granted)
                PlayerDataManager.instance.SuccessAddGunDefaultCamoCallBack(granted);
    }

    public async Task GrantDefaultReticle()
    {
        if (await GrantItemsViaCloud(CatalogNames.Reticles, Names(StarterItems.Reticles)) is { } granted)
            PlayerDataManager.instance.SuccessAddReticleListCallBack(granted);
    }

    /// <summary>Requests a finish that the player has earned.</summary>
    public async Task<bool> GrantCamo(CamoID camo) => AddOwned(AddCamos, await GrantItemsViaCloud(CatalogNames.Camos, camo.ToString()));

    /// <summary>Buys a finish for cash ("CS") or gold ("GD").</summary>
    public async Task<bool> GrantCamo(CamoID camo, int price, string currency)
    {
        List<CloudItemGrantResult>? granted = await GrantItemsViaCloud(CatalogNames.Camos, camo.ToString(), price, currency);
        if (granted is null) Log.Warning($"[GrantCamo] Error: {camo} was not bought");
        return await RefreshIfBought(AddOwned(AddCamos, granted));
    }

    /// <summary>Requests a reticle that the player has earned.</summary>
    public async Task<bool> GrantReticle(ReticleID reticle) => AddOwned(AddReticles, await GrantItemsViaCloud(CatalogNames.Reticles, reticle.ToString()));

    /// <summary>Buys a reticle for cash ("CS") or gold ("GD").</summary>
    public async Task<bool> GrantReticle(ReticleID reticle, int price, string currency) =>
        await RefreshIfBought(AddOwned(AddReticles, await GrantItemsViaCloud(CatalogNames.Reticles, reticle.ToString(), price, currency)));

    /// <summary>Requests a gun that the player has earned, with its cards.</summary>
    public async Task<bool> GrantGun(GunID gun, int itemCount)
    {
        if (await GrantItemsViaCloud(CatalogNames.Guns, gun.ToString()) is not { } granted) return OnFailedFunction();
        Log.Info($"Granted {itemCount}x {gun}");
        foreach (CloudItemGrantResult item in granted) await ReportCards(item, itemCount);
        return await PlayerDataManager.instance.UpdatePlayerInventory();
    }

    private static string[] Names<T>(IEnumerable<T> ids) where T : struct, Enum => [.. ids.Select(id => id.ToString())];

    /// <summary>Refreshes the balances after a successful purchase.</summary>
    private static async Task<bool> RefreshIfBought(bool bought)
    {
        if (bought) await PlayerDataManager.instance.RefreshBalances();
        return bought;
    }

    private static void AddCamos(List<CloudItemGrantResult> granted) => PlayerDataManager.instance.SuccessAddGunDefaultCamoCallBack(granted);
    private static void AddReticles(List<CloudItemGrantResult> granted) => PlayerDataManager.instance.SuccessAddReticleListCallBack(granted);

    private bool AddOwned(Action<List<CloudItemGrantResult>> add, List<CloudItemGrantResult>? granted)
    {
        if (granted is null) return OnFailedFunction();
        add(granted);
        return true;
    }

    /// <summary>Reports granted cards; new and already owned guns use different functions.</summary>
    private static Task<bool> ReportCards(CloudItemGrantResult gun, int count) => gun.CustomData is null
        ? PlayerDataManager.instance.AddCustomDataAfterRandomResult(gun.ItemInstanceId, count, updateInventory: false)
        : PlayerDataManager.instance.AddItemCount(gun.ItemId, count, updateInventory: false);

    /// <summary>Tells the player to try again.</summary>
    private bool OnFailedFunction()
    {
        screen.ShowTryAgain();
        return false;
    }
}
