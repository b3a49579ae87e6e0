namespace Tolerance.Backend;

/// <summary>What came back. Status 0 means that no answer came; the body is then a reason for the log.</summary>
public readonly record struct TransportAnswer(int HttpStatus, byte[] Body);

/// <summary>Carries operations to a service. Answers come in a later <see cref="Pump"/>, never inside <see cref="Send"/>.</summary>
public interface ITransport : IDisposable
{
    void Send(string path, string? ticket, byte[] body, Action<TransportAnswer> answered);

    /// <summary>Delivers what has arrived. The game calls it once a frame with the real seconds that have passed.</summary>
    void Pump(double seconds);
}
