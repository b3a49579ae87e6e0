namespace Tolerance.Game.Online;

/// <summary>What the operator of the game sets for its online side.</summary>
public sealed record OnlineSettings
{
    /// <summary>The installed version, compared with the least one that the service accepts.</summary>
    public string appVersion { get; init; } = "1.0.0";

    /// <summary>Lets every guest login use one fixed account, for tests.</summary>
    public bool testLogin { get; init; }
    public string testLoginCustomID { get; init; } = "";

    /// <summary>Plays the weekly events of the test round instead of the public ones.</summary>
    public bool weeklyEventTest { get; init; }

    /// <summary>The game's name at the platforms.</summary>
    public string bundleIdentifier { get; init; } = "";
    /// <summary>Where Apple exchanges and revokes tokens; empty where no real Apple sign-in is used.</summary>
    public string appleTokenEndpoint { get; init; } = "";
    public string appleRevokeEndpoint { get; init; } = "";
}
