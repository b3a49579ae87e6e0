using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>Parses a raw response into a reply. Handles the service's envelope, gateway error pages and missing responses.</summary>
internal static class ReplyReader
{
    public static Reply<TResult> Read<TRequest, TResult>(Operation<TRequest, TResult> operation, TransportAnswer answer, out int? retryAfter)
        where TResult : class
    {
        retryAfter = null;
        if (answer.HttpStatus == 0) return Lost(operation.Path, 0, "No response: " + Encoding.UTF8.GetString(answer.Body));
        try
        {
            if (answer.HttpStatus == 200)
            {
                using JsonDocument document = JsonDocument.Parse(answer.Body);
                if (document.RootElement.TryGetProperty("data", out JsonElement data)
                    && data.Deserialize(Operation<TRequest, TResult>.ResultShape) is { } result) return new(result);
            }
            else if (JsonSerializer.Deserialize(answer.Body, WireJson.Default.Failure) is { errorCode: not 0 } failure)
            {
                retryAfter = failure.retryAfterSeconds;
                return new(new BackendError(operation.Path, (BackendErrorCode)failure.errorCode, failure.error, answer.HttpStatus,
                    failure.errorMessage ?? "", failure.errorDetails ?? []));
            }
        }
        catch (JsonException)
        {
            // Not the service's JSON: reported below as a connection error.
        }
        return Lost(operation.Path, answer.HttpStatus, $"Unreadable response with status {answer.HttpStatus}");

        static Reply<TResult> Lost(string path, int status, string message) =>
            new(new BackendError(path, BackendErrorCode.ConnectionError, nameof(BackendErrorCode.ConnectionError), status, message,
                new Dictionary<string, List<string>>()));
    }
}
