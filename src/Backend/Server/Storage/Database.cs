using Microsoft.Data.Sqlite;

namespace Tolerance.Backend.Server;

/// <summary>One connection to the store's file. Statements are compiled once and reused; parameters are ?1, ?2, ...</summary>
internal sealed class Database : IDisposable
{
    public const string InMemory = ":memory:";
    private readonly SqliteConnection connection;
    private readonly Dictionary<string, SqliteCommand> commands = [];

    public Database(string file, bool readOnly = false)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = file, Pooling = false, DefaultTimeout = 10, Mode = readOnly ? SqliteOpenMode.ReadOnly : SqliteOpenMode.ReadWriteCreate,
        }.ToString());
        connection.Open();
        if (readOnly) return;
        // A process crash loses nothing. A power cut may lose the last seconds, but never half a transaction.
        Run("PRAGMA synchronous = NORMAL");
        Run("PRAGMA cache_size = -16000");            // in KB: fits a leaderboard of tens of thousands of players
        Run("PRAGMA wal_autocheckpoint = 8000");      // in pages; far more than a minute's writes: see Store.Checkpoint
    }

    /// <summary>Rows changed so far.</summary>
    public long RowsChanged { get; private set; }

    /// <summary>Runs a statement and returns how many rows it changed.</summary>
    public int Run(string sql, params ReadOnlySpan<object?> values)
    {
        int rows = Bind(sql, values).ExecuteNonQuery();
        RowsChanged += Math.Max(0, rows);
        return rows;
    }

    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        var rows = new List<T>();
        Each(sql, row => rows.Add(read(row)), values);
        return rows;
    }

    public void Each(string sql, Action<SqliteDataReader> work, params ReadOnlySpan<object?> values)
    {
        using SqliteDataReader reader = Bind(sql, values).ExecuteReader();
        while (reader.Read()) work(reader);
    }

    /// <summary>The first row, or the type's default where there is none.</summary>
    public T? Row<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using SqliteDataReader reader = Bind(sql, values).ExecuteReader();
        return reader.Read() ? read(reader) : default;
    }

    public long Number(string sql, params ReadOnlySpan<object?> values) => Row(sql, row => row.GetInt64(0), values);

    public void Dispose()
    {
        foreach (SqliteCommand command in commands.Values) command.Dispose();
        connection.Dispose();
    }

    private SqliteCommand Bind(string sql, ReadOnlySpan<object?> values)
    {
        if (!commands.TryGetValue(sql, out SqliteCommand? command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            for (int i = 0; i < values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = "?" + (i + 1) });
            commands[sql] = command;
        }
        for (int i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}
