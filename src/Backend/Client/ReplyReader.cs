using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>Makes a reply of whatever came back: the service's envelope, a gateway's page, or nothing.</summary>
internal static class ReplyReader
{
    public static Reply<TResult> Read<TRequest, TResult>(Operation<TRequest, TResult> operation, TransportAnswer answer, out int? retryAfter)
        where TResult : class
    {
        retryAfter = null;
        if (answer.HttpStatus == 0) return Lost(operation.Path, 0, "No answer: " + Encoding.UTF8.GetString(answer.Body));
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
            // Not the service's JSON: told below like any other useless answer.
        }
        return Lost(operation.Path, answer.HttpStatus, $"The answer with status {answer.HttpStatus} cannot be read");

        static Reply<TResult> Lost(string path, int status, string message) =>
            new(new BackendError(path, BackendErrorCode.ConnectionError, nameof(BackendErrorCode.ConnectionError), status, message,
                new Dictionary<string, List<string>>()));
    }
}
