/*
 * Opens a session at login and later resolves its ticket to a player; both sides meet in the
 * sessions table through Hash.
 */
using System.Security.Cryptography;
using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Session tickets, stored as hashes. A new login leaves older tickets valid.</summary>
internal static class Sessions
{
    /// <summary>
    /// ClockCorrection also uses this as the furthest expiry a session may have.
    /// </summary>
    public static readonly TimeSpan Lifetime = TimeSpan.FromHours(24);

    public static string Open(Transaction transaction, string playerId)
    {
        // Each login clears out expired sessions of all players.
        transaction.Database.Run("DELETE FROM sessions WHERE expires <= ?1", transaction.Now);
        string ticket = playerId + "-" + Convert.ToHexString(RandomNumberGenerator.GetBytes(24));
        transaction.Database.Run("INSERT INTO sessions VALUES (?1, ?2, ?3)", Hash(ticket), playerId, UnixTime.ToStore(transaction.UtcNow + Lifetime));
        return ticket;
    }

    public static Player PlayerOf(Transaction transaction, string? ticket)
    {
        // A ticket is refused from the very second it expires, matching the cleanup in Open.
        string? playerId = string.IsNullOrEmpty(ticket) ? null : transaction.Database.Row(
            "SELECT player FROM sessions WHERE ticket = ?1 AND expires > ?2", row => row.GetString(0), Hash(ticket), transaction.Now);
        OperationContext.Require(playerId is not null, BackendErrorCode.NotAuthenticated, "The session has ended: log in again");
        return transaction.FindPlayer(playerId!) ?? throw new RequestRefusedException(BackendErrorCode.AccountDeleted, "The account has been deleted");
    }

    /// <summary>
    /// Also hashes custom ids, so a change would invalidate stored identities as well as tickets.
    /// </summary>
    public static string Hash(string secret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
