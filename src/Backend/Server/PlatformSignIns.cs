using System.Security.Cryptography;

namespace Tolerance.Backend.Server;

public sealed record PlatformIdentity(string Subject, string Name);

/// <summary>
/// Local stand-in for platform sign-in services: issues codes for test identities, which the embedded server redeems. A code is single-use unless issued as
/// reusable.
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
