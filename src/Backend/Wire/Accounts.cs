namespace Tolerance.Backend.Wire;

public abstract class LoginRequest
{
    public string TitleId { get; set; } = "";
    public bool? CreateAccount { get; set; }
}

public sealed class LoginWithCustomIDRequest : LoginRequest
{
    public string CustomId { get; set; } = "";
}

public sealed class LoginWithGooglePlayGamesServicesRequest : LoginRequest
{
    /// <summary>Single-use.</summary>
    public string ServerAuthCode { get; set; } = "";
}

public sealed class LoginWithAppleRequest : LoginRequest
{
    public string IdentityToken { get; set; } = "";
}

public sealed class LoginResult
{
    public string PlayFabId { get; set; } = "";
    public string SessionTicket { get; set; } = "";
    public bool NewlyCreated { get; set; }
    public DateTime? LastLoginTime { get; set; }
}

public sealed class LinkGooglePlayGamesServicesAccountRequest
{
    public string ServerAuthCode { get; set; } = "";

    /// <summary>True moves the identity from its current owner.</summary>
    public bool? ForceLink { get; set; }
}

public sealed class LinkAppleRequest
{
    public string IdentityToken { get; set; } = "";
    public bool? ForceLink { get; set; }
}

public sealed class UnlinkCustomIDRequest
{
    public string? CustomId { get; set; }
}

/// <summary>The result of operations that return no data.</summary>
public sealed class EmptyResult;

/// <summary>A null id means the caller.</summary>
public sealed class GetAccountInfoRequest
{
    public string? PlayFabId { get; set; }
}

public sealed class GetAccountInfoResult
{
    public UserAccountInfo? AccountInfo { get; set; }
}

public sealed class UserAccountInfo
{
    public string PlayFabId { get; set; } = "";
    public DateTime Created { get; set; }
    public UserTitleInfo TitleInfo { get; set; } = new();
    public UserGooglePlayGamesInfo? GooglePlayGamesInfo { get; set; }
    public UserAppleIdInfo? AppleAccountInfo { get; set; }
}

public sealed class UserTitleInfo
{
    public string? DisplayName { get; set; }
    public DateTime Created { get; set; }
    public DateTime? LastLogin { get; set; }
}

public sealed class UserGooglePlayGamesInfo
{
    public string GooglePlayGamesPlayerId { get; set; } = "";
    public string? GooglePlayGamesPlayerDisplayName { get; set; }
}

public sealed class UserAppleIdInfo
{
    public string AppleSubjectId { get; set; } = "";
}

public sealed class GetPlayerProfileRequest
{
    public string? PlayFabId { get; set; }
}

public sealed class GetPlayerProfileResult
{
    public PlayerProfile? PlayerProfile { get; set; }
}

public sealed class PlayerProfile
{
    public string PlayerId { get; set; } = "";
    public string? DisplayName { get; set; }
}

public sealed class UpdateUserTitleDisplayNameRequest
{
    public string DisplayName { get; set; } = "";
}

public sealed class UpdateUserTitleDisplayNameResult
{
    public string DisplayName { get; set; } = "";
}

public sealed class PushRegistrationRequest
{
    public string DeviceToken { get; set; } = "";
    public bool? SendPushNotificationConfirmation { get; set; }
    public string? ConfirmationMessage { get; set; }
}
