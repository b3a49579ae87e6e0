namespace Tolerance.Game.Online;

/// <summary>The operator's configuration of the online features.</summary>
public sealed record OnlineSettings
{
    /// <summary>The installed version, compared with the service's minimum.</summary>
    public string appVersion { get; init; } = "1.0.0";

    /// <summary>Lets every guest login use one fixed account, for tests.</summary>
    public bool testLogin { get; init; }
    public string testLoginCustomID { get; init; } = "";

    /// <summary>Uses the test weekly event instead of the public one.</summary>
    public bool weeklyEventTest { get; init; }

    /// <summary>The game's application id on the sign-in platforms.</summary>
    public string bundleIdentifier { get; init; } = "";
    /// <summary>Where Apple exchanges and revokes tokens; empty where no real Apple sign-in is used.</summary>
    public string appleTokenEndpoint { get; init; } = "";
    public string appleRevokeEndpoint { get; init; } = "";
}
