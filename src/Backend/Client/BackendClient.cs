using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>
/// Client for the online service. A login returns a <see cref="Session"/> with all other operations; several may be open at once. Call <see cref="Pump"/> every
/// frame: replies are delivered, and awaiting code resumes, inside it.
/// </summary>
public sealed class BackendClient(ITransport transport, string titleId) : IDisposable
{
    private const int MaxAttempts = 4;
    private readonly List<(double Wait, Action Send)> retries = [];

    public Task<Reply<Session>> LoginWithCustomID(string customId, bool createAccount) =>
        Login(Operations.LoginWithCustomID, new() { CustomId = customId, CreateAccount = createAccount, TitleId = titleId });

    /// <param name="freshCode">Auth codes are single-use. Supplies a new one to renew the session; without it the session ends when its ticket expires.</param>
    public Task<Reply<Session>> LoginWithGooglePlayGamesServices(string serverAuthCode, bool createAccount, Func<Task<string?>>? freshCode = null)
    {
        return Login(Operations.LoginWithGooglePlayGamesServices, Request(serverAuthCode), async () =>
            freshCode is not null && await freshCode() is { } code ? Request(code) : null);

        LoginWithGooglePlayGamesServicesRequest Request(string code) => new() { ServerAuthCode = code, CreateAccount = createAccount, TitleId = titleId };
    }

    public Task<Reply<Session>> LoginWithApple(string identityToken, bool createAccount) =>
        Login(Operations.LoginWithApple, new() { IdentityToken = identityToken, CreateAccount = createAccount, TitleId = titleId });

    /// <summary>Delivers replies. Pass the real seconds since the last call.</summary>
    public void Pump(double seconds)
    {
        for (int i = retries.Count - 1; i >= 0; i--)
        {
            (double wait, Action send) = retries[i];
            retries[i] = (wait - seconds, send);
            if (wait > seconds) continue;
            retries.RemoveAt(i);
            send();
        }
        transport.Pump(seconds);
    }

    public void Dispose() => transport.Dispose();

    internal Task<Reply<TResult>> Call<TRequest, TResult>(Operation<TRequest, TResult> operation, TRequest request, string? ticket) where TResult : class
    {
        byte[] body = JsonSerializer.SerializeToUtf8Bytes(request, Operation<TRequest, TResult>.RequestTypeInfo);
        // Completed inside Pump on the main thread, so continuations run synchronously in that frame.
        var completion = new TaskCompletionSource<Reply<TResult>>();
        int attempts = 0;
        Send();
        return completion.Task;

        void Send() => transport.Send(operation.Path, ticket, body, response =>
        {
            Reply<TResult> reply = ReplyReader.Read(operation, response, out int? retryAfter);
            if (reply.Error is { IsBusy: true } && ++attempts < MaxAttempts) retries.Add((Math.Max(retryAfter ?? 0, 1 << (attempts - 1)), Send));
            else completion.SetResult(reply);
        });
    }

    private async Task<Reply<Session>> Login<TRequest>(Operation<TRequest, LoginResult> operation, TRequest request, Func<Task<TRequest?>>? renewal = null)
        where TRequest : class
    {
        Reply<LoginResult> reply = await Call(operation, request, null);
        return reply.Succeeded ? new(new Session(this, reply.Result, LogInAgain)) : new(reply.Error);

        async Task<Reply<Session>?> LogInAgain() => (renewal is null ? request : await renewal()) is { } again ? await Login(operation, again) : null;
    }
}
