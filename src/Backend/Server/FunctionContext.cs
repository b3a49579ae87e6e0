using System.Text.Json.Nodes;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

public delegate JsonNode? CloudFunction(FunctionContext context);

/// <summary>Context of one cloud function call: caller, arguments and transaction.</summary>
public sealed class FunctionContext
{
    private readonly List<LogStatement> logs = [];

    internal FunctionContext(Transaction transaction, Player player, JsonElement arguments, Random random)
    {
        Transaction = transaction;
        Player = player;
        Arguments = new Arguments(arguments);
        Random = random;
    }

    /// <summary>The authenticated player. An id in the arguments is untrusted: see <see cref="Arguments.RequireCaller"/>.</summary>
    public Player Player { get; }
    public Arguments Arguments { get; }
    public Random Random { get; }
    public Transaction Transaction { get; }
    public Title Title => Transaction.Title;
    public DateTime UtcNow => Transaction.UtcNow;

    internal bool Refused { get; private set; }
    internal IReadOnlyList<LogStatement> Logs => logs;

    public void Log(string message) => logs.Add(new() { Level = "Info", Message = message });

    /// <summary>Refuses the call and rolls it back. The client gets an "Error" log line, and the result if one is given.</summary>
    public JsonNode? Refuse(RefusalCode code, string message, JsonNode? result = null)
    {
        Refused = true;
        logs.Add(LogStatement.Refusal(code, message));
        return result;
    }
}
