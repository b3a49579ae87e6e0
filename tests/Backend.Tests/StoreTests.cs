using System.Text;
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests;

public sealed class StoreTests : IDisposable
{
    private static readonly DateTime Start = new(2026, 3, 2, 12, 0, 0, DateTimeKind.Utc);
    private readonly string folder = Directory.CreateTempSubdirectory("tolerance-").FullName;
    private readonly Title title = new()
    {
        Currencies = { ["GD"] = new("GD", 200), ["VT"] = new("VT", 0, RechargeSeconds: 1800, RechargeMax: 5) },
        Statistics = { ["Weekly"] = new("Weekly", Rounds: new(Start.AddDays(-7), TimeSpan.FromDays(7))) },
    };

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_refused_or_broken_function_leaves_nothing_behind()
    {
        title.Functions["spend"] = c =>
        {
            c.Player.Wallet.TryTake("GD", 50);
            c.Player.Data.Write("Bought", "yes");
            return c.Arguments.Text("then") == "refuse" ? c.Refuse(RefusalCode.Unknown, "No such offer") : "done";
        };
        using Store store = Store.Open(folder, title, Start);
        string id = store.Write(Start, t => t.AddPlayer("Brass Kettle").Id);
        ExecuteCloudScriptResult Spend(JsonObject arguments) => FunctionRunner.Run(
            store, Start, new Random(1), id, "spend", System.Text.Json.JsonSerializer.SerializeToElement(arguments));

        LogStatement refusal = Spend(new() { ["then"] = "refuse" }).Logs!.Single(line => line.Level == "Error");
        Assert.Equal((RefusalCode.Unknown, "No such offer"), (refusal.RefusalCode(), refusal.Message));
        Assert.Contains(Spend([]).Logs!, line => line.Level == "Error");
        Assert.Equal((200, (string?)null), store.Read(Start, t => (t.FindPlayer(id)!.Wallet["GD"], t.FindPlayer(id)!.Data["Bought"])));

        Assert.Equal("done", Spend(new() { ["then"] = "pay" }).FunctionResult!.Value.GetString());
        Assert.Equal(150, store.Read(Start, t => t.FindPlayer(id)!.Wallet["GD"]));
    }

    [Fact]
    public void Recharge_follows_stored_times()
    {
        using Store store = Store.Open(folder, title, Start);
        string id = store.Write(Start, t => t.AddPlayer().Id);
        T At<T>(double minutes, Func<Wallet, T> work) => store.Write(Start.AddMinutes(minutes), t => work(t.FindPlayer(id)!.Wallet));

        Assert.Equal((1, 900), At(45, w => (w["VT"], w.SecondsToRecharge("VT"))));
        Assert.True(At(45, w => w.TryTake("VT", 1)));
        Assert.Equal(1, At(60, w => w["VT"])); // spending doesn't reset the running interval
        Assert.Equal(5, At(10000, w => w["VT"]));
        At(10000, w => w.Add("VT", 3));
        Assert.Equal(8, At(20000, w => w["VT"])); // above the maximum: neither clamped nor recharged
        Assert.True(At(20000, w => w.TryTake("VT", 4)));
        Assert.Equal(4, At(20029, w => w["VT"]));
        Assert.Equal(5, At(20030, w => w["VT"]));
        Assert.False(At(20030, w => w.TryTake("VT", 6)));
    }

    [Theory]
    [InlineData(0, false, false)] // first page unreadable, no backup
    [InlineData(0, true, true)]
    [InlineData(20, false, true)] // a corrupt page among the players' records
    [InlineData(20, true, true)]
    public void A_damaged_store_is_kept_and_its_readable_rows_are_recovered(int page, bool copied, bool saved)
    {
        const int Players = 60;
        string file = Path.Combine(folder, Store.FileName);
        using (Store store = Store.Open(folder, title, Start))
        {
            store.Write(Start, t =>
            {
                for (int i = 0; i < Players; i++) t.AddPlayer($"Friend {i}").Data.Write("Rack_0", new string('r', 3000));
                return true;
            });
            if (copied) store.BackUp();
        }
        using (FileStream stream = File.Open(file, FileMode.Open))
        {
            stream.Position = page * 4096;
            stream.Write(Enumerable.Repeat((byte)'?', 4096).ToArray());
        }
        using Store repaired = Store.Open(folder, title, Start);
        Assert.Contains(Directory.GetFiles(folder, "backend.damaged-*.db").Single(), repaired.Notice);
        Assert.Equal(!saved, repaired.Notice!.Contains("Starting a new game"));
        List<Player> players = repaired.Read(Start, t => t.RealPlayers().ToList());
        int racks = repaired.Read(Start, t => t.RealPlayers().Count(player => player.Data["Rack_0"]?.Length == 3000));
        Assert.Equal(saved ? Players : 0, players.Count);
        Assert.InRange(racks, saved ? copied ? Players : Players - 5 : 0, Players);
        Assert.NotNull(repaired.Write(Start, t => t.AddPlayer("New Friend")));
    }

    public enum Damage { Emptied, Deleted, Zeros, Noise }

    [Theory, InlineData(Damage.Emptied), InlineData(Damage.Deleted), InlineData(Damage.Zeros), InlineData(Damage.Noise)]
    public void Damage_that_sqlite_accepts_is_repaired_from_the_backup(Damage damage)
    {
        string file = Path.Combine(folder, Store.FileName), rack = new string('r', 20_000) + "THE END", id;
        using (Store store = Store.Open(folder, title, Start))
        {
            id = store.Write(Start, t => t.AddPlayer("Brass Kettle").Id);
            store.Write(Start, t => { t.FindPlayer(id)!.Data.Write("Rack_0", rack); return true; });
            store.BackUp();
            store.Write(Start, t => t.FindPlayer(id)!.Wallet.Add("GD", 50));
        }
        byte[] bytes = File.ReadAllBytes(file);
        Span<byte> text = bytes.AsSpan(bytes.AsSpan().IndexOf("THE END"u8) - 100, 50); // on the record's last overflow page
        if (damage == Damage.Noise) new Random(1).NextBytes(text); else text.Clear();
        if (damage == Damage.Deleted) File.Delete(file); else File.WriteAllBytes(file, damage == Damage.Emptied ? [] : bytes);

        using Store repaired = Store.Open(folder, title, Start);
        Assert.Contains("has been repaired", repaired.Notice);
        Assert.Equal((rack, damage is Damage.Zeros or Damage.Noise ? 250 : 200),
            repaired.Read(Start, t => (t.FindPlayer(id)!.Data["Rack_0"], t.FindPlayer(id)!.Wallet["GD"])));
    }

    [Fact]
    public void A_store_in_memory_starts_from_the_saved_data_and_leaves_it_alone()
    {
        string id;
        using (Store store = Store.Open(folder, title, Start)) id = store.Write(Start, t => t.AddPlayer("Brass Kettle").Id);
        using (Store memory = Store.OpenInMemory(folder, title, Start))
        {
            Assert.Equal(250, memory.Write(Start, t => t.FindPlayer(id)!.Wallet.Add("GD", 50)));
            memory.BackUp();
        }
        Assert.Single(Directory.GetFiles(folder));
        using Store saved = Store.Open(folder, title, Start);
        Assert.Equal(200, saved.Read(Start, t => t.FindPlayer(id)!.Wallet["GD"]));
    }

    [Fact]
    public void A_full_disk_is_reported_as_such()
    {
        using Store store = Store.Open(folder, title, Start);
        var server = new EmbeddedServer(store, "T", new Random(1), new PlatformSignIns());
        byte[] login = server.Handle(Start, Operations.LoginWithCustomID.Path, null, """{"CustomId":"me","CreateAccount":true,"TitleId":"T"}"""u8.ToArray()).Body;
        string ticket = JsonNode.Parse(login)!["data"]!["SessionTicket"]!.ToString();
        store.Read(Start, t => t.Database.Number("PRAGMA max_page_count = 1")); // caps the file at its current size
        TransportResponse answer = server.Handle(Start, Operations.UpdateUserData.Path, ticket,
            Encoding.UTF8.GetBytes($$$"""{"Data":{"Rack_0":"{{{new string('r', 50_000)}}}"}}"""));
        Assert.Contains("The disk is full", Encoding.UTF8.GetString(answer.Body));
    }
}
