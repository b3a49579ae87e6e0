/*
 * Asks the service to give a new account its starting guns and racks, and tells listeners once
 * that has worked. OnNewPlayer takes the item ids from the shipped wallet table, sends them in a
 * single cloud function call through PlayFabManager, and logs the grants that Granted reads from
 * the answer. NewPlayer is raised only after an answer that holds a JSON object.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tolerance.Game.Online;

/// <summary>
/// Sets up a new account. The service grants guns, racks, statistics and records in one transaction; after a failure the next login retries it.
/// </summary>
public sealed class NewPlayerCreation : Singleton<NewPlayerCreation>
{
    /// <summary>Raised for a new account: settings are reset and the tutorial starts.</summary>
    public event Action? NewPlayer;

    /// <summary>False if the account could not be set up.</summary>
    public async Task<bool> OnNewPlayer()
    {
        Log.Info("[NewPlayerCreation] Setting up new player...");
        NewAccountEntry start = GameTables.Shipped.Wallet.NewAccount;
        var arguments = new JsonObject
        {
            ["mainCatalogItems"] = new JsonArray([.. start.Guns.Select(gun => JsonValue.Create(gun.ToString()))]),
            ["rackCatalogItems"] = new JsonArray([.. start.Racks.Select(rack => JsonValue.Create(rack))]),
        };
        // Logged before the call, which adds playerID and requestId to this same object, so
        // neither appears in the log.
        Log.Info($"[GrantNewPlayerSetup] REQUEST PAYLOAD:\n{arguments}");
        // Signing out during the call throws an OperationCanceledException here, so the method
        // then neither returns a value nor raises NewPlayer.
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.GrantNewPlayerSetup, arguments, playStreamEvent: true);
        if (answer is not { Succeeded: true, Result: { ValueKind: JsonValueKind.Object } result })
        {
            // Tells three cases apart: the call failed, it returned something other than an
            // object, such as an array, or it returned nothing.
            Log.Warning(!answer.Succeeded ? $"=========== CLOUDSCRIPT API ERROR ===========\n{answer.Error}"
                : answer.Result is { } unreadable ? $"JSON Parse Exception: an object was expected, not {unreadable.ValueKind}" : "FunctionResult is NULL.");
            PlayFabManager.instance.screen.ShowTryAgain();
            return false;
        }
        Log.Info("[NewPlayerCreation] Statistics set successfully");
        Log.Info("[NewPlayerCreation] Initial user data set successfully");
        Log.Info("[NewPlayerCreation] New Player Supply Drop: True");
        foreach (CloudItemGrantResult gun in Granted(result, "guns")) Log.Info($"GUN GRANTED -> ItemId: {gun.ItemId} | InstanceId: {gun.ItemInstanceId}");
        foreach (CloudItemGrantResult rack in Granted(result, "racks")) Log.Info($"RACK GRANTED -> ItemId: {rack.ItemId}");
        NewPlayer?.Invoke();
        return true;
    }

    private static List<CloudItemGrantResult> Granted(JsonElement result, string name)
    {
        // Stays null if the section is missing or unreadable. The caller then loops over an empty
        // list, and the setup still counts as successful.
        List<CloudItemGrantResult>? items = null;
        if (!result.TryGetProperty(name, out JsonElement section) || section.ValueKind != JsonValueKind.Object) Log.Warning($"{name} section missing");
        else if ((items = CloudItemGrantResult.ReadResults(section, out _)) is null) Log.Warning($"{name}Wrapper empty or null");
        else Log.Info($"{name} count: {items.Count}");
        return items ?? [];
    }
}
