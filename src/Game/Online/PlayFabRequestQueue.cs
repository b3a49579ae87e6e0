namespace Tolerance.Game.Online;

/// <summary>Starts requests in FIFO order, without waiting for their responses.</summary>
public sealed class PlayFabRequestQueue : Component
{
    private static PlayFabRequestQueue? _instance;
    private readonly Queue<Action> requestQueue = new();
    private bool isProcessing;

    public static PlayFabRequestQueue Instance
    {
        get
        {
            if (_instance.IsAlive()) return _instance;
            var holder = new SceneObject("PlayFabRequestQueue");
            holder.KeepAcrossScenes();
            return _instance = holder.AddComponent<PlayFabRequestQueue>();
        }
    }

    public void Enqueue(Action request)
    {
        requestQueue.Enqueue(request);
        ProcessNext();
    }

    private void ProcessNext()
    {
        if (isProcessing) return; // re-entrant call: the loop below picks it up
        isProcessing = true;
        while (requestQueue.TryDequeue(out Action? next))
            try { next(); }
            catch (Exception exception) { Log.Error($"A queued request could not start: {exception}"); }
        isProcessing = false;
    }

    // The game does not call this: it uses Enqueue.
    /// <summary>The task ends when the request has been started, or with the exception that starting it threw.</summary>
    public Task EnqueueAndWait(Action request)
    {
        var started = new TaskCompletionSource();
        Enqueue(() =>
        {
            try
            {
                request();
                started.SetResult();
            }
            catch (Exception exception) { started.SetException(exception); }
        });
        return started.Task;
    }
}
