using Tolerance.Backend.Server;

namespace Tolerance.Game.Online;

/// <summary>Desktop stubs for both sign-in platforms, each with one labelled test identity. They work only with the embedded service.</summary>
public sealed class LocalTestPlatforms(PlatformSignIns signIns, IDevice device) : IGooglePlayGames, IAppleId
{
    private readonly HashSet<string> known = [];

    public bool isAuthenticated { get; private set; }

    public Task<bool> Authenticate() => Task.FromResult(isAuthenticated = true);

    public Task<string?> RequestServerSideAccess() =>
        Task.FromResult<string?>(signIns.Issue(new(Subject("google"), "Local test player (Google)"), reusable: false));

    public Task<AppleCredential?> LoginWithAppleId()
    {
        string subject = Subject("apple");
        known.Add(subject);
        return Task.FromResult<AppleCredential?>(new(subject, signIns.Issue(new(subject, "Local test player (Apple)"), reusable: true)));
    }

    /// <summary>Tokens are valid only within this process, so one from an earlier run is reported as revoked.</summary>
    public Task<AppleCredentialState?> GetCredentialState(string userId) =>
        Task.FromResult<AppleCredentialState?>(known.Contains(userId) ? AppleCredentialState.Authorized : AppleCredentialState.Revoked);

    private string Subject(string platform) => $"local-test-{platform}-{device.uniqueIdentifier[..8]}";
}
