using Tolerance.Backend.Server;

namespace Tolerance.Game.Online;

/// <summary>The sign-in of Google Play Games.</summary>
public interface IGooglePlayGames
{
    bool isAuthenticated { get; }
    /// <summary>Asks the player to sign in; false if that failed or is not finished yet.</summary>
    Task<bool> Authenticate();
    /// <summary>A code that the service can redeem once, or none.</summary>
    Task<string?> RequestServerSideAccess();
}

public sealed record AppleCredential(string UserId, string IdentityToken);

public enum AppleCredentialState { Authorized, Revoked, NotFound, Transferred }

/// <summary>Sign in with Apple.</summary>
public interface IAppleId
{
    /// <summary>Asks the player to sign in; null if that failed.</summary>
    Task<AppleCredential?> LoginWithAppleId();
    /// <summary>Whether an earlier sign-in still counts; null if Apple does not say.</summary>
    Task<AppleCredentialState?> GetCredentialState(string userId);
}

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
