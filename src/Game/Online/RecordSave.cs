using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>The writes of one record or score: never two at once, never an older value after a newer one, retried until stored.</summary>
/// <param name="write">Sends a value once; returns the error, if any.</param>
internal sealed class RecordSave<T>(Outbox outbox, Func<Session, T, Task<BackendError?>> write)
{
    private Task<bool>? running;
    private int revision;
    private bool abandoned;

    /// <summary>The value that was asked for last.</summary>
    public T Newest { get; private set; } = default!;
    public bool IsPending => running is { IsCompleted: false };

    /// <summary>True once this value, or a newer one, is stored. False if the service rejects it for good.</summary>
    public Task<bool> Store(T value)
    {
        Newest = value;
        revision++;
        return IsPending ? running! : running = StoreNewest();
    }

    /// <summary>What has not been stored yet no longer counts.</summary>
    public void GiveUp() => abandoned = true;

    private async Task<bool> StoreNewest()
    {
        int sent = 0;
        BackendError? error;
        do error = await outbox.Retry(Pending.Record, Send, static error => error is not { IsTransient: true });
        while (sent != revision);       // a newer value has come meanwhile
        return error is null && !abandoned;

        Task<BackendError?> Send(Session login)
        {
            sent = revision;
            return abandoned ? Task.FromResult<BackendError?>(null) : write(login, Newest);
        }
    }
}
