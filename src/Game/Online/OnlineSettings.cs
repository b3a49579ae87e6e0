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
}
