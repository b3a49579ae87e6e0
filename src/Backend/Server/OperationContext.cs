using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Context of one client operation: its transaction and, except for logins, the authenticated player.</summary>
internal sealed class OperationContext(EmbeddedServer server, Transaction transaction, Player? player)
{
    public EmbeddedServer Server => server;
    public Transaction Transaction => transaction;
    public Title Title => transaction.Title;
    public DateTime UtcNow => transaction.UtcNow;
    public Player Player => player ?? throw new RequestRefusedException(BackendErrorCode.NotAuthenticated, "Log in first");

    /// <summary>The player with this id, or the caller if the id is empty.</summary>
    public Player PlayerOrCaller(string? playerId) =>
        string.IsNullOrEmpty(playerId) ? Player
            : transaction.FindPlayer(playerId) ?? throw new RequestRefusedException(BackendErrorCode.AccountNotFound, "User not found");

    public static void Require(bool condition, BackendErrorCode code, string message)
    {
        if (!condition) throw new RequestRefusedException(code, message);
    }
}
