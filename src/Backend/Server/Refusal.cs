using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>An operation that the rules refuse. Thrown inside its transaction, so that nothing of it remains.</summary>
public sealed class Refusal(BackendErrorCode code, string message) : Exception(message)
{
    public BackendErrorCode Code => code;
}
