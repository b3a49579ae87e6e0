using Microsoft.Data.Sqlite;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend;

/// <summary>The executable's "--backend" command: inspects or resets the embedded service's database.</summary>
public static class BackendCommand
{
    private const string Usage = """
        --backend inspect            shows table sizes and players
        --backend inspect PLAYER     shows one player, by id or display name
        --backend reset              deletes all accounts and service data
        --data FOLDER                uses this folder instead of the default
        """;

    /// <summary>Runs the command and returns its exit code; null if the command line has no "--backend".</summary>
    public static int? Run(string[] commandLine, string folder, DateTime utcNow, TextWriter output)
    {
        if (!commandLine.Contains("--backend")) return null;
        List<string> rest = [.. commandLine.Where(word => word != "--backend")];
        if (rest.IndexOf("--data") is >= 0 and var data && data + 1 < rest.Count)
        {
            folder = rest[data + 1];
            rest.RemoveRange(data, 2);
        }
        string[] words = [.. rest];
        if (words is not (["inspect"] or ["inspect", _] or ["reset"]))
        {
            output.WriteLine(Usage);
            return 2;
        }
        if (!File.Exists(Path.Combine(folder, Store.FileName)))
        {
            output.WriteLine($"There is no saved data in {folder}");
            return words is ["reset"] ? 0 : 1;
        }
        Title title = GameTitle.Create(GameTables.Shipped);
        if (words is ["reset"])
        {
            using SaveFolderLock? unused = SaveFolderLock.TryTake(folder);
            if (unused is null)
            {
                output.WriteLine("Tolerance is running: quit the game first");
                return 1;
            }
            using Store full = Store.Open(folder, title, utcNow);
            full.Clear(utcNow);
            output.WriteLine($"{full.FilePath} is empty now");
            return 0;
        }
        try { return Inspect(title, words, folder, utcNow, output); }
        catch (SqliteException exception)
        {
            output.WriteLine($"The saved data in {folder} cannot be read: {exception.Message}");
            return 1;
        }
    }

    private static int Inspect(Title title, string[] words, string folder, DateTime utcNow, TextWriter output)
    {
        using Store store = Store.OpenReadOnly(folder, title);
        string? who = words.Length > 1 ? words[1] : null;
        return store.Read(utcNow, transaction => who is null ? Overview(transaction, store, output) : Describe(transaction, who, output));
    }

    private static int Overview(Transaction transaction, Store store, TextWriter output)
    {
        output.WriteLine($"{store.FilePath}, {new FileInfo(store.FilePath).Length / 1024} KB");
        foreach (string table in new[] { "accounts", "records", "items", "statistics" })
            output.WriteLine($"{table}: {transaction.Database.Number("SELECT COUNT(*) FROM " + table)}");
        output.WriteLine("players (not simulated), last seen first:");
        foreach (string id in transaction.Database.Rows(
            "SELECT player FROM accounts WHERE simulated = 0 AND deleted = 0 ORDER BY last_login DESC LIMIT 50", row => row.GetString(0)))
        {
            Player player = transaction.FindPlayer(id)!;
            output.WriteLine($"  {id}  {player.DisplayName ?? "(no name yet)"}  last login {player.LastLogin:u}");
        }
        return 0;
    }

    private static int Describe(Transaction transaction, string who, TextWriter output)
    {
        string? id = transaction.Database.Row("SELECT player FROM accounts WHERE player = ?1 OR name_key = ?2",
            row => row.GetString(0), who, DisplayNames.Key(who));
        if (id is null || transaction.FindPlayer(id) is not { } player)
        {
            output.WriteLine($"There is no player {who}");
            return 1;
        }
        output.WriteLine($"{player.Id}  {player.DisplayName}  created {player.Created:u}  last login {player.LastLogin:u}");
        output.WriteLine("wallet: " + string.Join(", ", transaction.Title.Currencies.Keys.Select(code => $"{code} {player.Wallet[code]}")));
        foreach (string name in transaction.Title.Statistics.Keys)
            if (player.Statistics.Get(name) is { } value) output.WriteLine($"statistic {name}: {value}");
        foreach (Wire.ItemInstance item in player.Items.All())
            output.WriteLine($"item {item.CatalogVersion}/{item.ItemId} x{item.RemainingUses} {string.Join(", ", item.CustomData ?? [])}");
        foreach (StoredRecord record in player.Data.All()) output.WriteLine($"data {record.Key}{(record.IsPublic ? " (public)" : "")}: {record.Value}");
        foreach (StoredRecord record in player.ServerData.All()) output.WriteLine($"server data {record.Key}: {record.Value}");
        return 0;
    }
}
