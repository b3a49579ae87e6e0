using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

public enum FaultKind { Refuse, LoseRequest, LoseAnswer }

/// <summary>
/// Trouble on demand, so that every way an operation can fail is met before players meet it. An operation is named by the end of
/// its path ("GetUserData") or, for a cloud function, by the function's name ("UpgradeGun"); "*" means any.
/// </summary>
public sealed class Faults
{
    private readonly List<(string Operation, FaultKind Kind, BackendErrorCode Code, int Left)> planned = [];

    /// <summary>Seconds that an answer is held back. Without any it comes in the next frame: a service in the house has no way to go.</summary>
    public double Latency { get; set; }

    /// <summary>A planned maintenance, which logins are told of: from when, until when, and what to say.</summary>
    public (DateTime StartUtc, DateTime EndUtc, string Text)? Maintenance { get; set; }

    /// <summary>While true nothing arrives anywhere.</summary>
    public bool Offline { get; set; }

    /// <summary>n: the n-th write transaction from now on fails just before it is kept. 0: none.</summary>
    public int FailingWrite { get; set; }

    /// <summary>Seconds after which a lost request or answer is given up.</summary>
    public double Patience { get; set; } = 10;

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
        if (FailingWrite > 0 && --FailingWrite == 0) throw new IOException("A planned fault broke this write off");
    }
}
