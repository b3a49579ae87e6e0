using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Refuses an operation. Thrown inside its transaction, which is then rolled back.</summary>
public sealed class RequestRefusedException(BackendErrorCode code, string message) : Exception(message)
{
    public BackendErrorCode Code => code;
}
