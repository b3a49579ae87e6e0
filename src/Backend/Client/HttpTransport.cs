using System.Collections.Concurrent;
using System.Net.Http.Headers;
using System.Text;

namespace Tolerance.Backend;

/// <summary>HTTPS transport to a hosted title.</summary>
public sealed class HttpTransport : ITransport
{
    private readonly HttpClient http;
    private readonly ConcurrentQueue<(Action<TransportAnswer> Answered, TransportAnswer Answer)> arrived = new();
    private int underWay;

    public HttpTransport(string titleId, HttpMessageHandler? handler = null)
    {
        if (titleId.Length == 0 || !titleId.All(char.IsAsciiLetterOrDigit))
            throw new ArgumentException("A title id has letters and digits only", nameof(titleId));   // it becomes part of the host name
        http = new HttpClient(handler ?? new SocketsHttpHandler())
        {
            BaseAddress = new Uri($"https://{titleId}.playfabapi.com"),
            Timeout = TimeSpan.FromSeconds(30),
        };
    }

    public void Send(string path, string? ticket, byte[] body, Action<TransportAnswer> answered)
    {
        Interlocked.Increment(ref underWay);
        _ = Task.Run(async () =>
        {
            arrived.Enqueue((answered, await Post(path, ticket, body)));
            Interlocked.Decrement(ref underWay);
        });
    }

    public void Pump(double seconds)
    {
        // Requests sent by these callbacks complete in a later frame.
        for (int waiting = arrived.Count; waiting > 0 && arrived.TryDequeue(out var reply); waiting--) reply.Answered(reply.Answer);
    }

    /// <summary>Waits briefly for requests in flight, so that a save just before quitting is not lost.</summary>
    public void Dispose()
    {
        SpinWait.SpinUntil(() => Volatile.Read(ref underWay) == 0, TimeSpan.FromSeconds(3));
        http.Dispose();
    }

    private async Task<TransportAnswer> Post(string path, string? ticket, byte[] body)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, path) { Content = new ByteArrayContent(body) };
            request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
            if (ticket is not null) request.Headers.Add("X-Authorization", ticket);
            using HttpResponseMessage response = await http.SendAsync(request);
            return new TransportAnswer((int)response.StatusCode, await response.Content.ReadAsByteArrayAsync());
        }
        catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException or IOException)
        {
            return new TransportAnswer(0, Encoding.UTF8.GetBytes(fault.Message));
        }
    }
}
