using System.Diagnostics.CodeAnalysis;
using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>The outcome of an operation: a result or an error.</summary>
public sealed class Reply<T> where T : class
{
    internal Reply(T result) => Result = result;
    internal Reply(BackendError error) => Error = error;

    public T? Result { get; }
    public BackendError? Error { get; }

    [MemberNotNullWhen(true, nameof(Result)), MemberNotNullWhen(false, nameof(Error))]
    public bool Succeeded => Result is not null;
}

public sealed record BackendError(
    string Operation, BackendErrorCode Code, string Name, int HttpStatus, string Message, IReadOnlyDictionary<string, List<string>> Details)
{
    /// <summary>The session has expired; logging in again fixes it.</summary>
    public bool SessionEnded => HttpStatus == 401 || Code is BackendErrorCode.NotAuthenticated or BackendErrorCode.InvalidSessionTicket;

    /// <summary>The service is throttling or unavailable and did not process the request.</summary>
    public bool IsBusy => Code is BackendErrorCode.ServiceUnavailable or BackendErrorCode.DownstreamServiceUnavailable
        or BackendErrorCode.ConcurrentEditError or BackendErrorCode.APIClientRequestRateLimitExceeded or BackendErrorCode.DataUpdateRateExceeded
        or BackendErrorCode.APIConcurrentRequestLimitExceeded;

    /// <summary>The request itself is valid, so a retry may succeed.</summary>
    public bool IsTransient =>
        IsBusy || SessionEnded || Code is BackendErrorCode.ConnectionError or BackendErrorCode.InternalServerError or BackendErrorCode.OverLimit;

    /// <summary>Formats the error for the log: operation, message and one line per rejected field.</summary>
    public string Report()
    {
        var text = new StringBuilder($"{Operation}: {Message} ({Name})");
        foreach ((string field, List<string> errors) in Details)
            text.Append('\n').Append(field).Append(": ").AppendJoin(", ", errors);
        return text.ToString();
    }

    public override string ToString() => Report();
}
