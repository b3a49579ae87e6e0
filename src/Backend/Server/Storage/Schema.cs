/*
 * Supplies the SQL that Store runs on a new file or an in-memory database, and the number it then
 * stamps into a file's user_version. Salvage reads table names, primary keys and column types back
 * from the created tables to copy rows out of a damaged store, so the layout here also steers
 * recovery.
 */
namespace Tolerance.Backend.Server;

/// <summary>The store's tables. Times are Unix milliseconds. Secrets (tickets, custom ids) are kept as hashes only.</summary>
internal static class Schema
{
    /// <summary>
    /// Must not be 0, which marks a new file. Store.Prepare reports any other mismatch as damage,
    /// so raising this sends existing files through the rebuild.
    /// </summary>
    public const int Version = 1;

    /// <summary>
    /// Salvage and some inserts fill columns by position, so their order matters. Salvage sorts by
    /// primary key and takes any type but TEXT as an integer; rows holding a REAL value would be
    /// skipped.
    /// </summary>
    public const string Tables = """
        CREATE TABLE accounts (
            player TEXT PRIMARY KEY, created INTEGER NOT NULL, last_login INTEGER,
            name TEXT, name_key TEXT UNIQUE, data_version INTEGER NOT NULL DEFAULT 0,
            simulated INTEGER NOT NULL DEFAULT 0, deleted INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE TABLE identities (
            kind TEXT NOT NULL, subject TEXT NOT NULL, player TEXT NOT NULL, label TEXT,
            PRIMARY KEY (kind, subject)) WITHOUT ROWID;
        CREATE INDEX identities_of_player ON identities (player);
        CREATE TABLE sessions (ticket TEXT PRIMARY KEY, player TEXT NOT NULL, expires INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX sessions_of_player ON sessions (player);
        CREATE INDEX sessions_by_expiry ON sessions (expires);
        CREATE TABLE records (
            player TEXT NOT NULL, owner INTEGER NOT NULL, key TEXT NOT NULL, value TEXT NOT NULL,
            public INTEGER NOT NULL, updated INTEGER NOT NULL,
            PRIMARY KEY (player, owner, key)) WITHOUT ROWID;
        CREATE TABLE wallet (
            player TEXT NOT NULL, code TEXT NOT NULL, balance INTEGER NOT NULL, since INTEGER NOT NULL,
            PRIMARY KEY (player, code)) WITHOUT ROWID;
        CREATE TABLE items (
            player TEXT NOT NULL, catalog TEXT NOT NULL, item TEXT NOT NULL, instance TEXT NOT NULL UNIQUE,
            uses INTEGER NOT NULL, granted INTEGER NOT NULL, data TEXT,
            PRIMARY KEY (player, catalog, item)) WITHOUT ROWID;
        CREATE TABLE statistics (
            name TEXT NOT NULL, version INTEGER NOT NULL, player TEXT NOT NULL, value INTEGER NOT NULL, reached INTEGER NOT NULL,
            PRIMARY KEY (player, name, version)) WITHOUT ROWID;
        CREATE INDEX boards ON statistics (name, version, value DESC, reached, player);
        CREATE TABLE world (key TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;
        """;
}
