using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>Read-only cloud functions, and account deletion.</summary>
internal static class AccountFunctions
{
    private const int MaxTables = 10;

    public static void AddTo(Title title)
    {
        title.Functions[FunctionNames.ReadPlayerInventory] = c => JsonSerializer.SerializeToNode(c.Player.Items.All(), WireJson.Default.ListItemInstance);
        title.Functions[FunctionNames.ReadDropTables] = ReadDropTables;
        title.Functions[FunctionNames.DeleteMasterPlayer] = c =>
        {
            c.Player.Delete();
            return null;
        };
        // This build is in no store, so there is no link.
        title.Functions[FunctionNames.GetGooglePlayStoreLink] = title.Functions[FunctionNames.GetAppleStoreLink] = _ => null;
    }

    /// <summary>Maps each table id to its entries and weights. Unknown ids are omitted.</summary>
    private static JsonNode? ReadDropTables(FunctionContext c)
    {
        var result = new JsonObject();
        foreach (string id in c.Arguments.Texts("tableIds", MaxTables))
            if (c.Title.DropTables.TryGetValue(id, out var table))
                result[id] = new JsonObject
                {
                    ["TableId"] = id,
                    ["Nodes"] = new JsonArray([.. table.Select(drop => new JsonObject
                    {
                        ["ResultItemType"] = "ItemId", ["ResultItem"] = drop.Key, ["Weight"] = drop.Value,
                    })]),
                };
        return result;
    }
}
