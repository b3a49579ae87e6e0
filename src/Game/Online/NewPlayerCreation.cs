using System.Text.Json.Nodes;

namespace Tolerance.Game.Online;

/// <summary>
/// Sets a new account up. Guns, racks, statistics and records come from the service in one step that is done once in an account's
/// life: what fails leaves nothing, and the next login does it again.
/// </summary>
public sealed class NewPlayerCreation : Singleton<NewPlayerCreation>
{
    /// <summary>A new player has come: settings go to their defaults and the first-time guide begins.</summary>
    public event Action? NewPlayer;

    /// <summary>False if the account could not be set up.</summary>
    public async Task<bool> OnNewPlayer()
    {
        Log.Info("[NewPlayerCreation] Setting up new player...");
        NewAccountEntry start = GameTables.Shipped.Wallet.NewAccount;
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.GrantNewPlayerSetup, new()
        {
            ["mainCatalogItems"] = new JsonArray([.. start.Guns.Select(gun => JsonValue.Create(gun.ToString()))]),
            ["rackCatalogItems"] = new JsonArray([.. start.Racks.Select(rack => JsonValue.Create(rack))]),
        }, playStreamEvent: true);
        if (!answer.Succeeded)
        {
            PlayFabManager.instance.screen.ShowTryAgain();
            return false;
        }
        NewPlayer?.Invoke();
        return true;
    }
}
