using Microsoft.Data.Sqlite;

namespace Tolerance.Backend.Server;

/// <summary>
/// The server's durable memory: one SQLite file in a folder. Several stores, also of several processes, may have the same
/// file open. Nothing is kept in memory between two transactions, so each sees what the others have done.
/// </summary>
public sealed class Store : IDisposable
{
    public const string FileName = "backend.db", CopyName = "backend.copy.db";
    private static readonly TimeSpan ClockSlack = TimeSpan.FromSeconds(10);
    private static readonly string[] FileParts = ["", "-wal", "-shm"];
    private readonly Database database;
    /// <summary>The latest moment seen. Whatever the last program left behind is checked at the first one.</summary>
    private DateTime latest = DateTime.MaxValue;

    private Store(string file, Title title, string? notice, bool readOnly = false)
    {
        Title = title;
        FilePath = file;
        Notice = notice;
        database = new Database(file, readOnly);
        if (readOnly) latest = DateTime.MinValue;
    }

    public Title Title { get; }
    public string FilePath { get; }

    /// <summary>What the player should be told about opening: a damaged file was set aside.</summary>
    public string? Notice { get; }

    /// <summary>What was wrong with that file, for the log.</summary>
    public string? Fault { get; private init; }

    /// <summary>Called just before each write transaction commits; an exception here undoes it.</summary>
    internal Action? BeforeCommit { get; set; }

    /// <summary>
    /// Opens the store in a folder, making both if need be. A damaged file is kept under another name; what it and the last sound
    /// copy hold makes the new one. A file that is missing or empty beside a copy counts as damaged.
    /// </summary>
    public static Store Open(string folder, Title title, DateTime utcNow)
    {
        Directory.CreateDirectory(folder);
        string file = Path.Combine(folder, FileName), copy = Path.Combine(folder, CopyName), repaired = file + ".new";
        bool hadContent = new FileInfo(file) is { Exists: true, Length: > 0 };
        if (Prepare(file, mayBeNew: !File.Exists(copy)) is not { } fault) return new Store(file, title, null);

        // The damaged file stays in place until its successor is complete: an interrupted repair starts again.
        foreach (string part in FileParts) File.Delete(repaired + part);
        if (Prepare(repaired, mayBeNew: true) is { } again) throw new IOException($"A new store could not be made in {folder}: {again}");
        bool hasPlayers;
        using (var target = new Store(repaired, title, null)) hasPlayers = target.Recover(folder, utcNow);

        string notice = hasPlayers
            ? "Some of your saved data was damaged and has been repaired. Your most recent progress may be missing."
            : "Your saved data was damaged beyond repair, so the game starts anew.";
        if (hadContent)
        {
            string kept = Path.Combine(folder, $"backend.damaged-{utcNow:yyyyMMdd-HHmmss}-{Guid.NewGuid():N}.db");
            foreach (string part in FileParts)
                if (File.Exists(file + part)) File.Move(file + part, kept + part);
            notice += $" The damaged file was kept as {kept}.";
        }
        foreach (string part in FileParts) File.Delete(file + part);
        File.Move(repaired, file);
        return new Store(file, title, notice) { Fault = fault };
    }

    /// <summary>A store for when the folder cannot be written: it starts with whatever can be read there, and ends with the program.</summary>
    public static Store OpenInMemory(string folder, Title title, DateTime utcNow)
    {
        var store = new Store(Database.InMemory, title, null);
        store.database.Run(Schema.Tables);
        store.Recover(folder, utcNow);
        return store;
    }

    /// <summary>Opens a store to look at it. Nothing is made, mended or set aside.</summary>
    public static Store OpenToRead(string folder, Title title) => new(Path.Combine(folder, FileName), title, null, readOnly: true);

    /// <summary>Runs work that only reads, on one consistent picture of the store.</summary>
    public T Read<T>(DateTime utcNow, Func<Transaction, T> work) => Run("BEGIN", utcNow, work, _ => false);

    /// <summary>Runs work as one transaction: all of it is kept, or, after an exception or where keep says no, nothing.</summary>
    public T Write<T>(DateTime utcNow, Func<Transaction, T> work, Func<T, bool>? keep = null) =>
        Run("BEGIN IMMEDIATE", utcNow, work, keep ?? (_ => true));

    /// <summary>Moves what was written lately to its place in the file. It takes some milliseconds: for moments when nobody waits.</summary>
    public void Tidy() => database.Run("PRAGMA wal_checkpoint(PASSIVE)");

    /// <summary>Keeps a sound copy of everything beside the file, for the day on which the file is damaged. For moments when nobody waits.</summary>
    public void Copy()
    {
        if (FilePath == Database.InMemory) return;
        if (Salvage.FindDamage(database) is { } damage) throw new IOException(damage);
        string copy = Path.Combine(Path.GetDirectoryName(FilePath)!, CopyName), unfinished = copy + ".new";
        File.Delete(unfinished);
        database.Run("VACUUM INTO ?1", unfinished);         // reads every page: a damaged file makes no copy
        File.Move(unfinished, copy, overwrite: true);
    }

    /// <summary>Deletes everything that players and the simulation have made.</summary>
    public void Clear(DateTime utcNow)
    {
        Write(utcNow, transaction =>
        {
            foreach (string table in database.Rows("SELECT name FROM sqlite_master WHERE type = 'table'", row => row.GetString(0)))
                database.Run("DELETE FROM " + table);
            return true;
        });
        database.Run("VACUUM");
        File.Delete(Path.Combine(Path.GetDirectoryName(FilePath)!, CopyName));
    }

    public void Dispose() => database.Dispose();

    /// <summary>Fills this empty store from the folder's copy, then from its newer file. True if a player's account was found.</summary>
    private bool Recover(string folder, DateTime utcNow) => RunAlone("BEGIN IMMEDIATE", utcNow, transaction =>
    {
        Salvage.Run(Path.Combine(folder, CopyName), database);
        Salvage.Run(Path.Combine(folder, FileName), database);
        List<Player> players = [.. transaction.RealPlayers()];
        foreach (Player player in players) Title.Recovered?.Invoke(player);
        return players.Count > 0;
    }, _ => true, null);

    private T Run<T>(string begin, DateTime utcNow, Func<Transaction, T> work, Func<T, bool> keep)
    {
        bool setBack = utcNow + ClockSlack < latest;
        if (setBack || utcNow > latest) latest = utcNow;
        if (setBack) RunAlone("BEGIN IMMEDIATE", utcNow, transaction => { ClockCorrection.Apply(transaction); return true; }, _ => true, null);
        return RunAlone(begin, utcNow, work, keep, BeforeCommit);
    }

    private T RunAlone<T>(string begin, DateTime utcNow, Func<Transaction, T> work, Func<T, bool> keep, Action? beforeCommit)
    {
        database.Run(begin);
        bool open = true;
        try
        {
            T result = work(new Transaction(database, Title, utcNow));
            if (keep(result))
            {
                beforeCommit?.Invoke();
                database.Run("COMMIT");
                open = false;
            }
            return result;
        }
        finally
        {
            if (open) Undo();
        }
    }

    /// <summary>A full disk has undone the transaction already: to fail over that would hide what was wrong.</summary>
    private void Undo()
    {
        try { database.Run("ROLLBACK"); }
        catch (SqliteException fault) when (fault.SqliteErrorCode == 1) { }
    }

    /// <summary>Makes the tables of a new file, and throws if the file cannot be written. Answers what is wrong with it, or null.</summary>
    private static string? Prepare(string file, bool mayBeNew)
    {
        try
        {
            using var database = new Database(file);
            database.Run("PRAGMA journal_mode = WAL");
            string check = database.Row("PRAGMA quick_check(1)", row => row.GetString(0))!;
            if (check != "ok") return check;
            database.Run("BEGIN IMMEDIATE");
            long version = database.Number("PRAGMA user_version");
            if (version is not (0 or Schema.Version)) return $"it has format {version}, this game reads format {Schema.Version}";
            if (version == 0 && !mayBeNew) return "it is missing or empty";
            if (version == 0) database.Run(Schema.Tables);
            database.Run($"PRAGMA user_version = {Schema.Version}");
            database.Run("COMMIT");
            return Salvage.FindDamage(database);
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode is 1 or 11 or 26)
        {
            return fault.Message;   // no tables as expected, a torn page, or no database at all
        }
    }
}
