using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Runs a cloud function in one transaction, which is rolled back on a refusal or an exception.</summary>
public static class FunctionRunner
{
    public static ExecuteCloudScriptResult Run(
        Store store, DateTime utcNow, Random chance, string playerId, string function, JsonElement arguments = default)
    {
        long start = Stopwatch.GetTimestamp();
        var answer = new ExecuteCloudScriptResult { FunctionName = function, Revision = 1, Logs = [] };
        if (!store.Title.Functions.TryGetValue(function, out CloudFunction? handler))
        {
            answer.Error = new() { Error = "CloudScriptNotFound", Message = $"No function named {function} could be found" };
            return answer;
        }
        try
        {
            store.Write(utcNow, transaction =>
            {
                Player player = transaction.FindPlayer(playerId)
                    ?? throw new Refusal(BackendErrorCode.AccountDeleted, "The account has been deleted");
                var context = new FunctionContext(transaction, player, arguments, chance);
                answer.FunctionResult = handler(context)?.Deserialize(WireJson.Default.JsonElement);
                answer.Logs.AddRange(context.Logs);
                return context.Refused;
            }, keep: refused => !refused);
        }
        catch (ArgumentRefusedException refusal)
        {
            answer.Logs.Add(LogStatement.Refusal(RefusalCode.BadArgument, refusal.Message));
        }
        catch (Exception fault) when (fault is not (SqliteException or IOException or Refusal))
        {
            answer.Logs.Add(new() { Level = "Error", Message = fault.Message });
            answer.Error = new() { Error = "JavascriptException", Message = fault.Message, StackTrace = fault.StackTrace };
        }
        answer.ExecutionTimeSeconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        return answer;
    }
}
