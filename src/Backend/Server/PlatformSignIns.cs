using System.Security.Cryptography;

namespace Tolerance.Backend.Server;

public sealed record PlatformIdentity(string Subject, string Name);

/// <summary>
/// Stands in for the platforms' sign-in services on a machine that has none: it hands out codes for local test identities,
/// and the embedded server redeems them. Each code works once.
/// </summary>
public sealed class PlatformSignIns
{
    private readonly Dictionary<string, PlatformIdentity> codes = [];

    public string Issue(PlatformIdentity identity)
    {
        string code = "local-test-" + Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        lock (codes) codes[code] = identity;
        return code;
    }

    public PlatformIdentity? Redeem(string code)
    {
        lock (codes) return codes.Remove(code, out PlatformIdentity? identity) ? identity : null;
    }
}
