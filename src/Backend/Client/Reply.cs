using System.Diagnostics.CodeAnalysis;
using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>The end of an operation: a result, or the reason why there is none.</summary>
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
    /// <summary>Whether the session has ended, so that logging in again helps.</summary>
    public bool SessionEnded => HttpStatus == 401 || Code is BackendErrorCode.NotAuthenticated or BackendErrorCode.InvalidSessionTicket;

    /// <summary>The service did nothing and asks to come again later.</summary>
    public bool IsBusy => Code is BackendErrorCode.ServiceUnavailable or BackendErrorCode.DownstreamServiceUnavailable
        or BackendErrorCode.ConcurrentEditError or BackendErrorCode.APIClientRequestRateLimitExceeded or BackendErrorCode.DataUpdateRateExceeded
        or BackendErrorCode.APIConcurrentRequestLimitExceeded;

    /// <summary>Nothing is wrong with the request itself: sent again later, it may succeed.</summary>
    public bool IsTransient =>
        IsBusy || SessionEnded || Code is BackendErrorCode.ConnectionError or BackendErrorCode.InternalServerError or BackendErrorCode.OverLimit;

    /// <summary>Everything a log needs: operation, message and one line for each complaint.</summary>
    public string Report()
    {
        var text = new StringBuilder($"{Operation}: {Message} ({Name})");
        foreach ((string field, List<string> complaints) in Details)
            text.Append('\n').Append(field).Append(": ").AppendJoin(", ", complaints);
        return text.ToString();
    }

    public override string ToString() => Report();
}
