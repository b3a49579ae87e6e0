namespace Tolerance.Game.Online;

/// <summary>The sign-in of Google Play Games.</summary>
public interface IGooglePlayGames
{
    bool isAuthenticated { get; }
    /// <summary>Asks the player to sign in; false if that failed or is not finished yet.</summary>
    Task<bool> Authenticate();
    /// <summary>A single-use auth code for the service, or null.</summary>
    Task<string?> RequestServerSideAccess();
}

public sealed record AppleCredential(string UserId, string IdentityToken);

public enum AppleCredentialState { Authorized, Revoked, NotFound, Transferred }

/// <summary>Sign in with Apple.</summary>
public interface IAppleId
{
    /// <summary>Asks the player to sign in; null if that failed.</summary>
    Task<AppleCredential?> LoginWithAppleId();
    /// <summary>Whether an earlier sign-in is still valid; null if unknown.</summary>
    Task<AppleCredentialState?> GetCredentialState(string userId);
}
