using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>Coalesces the writes of one record or score: one request at a time, always with the newest value, retried until stored.</summary>
/// <param name="write">Sends a value once; returns the error, if any.</param>
internal sealed class CoalescingWriter<T>(Outbox outbox, Func<Session, T, Task<BackendError?>> write)
{
    private Task<bool>? running;
    private int revision;
    private bool abandoned;

    /// <summary>The most recently requested value.</summary>
    public T Newest { get; private set; } = default!;
    public bool IsPending => running is { IsCompleted: false };

    /// <summary>True once this value, or a newer one, is stored. False on a permanent error.</summary>
    public Task<bool> Store(T value)
    {
        Newest = value;
        revision++;
        return IsPending ? running! : running = StoreNewest();
    }

    /// <summary>Discards any value that has not been sent yet.</summary>
    public void Abandon() => abandoned = true;

    /// <summary>Sends a pending value at once and for the last time: the game is quitting, so nothing follows the request in flight.</summary>
    public void Flush(Session login) { if (IsPending) write(login, Newest).Forget(); }

    private async Task<bool> StoreNewest()
    {
        int sent = 0;
        BackendError? error;
        do error = await outbox.Retry(Pending.Record, Send, static error => error is not { IsTransient: true });
        while (sent != revision); // a newer value arrived meanwhile
        return error is null && !abandoned;

        Task<BackendError?> Send(Session login)
        {
            sent = revision;
            return abandoned ? Task.FromResult<BackendError?>(null) : write(login, Newest);
        }
    }
}
