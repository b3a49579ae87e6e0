using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>Kinds of unconfirmed request, in rising priority: the player is shown the highest.</summary>
public enum Pending { Nothing, Read, Record, Request, DiskFull }

/// <summary>
/// Retries requests with exponential backoff until the service responds, and shows their status meanwhile. Signing out cancels them with an <see
/// cref="OperationCanceledException"/>, so no late response reaches the next player.
/// </summary>
public sealed class Outbox(PlayFabManager online)
{
    private const float MaxPauseSeconds = 10;
    private readonly List<Entry> entries = [];
    private CancellationTokenSource signOut = new();
    private Pending shown;

    /// <summary>The highest-priority request in flight, delayed or not: what quitting now could lose.</summary>
    public Pending Unconfirmed => entries.Select(entry => entry.Kind).DefaultIfEmpty().Max();

    /// <summary>Retries until an outcome is final, and returns it.</summary>
    internal async Task<T> Retry<T>(Pending kind, Func<Session, Task<T>> attempt, Func<T, bool> isFinal)
    {
        CancellationToken cancel = signOut.Token;
        var entry = new Entry(kind);
        entries.Add(entry);
        try
        {
            for (float pause = 1; ; pause = Math.Min(2 * pause, MaxPauseSeconds))
            {
                Session login = online.session ?? throw new OperationCanceledException();
                T outcome = await attempt(login).WaitAsync(cancel);
                cancel.ThrowIfCancellationRequested();
                if (isFinal(outcome)) return outcome;
                // The next login reads everything again, and its screen must not be blocked by a spinner.
                if (kind == Pending.Read && login.HasExpired) throw new OperationCanceledException();
                entry.IsDelayed = true;
                ShowStatus();
                double due = Time.unscaledTimeAsDouble + pause;
                await Wait.Until(() => Time.unscaledTimeAsDouble >= due || cancel.IsCancellationRequested);
                cancel.ThrowIfCancellationRequested();
            }
        }
        finally
        {
            entries.Remove(entry);
            ShowStatus();
        }
    }

    internal void CancelAll()
    {
        CancellationTokenSource ended = signOut;
        signOut = new();
        ended.Cancel();
    }

    private void ShowStatus()
    {
        Pending status = entries.Where(entry => entry.IsDelayed).Select(entry => entry.Kind).DefaultIfEmpty().Max();
        if (status == Pending.Record && online.diskIsFull) status = Pending.DiskFull;
        if (status != shown) online.screen.ShowPending(shown = status);
    }

    private sealed class Entry(Pending kind)
    {
        public Pending Kind => kind;
        public bool IsDelayed { get; set; }
    }
}
