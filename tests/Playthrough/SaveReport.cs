/*
 * Opens the store of a save folder read-only and writes its players to the console, with wallet,
 * statistics, items and data records for those picked by id or name. Print selects the players
 * within one read transaction and calls Describe on the matches only if a player was asked for.
 * The lambda's result becomes the exit code.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;
using Tolerance.Engine;

namespace Tolerance.Playthrough;

/// <summary>Prints what the embedded service has stored in a save folder. Reads only, so the game may be running.</summary>
internal static class SaveReport
{
    /// <param name="who">A player's id or display name; null lists the players.</param>
    /// <returns>The exit code.</returns>
    public static int Print(string folder, string? who)
    {
        using Store store = Store.OpenReadOnly(folder, GameTitle.Create(GameTables.Shipped));
        return store.Read(Clock.UtcNow, transaction =>
        {
            // An id must match exactly but a display name in whatever case, so "anna" also finds
            // "Anna", and several players can match.
            Player[] players = [.. transaction.RealPlayers().Where(player => who is null || player.Id == who
                || string.Equals(player.DisplayName, who, StringComparison.OrdinalIgnoreCase))];
            foreach (Player player in players)
            {
                Console.WriteLine($"{player.Id}  {player.DisplayName ?? "(no name yet)"}  created {player.Created:u}  last login {player.LastLogin:u}");
                if (who is not null) Describe(player, transaction.Title);
            }
            // A store without players gives 1 as well, even when no name was asked for.
            return players.Length > 0 ? 0 : 1;
        });
    }

    private static void Describe(Player player, Title title)
    {
        Console.WriteLine("wallet: " + string.Join(", ", title.Currencies.Keys.Select(code => $"{code} {player.Wallet[code]}")));
        // Statistics for which the player has no value are left out.
        foreach (string name in title.Statistics.Keys)
            if (player.Statistics.Get(name) is { } value) Console.WriteLine($"statistic {name}: {value}");
        foreach (ItemInstance item in player.Items.All())
            Console.WriteLine($"item {item.CatalogVersion}/{item.ItemId} x{item.RemainingUses} {string.Join(", ", item.CustomData ?? [])}");
        foreach (StoredRecord record in player.Data.All()) Console.WriteLine($"data {record.Key}{(record.IsPublic ? " (public)" : "")}: {record.Value}");
        foreach (StoredRecord record in player.ServerData.All()) Console.WriteLine($"server data {record.Key}: {record.Value}");
    }
}
