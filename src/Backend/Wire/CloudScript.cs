using System.Text.Json.Nodes;

namespace Tolerance.Backend.Wire;

public sealed class ExecuteCloudScriptRequest
{
    public string FunctionName { get; set; } = "";
    public JsonElement? FunctionParameter { get; set; }
    public bool? GeneratePlayStreamEvent { get; set; }
}

/// <summary>A failed function still gives a successful response. Check Error first, then log lines of level "Error", then the function's result.</summary>
public sealed class ExecuteCloudScriptResult
{
    public string? FunctionName { get; set; }
    public int Revision { get; set; }
    public JsonElement? FunctionResult { get; set; }
    public List<LogStatement>? Logs { get; set; }
    public ScriptExecutionError? Error { get; set; }
    public double ExecutionTimeSeconds { get; set; }
    public int APIRequestsIssued { get; set; }
    public int HttpRequestsIssued { get; set; }
}

public sealed class LogStatement
{
    public string Level { get; set; } = "";
    public string Message { get; set; } = "";
    public JsonElement? Data { get; set; }

    /// <summary>The refusal code in this line's data, or null.</summary>
    public RefusalCode? RefusalCode() =>
        Data is { ValueKind: JsonValueKind.Object } data && data.TryGetProperty("code", out JsonElement code)
            && Enum.TryParse(code.ToString(), out RefusalCode known) ? known : null;

    internal static LogStatement Refusal(RefusalCode code, string message) =>
        new() { Level = "Error", Message = message, Data = new JsonObject { ["code"] = code.ToString() }.Deserialize(WireJson.Default.JsonElement) };
}

public sealed class ScriptExecutionError
{
    public string Error { get; set; } = "";
    public string Message { get; set; } = "";
    public string? StackTrace { get; set; }
}
