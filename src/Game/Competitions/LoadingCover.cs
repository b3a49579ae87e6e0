namespace Tolerance.Game;

/// <summary>Keeps a page under the loading screen until its data has been read, so that nothing outdated can be clicked.</summary>
internal static class LoadingCover
{
    /// <summary>Without a connection, the player must still be able to leave.</summary>
    private const float MaxSeconds = 10;

    public static async Task Until(Task read)
    {
        UIManager.instance.ToggleLoadingScreen(true);
        await Task.WhenAny(read, Wait.Seconds(MaxSeconds));
        UIManager.instance.ToggleLoadingScreen(false);
        await read;
    }
}
