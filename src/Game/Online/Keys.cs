namespace Tolerance.Game.Online;

/// <summary>The names under which the online side keeps things: on this machine, and with the player's account.</summary>
internal static class Keys
{
    // On this machine.
    public const string PlayerIdentifier = "PlayerIdentifier", GooglePlayIdentifier = "GooglePlayIdentifier", CustomId = "CustomId",
        LoginType = "LoginType", AppleUserId = "AppleID", AppleToken = "AppleToken", SaveGunCount = "saveGunCount",
        DailyClaimed = "DailyClaimed", IosAccount = "iOSAccount", GoogleAccount = "GooglePlayGamesAccount",
            SaleAvailable = "SaleAvailable", SaleItem = "SaleItem";

    public const string Quality = "qualitySettings", Music = "MusicSettings", Sound = "SoundSettings", Sensitivity = "SensitivitySettings";

    /// <summary>What belongs to this machine, whoever plays on it.</summary>
    public static readonly string[] Settings = [Quality, Music, Sound, Sensitivity];

    // With the account; the service knows others: see RecordKeys.
    public const string CurrentDevice = "currentDeviceID", DailyIndex = "DailyIndex", MenuData = "MenuData", EventGunData = "Event Gun Data";
}
