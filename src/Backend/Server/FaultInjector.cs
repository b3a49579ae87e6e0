using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

public enum FaultKind { Refuse, LoseRequest, LoseResponse }

/// <summary>
/// Fault injection for testing failure paths. An operation is identified by the last segment of its path ("GetUserData") or by its cloud function name
/// ("UpgradeGun"); "*" matches any.
/// </summary>
public sealed class FaultInjector
{
    private readonly List<(string Operation, FaultKind Kind, BackendErrorCode Code, int Left)> planned = [];

    /// <summary>Response delay in seconds. At 0 the response arrives in the next frame.</summary>
    public double Latency { get; set; }

    /// <summary>A maintenance window and its message, reported at login.</summary>
    public (DateTime StartUtc, DateTime EndUtc, string Text)? Maintenance { get; set; }

    /// <summary>While true, every request is lost.</summary>
    public bool Offline { get; set; }

    /// <summary>Makes the n-th write transaction from now fail just before its commit; 0 disables it.</summary>
    public int FailingWrite { get; set; }

    /// <summary>Seconds until a lost request or response times out.</summary>
    public double TimeoutSeconds { get; set; } = 10;

    public void Plan(string operation, FaultKind kind, BackendErrorCode code = BackendErrorCode.InternalServerError, int times = 1) =>
        planned.Add((operation, kind, code, times));

    public void Clear()
    {
        planned.Clear();
        Offline = false;
        FailingWrite = 0;
        Maintenance = null;
    }

    internal bool Any => Offline || planned.Count > 0;

    internal (FaultKind Kind, BackendErrorCode Code)? Take(string operation)
    {
        if (Offline) return (FaultKind.LoseRequest, default);
        int index = planned.FindIndex(fault => fault.Operation == "*" || fault.Operation == operation);
        if (index < 0) return null;
        var fault = planned[index];
        if (fault.Left > 1) planned[index] = fault with { Left = fault.Left - 1 };
        else planned.RemoveAt(index);
        return (fault.Kind, fault.Code);
    }

    internal void BeforeCommit()
    {
        if (FailingWrite > 0 && --FailingWrite == 0) throw new IOException("Injected fault: write failed");
    }
}
