using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Bundles unpack the moment they are granted; drop tables decide by weight.</summary>
public static class Bundles
{
    /// <summary>
    /// Grants what a bundle holds. The bundle's own entry stands first in the answer and does not stay in the inventory;
    /// several of one item come as one entry with their number.
    /// </summary>
    public static List<ItemInstance> Open(Player player, CatalogItem bundle, Random chance)
    {
        Title title = player.Transaction.Title;
        string catalog = bundle.CatalogVersion!;
        List<string> contents = [.. bundle.Bundle!.BundledItems ?? []];
        foreach (string table in bundle.Bundle.BundledResultTables ?? []) contents.Add(Draw(title.DropTables[table], chance));

        var own = new ItemInstance
        {
            ItemId = bundle.ItemId, ItemInstanceId = Items.NewInstanceId(), ItemClass = bundle.ItemClass, DisplayName = bundle.DisplayName,
            CatalogVersion = catalog, PurchaseDate = player.Transaction.UtcNow, BundleContents = contents,
        };
        List<ItemInstance> items = [own];
        foreach (IGrouping<string, string> same in contents.GroupBy(id => id))
        {
            ItemInstance granted = player.Items.Grant(title.FindItem(catalog, same.Key)!, same.Count());
            granted.BundleParent = own.ItemInstanceId;
            items.Add(granted);
        }
        return items;
    }

    public static string Draw(IReadOnlyDictionary<string, int> table, Random chance)
    {
        int point = chance.Next(table.Values.Sum());
        foreach ((string item, int weight) in table)
            if ((point -= weight) < 0) return item;
        throw new InvalidOperationException("A drop table has no weight");
    }
}
