using System.Text.Json;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>The outcome of a cloud function. A refused request, a script error and a log line of level "Error" all count as failure.</summary>
public sealed class CloudResult
{
    private readonly List<string> errors = [];

    internal CloudResult(Reply<ExecuteCloudScriptResult> reply)
    {
        if (reply.Error is { } refused)
        {
            errors.Add(refused.Report());
            IsAccountDeleted = refused.Code == BackendErrorCode.AccountDeleted;
            return;
        }
        Result = reply.Result!.FunctionResult;
        foreach (LogStatement line in reply.Result.Logs ?? [])
        {
            if (line.Level != "Error") continue;
            errors.Add(line.Message);
            Refusal ??= line.RefusalCode();
        }
        if (reply.Result.Error is { } broken && errors.Count == 0) errors.Add($"{broken.Error}: {broken.Message}");
    }

    /// <summary>For a call that could not be sent.</summary>
    internal CloudResult(string error) => errors.Add(error);

    /// <summary>What the function returned, if anything.</summary>
    public JsonElement? Result { get; }
    public bool Succeeded => errors.Count == 0;

    /// <summary>The player's account does not exist any more.</summary>
    public bool IsAccountDeleted { get; }

    /// <summary>An integer member of the returned object, or null.</summary>
    public int? Number(string name) =>
        Result is { ValueKind: JsonValueKind.Object } record && record.TryGetProperty(name, out JsonElement value) && value.TryGetInt32(out int number)
            ? number : null;

    /// <summary>What went wrong, for the log.</summary>
    public string Error => string.Join('\n', errors);

    /// <summary>Why the function refused, if it did.</summary>
    public RefusalCode? Refusal { get; }
}
