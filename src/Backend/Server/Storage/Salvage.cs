using Microsoft.Data.Sqlite;

namespace Tolerance.Backend.Server;

/// <summary>Carries whatever a damaged store still gives away into a sound one, row by row.</summary>
internal static class Salvage
{
    private const int OutOfSpace = 13;

    /// <summary>Answers how many accounts were found. Newer rows take the place of those that stand in the sound store.</summary>
    public static int Run(string damaged, string sound)
    {
        using var to = new Database(sound);
        string[] tables = [.. to.Rows("SELECT name FROM sqlite_master WHERE type = 'table'", row => row.GetString(0))];
        to.Run("BEGIN IMMEDIATE");
        int accounts = 0;
        foreach (string table in tables)
        {
            int rows = Carry(damaged, to, table);
            if (table == "accounts") accounts = rows;
        }
        to.Run("COMMIT");
        return accounts;
    }

    /// <summary>A table is read from its start up to the damage, then from its end back to it.</summary>
    private static int Carry(string damaged, Database to, string table)
    {
        string[] key = [.. to.Rows($"SELECT name FROM pragma_table_info('{table}') WHERE pk > 0 ORDER BY pk", row => row.GetString(0))];
        int rows = 0;
        foreach (string direction in new[] { "", " DESC" })
            try
            {
                using var from = new Database(damaged, readOnly: true);
                from.Each($"SELECT * FROM {table} ORDER BY {string.Join(", ", key.Select(column => column + direction))}", row =>
                {
                    var values = new object[row.FieldCount];
                    row.GetValues(values);
                    if (Keep(to, table, values)) rows++;
                });
                break;                  // it came to the end: this table is whole
            }
            catch (SqliteException fault) when (fault.SqliteErrorCode != OutOfSpace) { }
        return rows;
    }

    private static bool Keep(Database to, string table, object[] values)
    {
        try
        {
            to.Run($"INSERT OR REPLACE INTO {table} VALUES ({string.Join(", ", values.Select((_, i) => "?" + (i + 1)))})", values);
            return true;
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode != OutOfSpace) { return false; }      // a row that is no row any more
    }
}
