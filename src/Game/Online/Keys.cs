namespace Tolerance.Game.Online;

/// <summary>The names under which the online side keeps things: on this machine, and with the player's account.</summary>
internal static class Keys
{
    // On this machine.
    public const string PlayerIdentifier = "PlayerIdentifier", GooglePlayIdentifier = "GooglePlayIdentifier", CustomId = "CustomId",
        LoginType = "LoginType", AppleUserId = "AppleID", AppleToken = "AppleToken", SaveGunCount = "saveGunCount",
        DailyClaimed = "DailyClaimed", IosAccount = "iOSAccount", GoogleAccount = "GooglePlayGamesAccount";

    /// <summary>What belongs to this machine, whoever plays on it.</summary>
    public static readonly string[] Settings = ["qualitySettings", "MusicSettings", "SoundSettings", "SensitivitySettings"];

    // With the account.
    public const string CurrentDevice = "currentDeviceID", FirstSharedBonus = "firstSharedBonus", FirstFreeVotes = "firstFreeVotesGot",
        FirstSupplyDrop = "firstSupplyDrop", EventUnlocked = "EventUnlocked", VoteBooster = "VoteBoostAvailable",
        DailyAvailable = "DailyAvailable", DailyIndex = "DailyIndex", MenuData = "MenuData", FreeCrate = "FreeCrate", Rack = "Rack_";
}
