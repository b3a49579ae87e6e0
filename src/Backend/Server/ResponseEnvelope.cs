/*
 * Builds the JSON bodies of answers: Success puts a result under data, and Refused turns an error
 * code into an HTTP status with a Failure body.
 */
using System.Text.Json.Serialization.Metadata;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Wraps results and errors in the response envelope.</summary>
internal static class ResponseEnvelope
{
    /// <summary>
    /// Gives {"code":200,"status":"OK","data":...}, written by hand around the result so that T
    /// needs no envelope type of its own.
    /// </summary>
    public static TransportResponse Success<T>(T result, JsonTypeInfo<T> typeInfo)
    {
        var buffer = new MemoryStream(256);
        using (var writer = new Utf8JsonWriter(buffer))
        {
            writer.WriteStartObject();
            writer.WriteNumber("code", 200);
            writer.WriteString("status", "OK");
            writer.WritePropertyName("data");
            JsonSerializer.Serialize(writer, result, typeInfo);
            writer.WriteEndObject();
        }
        // Read after the writer is disposed, since disposing flushes its last bytes into the
        // buffer.
        return new TransportResponse(200, buffer.ToArray());
    }

    /// <summary>
    /// Codes without a case of their own become 400: InsufficientFunds is sent as BadRequest, with
    /// its enum name in error and its number in errorCode.
    /// </summary>
    public static TransportResponse Refused(BackendErrorCode code, string message)
    {
        (int http, string status) = code switch
        {
            BackendErrorCode.NotAuthenticated or BackendErrorCode.InvalidSessionTicket => (401, "Unauthorized"),
            BackendErrorCode.InternalServerError => (500, "InternalServerError"),
            BackendErrorCode.ServiceUnavailable => (503, "ServiceUnavailable"),
            BackendErrorCode.APIClientRequestRateLimitExceeded => (429, "TooManyRequests"),
            _ => (400, "BadRequest"),
        };
        var failure = new Failure { code = http, status = status, error = code.ToString(), errorCode = (int)code, errorMessage = message };
        return new TransportResponse(http, JsonSerializer.SerializeToUtf8Bytes(failure, WireJson.Default.Failure));
    }
}
