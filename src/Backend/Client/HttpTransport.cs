using System.Collections.Concurrent;
using System.Net.Http.Headers;
using System.Text;

namespace Tolerance.Backend;

/// <summary>HTTPS transport to a hosted title.</summary>
public sealed class HttpTransport : ITransport
{
    private readonly HttpClient http;
    private readonly ConcurrentQueue<(Action<TransportResponse> Answered, TransportResponse Answer)> responses = new();
    private int inFlight;

    public HttpTransport(string titleId, HttpMessageHandler? handler = null)
    {
        if (titleId.Length == 0 || !titleId.All(char.IsAsciiLetterOrDigit))
            throw new ArgumentException("A title id has letters and digits only", nameof(titleId)); // it becomes part of the host name
        http = new HttpClient(handler ?? new SocketsHttpHandler())
        {
            BaseAddress = new Uri($"https://{titleId}.playfabapi.com"),
            Timeout = TimeSpan.FromSeconds(30),
        };
    }

    public void Send(string path, string? ticket, byte[] body, Action<TransportResponse> onResponse)
    {
        Interlocked.Increment(ref inFlight);
        // On a worker thread: the game's continuations run in its frames, and there are none any more when Dispose waits for the answers.
        _ = Task.Run(async () =>
        {
            responses.Enqueue((onResponse, await Post(path, ticket, body)));
            Interlocked.Decrement(ref inFlight);
        });
    }

    public void Pump(double seconds)
    {
        // Requests sent by these callbacks complete in a later frame.
        for (int waiting = responses.Count; waiting > 0 && responses.TryDequeue(out var reply); waiting--) reply.Answered(reply.Answer);
    }

    /// <summary>Waits briefly for requests in flight, so that a save just before quitting is not lost.</summary>
    public void Dispose()
    {
        SpinWait.SpinUntil(() => Volatile.Read(ref inFlight) == 0, TimeSpan.FromSeconds(3));
        http.Dispose();
    }

    private async Task<TransportResponse> Post(string path, string? ticket, byte[] body)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, path) { Content = new ByteArrayContent(body) };
            request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
            if (ticket is not null) request.Headers.Add("X-Authorization", ticket);
            using HttpResponseMessage response = await http.SendAsync(request);
            return new TransportResponse((int)response.StatusCode, await response.Content.ReadAsByteArrayAsync());
        }
        catch (Exception exception) // whatever happened, the caller must get an answer
        {
            return new TransportResponse(0, Encoding.UTF8.GetBytes(exception.Message));
        }
    }
}
