namespace Tolerance.Game;

/// <summary>Keeps a page under the loading screen until its data has been read, so that nothing outdated can be clicked.</summary>
internal static class LoadingCover
{
    public static async Task Until(Task read)
    {
        UIManager.instance.ToggleLoadingScreen(true);
        try { await read; }
        finally { UIManager.instance.ToggleLoadingScreen(false); }
    }
}
