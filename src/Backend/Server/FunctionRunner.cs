/*
 * Looks a cloud function up by name and runs its handler inside one store transaction, turning
 * handler exceptions into a result the client can read. The handler works through a
 * FunctionContext, and its refusal flag decides whether the transaction commits. Database, I/O and
 * request refusal exceptions are not caught here and pass on to the caller.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Runs a cloud function in one transaction, which is rolled back on a refusal or an exception.</summary>
public static class FunctionRunner
{
    public static ExecuteCloudScriptResult Run(
        Store store, DateTime utcNow, Random random, string playerId, string function, JsonElement arguments = default)
    {
        long start = Stopwatch.GetTimestamp();
        var result = new ExecuteCloudScriptResult { FunctionName = function, Revision = 1, Logs = [] };
        if (!store.Title.Functions.TryGetValue(function, out CloudFunction? handler))
        {
            result.Error = new() { Error = "CloudScriptNotFound", Message = $"No function named {function} could be found" };
            return result;
        }
        try
        {
            // The lambda returns the refusal flag, which shouldCommit inverts. A refused call
            // therefore still carries its result and logs, while its writes are dropped.
            store.Write(utcNow, transaction =>
            {
                Player player = transaction.FindPlayer(playerId)
                    ?? throw new RequestRefusedException(BackendErrorCode.AccountDeleted, "The account has been deleted");
                var context = new FunctionContext(transaction, player, arguments, random);
                result.FunctionResult = handler(context)?.Deserialize(WireJson.Default.JsonElement);
                // Reached only when the handler returns, so lines it logged before throwing are
                // not in the result.
                result.Logs.AddRange(context.Logs);
                return context.Refused;
            }, shouldCommit: refused => !refused);
        }
        catch (ArgumentRefusedException refusal)
        {
            // A refused argument leaves Error unset and shows up only as a log line, unlike the
            // exceptions below.
            result.Logs.Add(LogStatement.Refusal(RefusalCode.BadArgument, refusal.Message));
        }
        catch (Exception exception) when (exception is not (SqliteException or IOException or RequestRefusedException))
        {
            result.Logs.Add(new() { Level = "Error", Message = exception.Message });
            result.Error = new() { Error = "JavascriptException", Message = exception.Message, StackTrace = exception.StackTrace };
        }
        result.ExecutionTimeSeconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        return result;
    }
}
