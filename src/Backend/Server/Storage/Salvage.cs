using System.Text.Unicode;
using Microsoft.Data.Sqlite;

namespace Tolerance.Backend.Server;

/// <summary>Detects corruption that SQLite misses, and copies the intact rows of a damaged store into another one.</summary>
internal static class Salvage
{
    private const int OutOfSpace = 13;

    /// <summary>
    /// SQLite's integrity checks don't cover the content of overflow pages, which hold long strings. Stored text is valid UTF-8 without NULs, so zeroed or
    /// random bytes can be detected.
    /// </summary>
    public static string? FindDamage(Database database)
    {
        bool intact = true;
        database.Each("SELECT value FROM records UNION ALL SELECT value FROM world", row => intact &= IsIntact(row, 0, "TEXT"));
        return intact ? null : "a stored text is unreadable";
    }

    /// <summary>Copies all readable rows, replacing those that the target already has.</summary>
    public static void Run(string file, Database target)
    {
        if (!File.Exists(file)) return;
        // With no write-ahead log to replay, open the file as immutable: a full or read-only folder can't take SQLite's helper files.
        string source = new FileInfo(file + "-wal") is { Exists: true, Length: > 0 } ? file
            : $"file:{Uri.EscapeDataString(Path.GetFullPath(file))}?immutable=1";
        foreach (string table in target.Rows("SELECT name FROM sqlite_master WHERE type = 'table'", row => row.GetString(0)))
            CopyTable(source, target, table);
    }

    /// <summary>Reads a table forwards up to the damage, then backwards from its end.</summary>
    private static void CopyTable(string source, Database target, string table)
    {
        string[] key = [.. target.Rows($"SELECT name FROM pragma_table_info('{table}') WHERE pk > 0 ORDER BY pk", row => row.GetString(0))];
        string[] types = [.. target.Rows($"SELECT type FROM pragma_table_info('{table}') ORDER BY cid", row => row.GetString(0))];
        string insert = $"INSERT OR REPLACE INTO {table} VALUES ({string.Join(", ", types.Select((_, i) => "?" + (i + 1)))})";
        foreach (string direction in new[] { "", " DESC" })
            try
            {
                using var from = new Database(source, readOnly: true);
                from.Each($"SELECT * FROM {table} ORDER BY {string.Join(", ", key.Select(column => column + direction))}", CopyRow);
                break; // reached the end: the table is intact
            }
            catch (SqliteException exception) when (exception.SqliteErrorCode != OutOfSpace) { }

        void CopyRow(SqliteDataReader row)
        {
            if (row.FieldCount != types.Length || !Enumerable.Range(0, types.Length).All(column => IsIntact(row, column, types[column]))) return;
            var values = new object[types.Length];
            row.GetValues(values);
            try { target.Run(insert, values); }
            catch (SqliteException exception) when (exception.SqliteErrorCode != OutOfSpace) { } // constraint violation: skip the row
        }
    }

    private static bool IsIntact(SqliteDataReader row, int column, string declaredType)
    {
        if (row.IsDBNull(column)) return true;
        if (row.GetFieldType(column) != (declaredType == "TEXT" ? typeof(string) : typeof(long))) return false;
        if (declaredType != "TEXT") return true;
        ReadOnlySpan<byte> text = row.GetFieldValue<byte[]>(column);
        return Utf8.IsValid(text) && !text.Contains((byte)0);
    }
}
