using Microsoft.Data.Sqlite;

namespace Tolerance.Backend.Server;

/// <summary>
/// The server's persistent storage: one SQLite file. Several stores, even in different processes, may share it; nothing is cached between transactions, so each
/// sees the others' writes.
/// </summary>
public sealed class Store : IDisposable
{
    public const string FileName = "backend.db", BackupName = "backend.copy.db";
    private static readonly TimeSpan ClockSlack = TimeSpan.FromSeconds(10);
    private static readonly string[] FileSuffixes = ["", "-wal", "-shm"];
    private readonly Database database;
    /// <summary>
    /// The latest time seen, to detect clock rollbacks. Starts at the maximum so that the first transaction corrects the previous run's data.
    /// </summary>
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

    /// <summary>A message for the player if the file was damaged and had to be rebuilt; otherwise null.</summary>
    public string? Notice { get; }

    /// <summary>Called just before each write transaction commits; an exception rolls it back.</summary>
    internal Action? BeforeCommit { get; set; }

    /// <summary>
    /// Opens or creates the store in a folder. A damaged file is renamed and the store rebuilt from it and the last backup. A missing or empty file counts as
    /// damaged if a backup exists.
    /// </summary>
    public static Store Open(string folder, Title title, DateTime utcNow)
    {
        Directory.CreateDirectory(folder);
        string file = Path.Combine(folder, FileName), backup = Path.Combine(folder, BackupName), repaired = file + ".new";
        bool hadContent = new FileInfo(file) is { Exists: true, Length: > 0 };
        if (Prepare(file, mayBeNew: !File.Exists(backup)) is null) return new Store(file, title, null);

        // The damaged file stays in place until the new one is complete, so an interrupted repair restarts.
        foreach (string part in FileSuffixes) File.Delete(repaired + part);
        if (Prepare(repaired, mayBeNew: true) is { } again) throw new IOException($"A new store could not be made in {folder}: {again}");
        bool hasPlayers;
        using (var target = new Store(repaired, title, null)) hasPlayers = target.Recover(folder, utcNow);

        string notice = hasPlayers
            ? "Some of your saved data was damaged and has been repaired. Your most recent progress may be missing."
            : "Your saved data was damaged and could not be repaired. Starting a new game.";
        if (hadContent)
        {
            string kept = Path.Combine(folder, $"backend.damaged-{utcNow:yyyyMMdd-HHmmss}-{Guid.NewGuid():N}.db");
            foreach (string part in FileSuffixes)
                if (File.Exists(file + part)) File.Move(file + part, kept + part);
            notice += $" The damaged file was kept as {kept}.";
        }
        foreach (string part in FileSuffixes) File.Delete(file + part);
        File.Move(repaired, file);
        return new Store(file, title, notice);
    }

    /// <summary>In-memory fallback for an unwritable folder: loads whatever is readable there and saves nothing.</summary>
    public static Store OpenInMemory(string folder, Title title, DateTime utcNow)
    {
        var store = new Store(Database.InMemory, title, null);
        store.database.Run(Schema.Tables);
        store.Recover(folder, utcNow);
        return store;
    }

    /// <summary>Opens a store read-only, without creating or repairing anything.</summary>
    public static Store OpenReadOnly(string folder, Title title) => new(Path.Combine(folder, FileName), title, null, readOnly: true);

    /// <summary>Runs a read-only transaction on a consistent snapshot.</summary>
    public T Read<T>(DateTime utcNow, Func<Transaction, T> work) => Run("BEGIN", utcNow, work, _ => false);

    /// <summary>Runs a write transaction. It is rolled back on an exception or if the predicate returns false.</summary>
    public T Write<T>(DateTime utcNow, Func<Transaction, T> work, Func<T, bool>? shouldCommit = null) =>
        Run("BEGIN IMMEDIATE", utcNow, work, shouldCommit ?? (_ => true));

    /// <summary>Checkpoints the write-ahead log. Takes a few milliseconds, so call it when idle.</summary>
    public void Checkpoint() => database.Run("PRAGMA wal_checkpoint(PASSIVE)");

    /// <summary>Writes a verified backup next to the database file. Call when idle.</summary>
    public void BackUp()
    {
        if (FilePath == Database.InMemory) return;
        if (Salvage.FindDamage(database) is { } damage) throw new IOException(damage);
        string backup = Path.Combine(Path.GetDirectoryName(FilePath)!, BackupName), unfinished = backup + ".new";
        File.Delete(unfinished);
        database.Run("VACUUM INTO ?1", unfinished); // reads every page, so it fails on a damaged file
        File.Move(unfinished, backup, overwrite: true);
    }

    /// <summary>Deletes all player and simulation data, and the backup.</summary>
    public void Clear(DateTime utcNow)
    {
        Write(utcNow, transaction =>
        {
            foreach (string table in database.Rows("SELECT name FROM sqlite_master WHERE type = 'table'", row => row.GetString(0)))
                database.Run("DELETE FROM " + table);
            return true;
        });
        database.Run("VACUUM");
        File.Delete(Path.Combine(Path.GetDirectoryName(FilePath)!, BackupName));
    }

    public void Dispose() => database.Dispose();

    /// <summary>Fills this empty store from the folder's backup, then from its newer main file. True if a real player's account was recovered.</summary>
    private bool Recover(string folder, DateTime utcNow) => RunTransaction("BEGIN IMMEDIATE", utcNow, transaction =>
    {
        Salvage.Run(Path.Combine(folder, BackupName), database);
        Salvage.Run(Path.Combine(folder, FileName), database);
        List<Player> players = [.. transaction.RealPlayers()];
        foreach (Player player in players) Title.Recovered?.Invoke(player);
        return players.Count > 0;
    }, _ => true, null);

    private T Run<T>(string begin, DateTime utcNow, Func<Transaction, T> work, Func<T, bool> shouldCommit)
    {
        bool setBack = utcNow + ClockSlack < latest;
        if (setBack || utcNow > latest) latest = utcNow;
        if (setBack) RunTransaction("BEGIN IMMEDIATE", utcNow, transaction => { ClockCorrection.Apply(transaction); return true; }, _ => true, null);
        return RunTransaction(begin, utcNow, work, shouldCommit, BeforeCommit);
    }

    private T RunTransaction<T>(string begin, DateTime utcNow, Func<Transaction, T> work, Func<T, bool> shouldCommit, Action? beforeCommit)
    {
        database.Run(begin);
        bool open = true;
        try
        {
            T result = work(new Transaction(database, Title, utcNow));
            if (shouldCommit(result))
            {
                beforeCommit?.Invoke();
                database.Run("COMMIT");
                open = false;
            }
            return result;
        }
        finally
        {
            if (open) Rollback();
        }
    }

    /// <summary>SQLite has already rolled back after a full disk; that second error is ignored so it doesn't mask the first.</summary>
    private void Rollback()
    {
        try { database.Run("ROLLBACK"); }
        catch (SqliteException exception) when (exception.SqliteErrorCode == 1) { }
    }

    /// <summary>Checks a file and creates the schema if it is new. Returns the damage found, or null; throws if the file is unwritable.</summary>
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
        catch (SqliteException exception) when (exception.SqliteErrorCode is 1 or 11 or 26)
        {
            return exception.Message; // unexpected schema, corrupt page, or not a database
        }
    }
}
