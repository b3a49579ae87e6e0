/*
 * Turns one raw response into a Reply that holds either the deserialized result or a BackendError.
 * Status 200 is read for its data member and other statuses for a failure body; a response that
 * yields neither ends in the local function Lost as a ConnectionError, so malformed JSON doesn't
 * escape as an exception.
 */
using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>Parses a raw response into a reply. Handles the service's envelope, gateway error pages and missing responses.</summary>
internal static class ReplyReader
{
    public static Reply<TResult> Read<TRequest, TResult>(Operation<TRequest, TResult> operation, TransportResponse response, out int? retryAfter)
        where TResult : class
    {
        retryAfter = null;
        // With status 0 the body is read as message text, so this has to come before the JSON
        // parsing.
        if (response.HttpStatus == 0) return Lost(operation.Path, 0, "No response: " + Encoding.UTF8.GetString(response.Body));
        try
        {
            if (response.HttpStatus == 200)
            {
                using JsonDocument document = JsonDocument.Parse(response.Body);
                // A 200 whose data is missing or JSON null falls through to Lost at the end; its
                // body is not tried as a Failure.
                if (document.RootElement.TryGetProperty("data", out JsonElement data)
                    && data.Deserialize(Operation<TRequest, TResult>.ResultTypeInfo) is { } result) return new(result);
            }
            else if (JsonSerializer.Deserialize(response.Body, WireJson.Default.Failure) is { errorCode: not 0 } failure)
            {
                retryAfter = failure.retryAfterSeconds;
                return new(new BackendError(operation.Path, (BackendErrorCode)failure.errorCode, failure.error, response.HttpStatus,
                    failure.errorMessage ?? "", failure.errorDetails ?? []));
            }
        }
        catch (JsonException)
        {
            // Not the service's JSON: reported below as a connection error.
        }
        return Lost(operation.Path, response.HttpStatus, $"Unreadable response with status {response.HttpStatus}");

        static Reply<TResult> Lost(string path, int status, string message) =>
            new(new BackendError(path, BackendErrorCode.ConnectionError, nameof(BackendErrorCode.ConnectionError), status, message,
                new Dictionary<string, List<string>>()));
    }
}
