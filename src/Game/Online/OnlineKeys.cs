namespace Tolerance.Game.Online;

/// <summary>Storage keys of the online code, for local preferences and for user data.</summary>
internal static class OnlineKeys
{
    // Local.
    public const string PlayerIdentifier = "PlayerIdentifier", GooglePlayIdentifier = "GooglePlayIdentifier", CustomId = "CustomId",
        LoginType = "LoginType", AppleUserId = "AppleID", AppleToken = "AppleToken", SaveGunCount = "saveGunCount",
        DailyClaimed = "DailyClaimed", IosAccount = "iOSAccount", GoogleAccount = "GooglePlayGamesAccount",
            SaleAvailable = "SaleAvailable", SaleItem = "SaleItem";

    public const string Quality = "qualitySettings", Music = "MusicSettings", Sound = "SoundSettings", Sensitivity = "SensitivitySettings";

    // User data. For keys shared with the service, see RecordKeys.
    public const string CurrentDevice = "currentDeviceID", DailyIndex = "DailyIndex", MenuData = "MenuData", EventGunData = "Event Gun Data";
}
