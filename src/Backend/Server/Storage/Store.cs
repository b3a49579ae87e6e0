using Microsoft.Data.Sqlite;

namespace Tolerance.Backend.Server;

/// <summary>
/// The server's durable memory: one SQLite file in a folder. Several stores, also of several processes, may have the same
/// file open. Nothing is kept in memory between two transactions, so each sees what the others have done.
/// </summary>
public sealed class Store : IDisposable
{
    public const string FileName = "backend.db";
    private readonly Database database;

    private Store(string file, Title title, string? notice)
    {
        Title = title;
        FilePath = file;
        Notice = notice;
        database = new Database(file);
    }

    public Title Title { get; }
    public string FilePath { get; }

    /// <summary>What an operator or player should be told about opening: a damaged file was set aside.</summary>
    public string? Notice { get; }

    /// <summary>Called just before each write transaction commits; an exception here undoes it.</summary>
    internal Action? BeforeCommit { get; set; }

    /// <summary>Opens the store in a folder, making both if need be. A damaged file is kept under another name.</summary>
    public static Store Open(string folder, Title title, DateTime utcNow)
    {
        Directory.CreateDirectory(folder);
        string file = Path.Combine(folder, FileName);
        string? fault = Prepare(file);
        if (fault is null) return new Store(file, title, null);

        string kept = Path.Combine(folder, $"backend.damaged-{utcNow:yyyyMMdd-HHmmss}-{Guid.NewGuid():N}.db");
        foreach (string part in new[] { "", "-wal", "-shm" })
            if (File.Exists(file + part)) File.Move(file + part, kept + part);
        if (Prepare(file) is { } again) throw new IOException($"A new store could not be made in {folder}: {again}");
        return new Store(file, title, $"The saved data in {file} could not be read ({fault}). It was kept as {kept}, and a new store was started.");
    }

    /// <summary>Runs work that only reads, on one consistent picture of the store.</summary>
    public T Read<T>(DateTime utcNow, Func<Transaction, T> work) => Run("BEGIN", utcNow, work, _ => false);

    /// <summary>Runs work as one transaction: all of it is kept, or, after an exception or where keep says no, nothing.</summary>
    public T Write<T>(DateTime utcNow, Func<Transaction, T> work, Func<T, bool>? keep = null) =>
        Run("BEGIN IMMEDIATE", utcNow, work, keep ?? (_ => true));

    /// <summary>Moves what was written lately to its place in the file. It takes some milliseconds: for moments when nobody waits.</summary>
    public void Tidy() => database.Run("PRAGMA wal_checkpoint(PASSIVE)");

    /// <summary>Deletes everything that players and the simulation have made.</summary>
    public void Clear()
    {
        Write(DateTime.UnixEpoch, transaction =>
        {
            foreach (string table in database.Rows("SELECT name FROM sqlite_master WHERE type = 'table'", row => row.GetString(0)))
                database.Run("DELETE FROM " + table);
            return true;
        });
        database.Run("VACUUM");
    }

    public void Dispose() => database.Dispose();

    private T Run<T>(string begin, DateTime utcNow, Func<Transaction, T> work, Func<T, bool> keep)
    {
        database.Run(begin);
        bool open = true;
        try
        {
            T result = work(new Transaction(database, Title, utcNow));
            if (keep(result))
            {
                BeforeCommit?.Invoke();
                database.Run("COMMIT");
                open = false;
            }
            return result;
        }
        finally
        {
            if (open) database.Run("ROLLBACK");
        }
    }

    /// <summary>Makes the tables where they are missing. Answers what is wrong with the file, or null.</summary>
    private static string? Prepare(string file)
    {
        try
        {
            using var database = new Database(file);
            database.Run("PRAGMA journal_mode = WAL");
            string check = database.Row("PRAGMA quick_check(1)", row => row.GetString(0))!;
            if (check != "ok") return check;
            database.Run("BEGIN IMMEDIATE");
            long version = database.Number("PRAGMA user_version");
            if (version == 0) database.Run(Schema.Tables + $"PRAGMA user_version = {Schema.Version};");
            database.Run("COMMIT");
            return version is 0 or Schema.Version ? null : $"it has format {version}, this game reads format {Schema.Version}";
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode is 1 or 11 or 26)
        {
            return fault.Message;   // no tables as expected, a torn page, or no database at all
        }
    }
}
