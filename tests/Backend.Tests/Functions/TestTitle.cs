using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>The game's server rules on a fresh store, without a client. Simulated players exist only if a test runs the catch-up.</summary>
public sealed class TestTitle : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tolerance-").FullName;
    private readonly Random random = new(1);

    public TestTitle()
    {
        Store = Store.Open(folder, GameTitle.Create(Tables), UtcNow);
        Player = Change(t => t.AddPlayer("Tester").Id);
        Rival = Change(t => t.AddPlayer("Rival").Id);
    }

    public static GameTables Tables => GameTables.Shipped;
    public DateTime UtcNow { get; set; } = new(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc); // a Wednesday: the contest's first day
    public Store Store { get; }
    public string Player { get; }
    public string Rival { get; }

    public T Change<T>(Func<Transaction, T> work) => Store.Write(UtcNow, work);

    public T Read<T>(Func<Player, T> read) => Store.Read(UtcNow, t => read(t.FindPlayer(Player)!));
    /// <summary>One of this week's events.</summary>
    public int WeeklyEvent
    {
        get
        {
            var schedule = new Schedule(Tables);
            return schedule.WeeklyEvents(schedule.Weekly.VersionAt(UtcNow))[0];
        }
    }

    /// <summary>Instance id of the player's M4.</summary>
    public string M4 => Read(p => p.Items.Find(CatalogNames.Guns, "M4")!.ItemInstanceId);


    /// <summary>Edits the player directly in the store.</summary>
    public void Prepare(Action<Player> work) => Change(t => { work(t.FindPlayer(Player)!); return 0; });

    /// <summary>Gives the player a gun and hangs it in a slot of the first rack.</summary>
    public void PutOnRack(GunID gun, int slot) => Prepare(p =>
    {
        p.Items.Grant(Store.Title.FindItem(CatalogNames.Guns, gun.ToString())!);
        p.Data.Write("Rack_0", new GunRackData { gunSlotDatas = [null, GunBuild.Default(gun).Save(slot)] }.ToJson());
    });

    public int Balance(string currency) => Read(p => p.Wallet[currency]);

    public ExecuteCloudScriptResult Run(string function, string arguments = "{}")
    {
        JsonElement parsed = JsonDocument.Parse(arguments.Replace("RIVAL", Rival).Replace("SELF", Player)).RootElement;
        return FunctionRunner.Run(Store, UtcNow, random, Player, function, parsed);
    }

    /// <summary>Runs a function that must succeed and returns its result.</summary>
    public JsonNode? Call(string function, string arguments = "{}")
    {
        ExecuteCloudScriptResult answer = Run(function, arguments);
        Assert.Null(answer.Error);
        Assert.DoesNotContain(answer.Logs!, line => line.Level == "Error");
        return answer.FunctionResult is { } result ? JsonNode.Parse(result.GetRawText()) : null;
    }

    public string Refusal(string function, string arguments = "{}")
    {
        ExecuteCloudScriptResult answer = Run(function, arguments);
        Assert.Null(answer.Error);
        return Assert.Single(answer.Logs!, line => line.Level == "Error").Message;
    }

    /// <summary>A text dump of the store, for before/after comparisons.</summary>
    public string Dump()
    {
        using var connection = new SqliteConnection($"Data Source={Store.FilePath};Pooling=False");
        connection.Open();
        var rows = new List<string>();
        foreach (string table in new[] { "accounts", "records", "wallet", "items", "statistics", "world" })
        {
            using SqliteCommand command = connection.CreateCommand();
            command.CommandText = $"SELECT * FROM {table}";
            using SqliteDataReader reader = command.ExecuteReader();
            while (reader.Read()) rows.Add(table + ": " + string.Join(" | ", Enumerable.Range(0, reader.FieldCount).Select(reader.GetValue)));
        }
        return string.Join('\n', rows);
    }

    public void Dispose()
    {
        Store.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
