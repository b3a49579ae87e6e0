namespace Tolerance.Backend;

/// <summary>A raw response. Status 0 means no response; the body then holds the reason, for the log.</summary>
public readonly record struct TransportResponse(int HttpStatus, byte[] Body);

/// <summary>Sends requests to a service. Responses arrive in a later <see cref="Pump"/>, never inside <see cref="Send"/>.</summary>
public interface ITransport : IDisposable
{
    void Send(string path, string? ticket, byte[] body, Action<TransportResponse> onResponse);

    /// <summary>Delivers received responses. Called once per frame with the elapsed real time.</summary>
    void Pump(double seconds);
}
