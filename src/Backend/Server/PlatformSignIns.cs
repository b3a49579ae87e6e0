using System.Security.Cryptography;

namespace Tolerance.Backend.Server;

public sealed record PlatformIdentity(string Subject, string Name);

/// <summary>
/// Stands in for the platforms' sign-in services on a machine that has none: it hands out codes for local test identities,
/// and the embedded server redeems them. A code works once unless it was issued as a reusable token.
/// </summary>
public sealed class PlatformSignIns
{
    private readonly Dictionary<string, (PlatformIdentity Identity, bool Reusable)> codes = [];

    public string Issue(PlatformIdentity identity, bool reusable = false)
    {
        string code = "local-test-" + Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        lock (codes) codes[code] = (identity, reusable);
        return code;
    }

    public PlatformIdentity? Redeem(string code)
    {
        lock (codes)
        {
            if (!codes.TryGetValue(code, out var issued)) return null;
            if (!issued.Reusable) codes.Remove(code);
            return issued.Identity;
        }
    }
}
