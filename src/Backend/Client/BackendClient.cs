using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>
/// The game's client of its online service. Logging in gives a <see cref="Session"/>, which has all other operations; several
/// may be open at once. <see cref="Pump"/> belongs into every frame: replies arrive in there, and awaiting code goes on in there.
/// </summary>
public sealed class BackendClient(ITransport transport, string titleId) : IDisposable
{
    private const int MostTries = 4;
    private readonly List<(double Wait, Action Send)> repeats = [];

    public string TitleId => titleId;

    public Task<Reply<Session>> LoginWithCustomID(string customId, bool createAccount) =>
        Login(Operations.LoginWithCustomID, new() { CustomId = customId, CreateAccount = createAccount, TitleId = titleId });

    /// <param name="freshCode">A code works once. This gives the next one when the session has to be renewed; without it the session ends then.</param>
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
        for (int i = repeats.Count - 1; i >= 0; i--)
        {
            (double wait, Action send) = repeats[i];
            repeats[i] = (wait - seconds, send);
            if (wait > seconds) continue;
            repeats.RemoveAt(i);
            send();
        }
        transport.Pump(seconds);
    }

    public void Dispose() => transport.Dispose();

    internal Task<Reply<TResult>> Call<TRequest, TResult>(Operation<TRequest, TResult> operation, TRequest request, string? ticket) where TResult : class
    {
        byte[] body = JsonSerializer.SerializeToUtf8Bytes(request, Operation<TRequest, TResult>.RequestShape);
        // Completed inside Pump, on the game's thread: whoever awaits goes on at once, in that frame.
        var completion = new TaskCompletionSource<Reply<TResult>>();
        int tries = 0;
        Send();
        return completion.Task;

        void Send() => transport.Send(operation.Path, ticket, body, answer =>
        {
            Reply<TResult> reply = ReplyReader.Read(operation, answer, out int? retryAfter);
            if (reply.Error is { IsBusy: true } && ++tries < MostTries) repeats.Add((Math.Max(retryAfter ?? 0, 1 << (tries - 1)), Send));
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
