using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Unpacks bundles on grant and rolls weighted drop tables.</summary>
public static class Bundles
{
    /// <summary>
    /// Grants a bundle's contents. The bundle itself comes first in the result but is not added to the inventory; duplicates are merged into one entry with a
    /// count.
    /// </summary>
    public static List<ItemInstance> Open(Player player, CatalogItem bundle, Random random)
    {
        Title title = player.Transaction.Title;
        string catalog = bundle.CatalogVersion!;
        List<string> contents = [.. bundle.Bundle!.BundledItems ?? []];
        foreach (string table in bundle.Bundle.BundledResultTables ?? []) contents.Add(Draw(title.DropTables[table], random));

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
        title.BundleOpened?.Invoke(player, bundle, items.Skip(1));
        return items;
    }

    public static string Draw(IReadOnlyDictionary<string, int> table, Random random)
    {
        int point = random.Next(table.Values.Sum());
        foreach ((string item, int weight) in table)
            if ((point -= weight) < 0) return item;
        throw new InvalidOperationException("A drop table has no weight");
    }
}
