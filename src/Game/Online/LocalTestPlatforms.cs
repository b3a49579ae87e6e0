using Tolerance.Backend.Server;

namespace Tolerance.Game.Online;

/// <summary>
/// Both platforms as a desktop machine has them: one local test identity each, marked as such. They open accounts of the embedded
/// service only.
/// </summary>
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

    /// <summary>Identity tokens end with the program, so that a stored one asks for a new sign-in.</summary>
    public Task<AppleCredentialState?> GetCredentialState(string userId) =>
        Task.FromResult<AppleCredentialState?>(known.Contains(userId) ? AppleCredentialState.Authorized : AppleCredentialState.Revoked);

    private string Subject(string platform) => $"local-test-{platform}-{device.uniqueIdentifier[..8]}";
}
