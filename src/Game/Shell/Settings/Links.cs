using System.Diagnostics;

namespace Tolerance.Game;

/// <summary>Opens web and mailto links in the system's default apps.</summary>
public static class Links
{
    /// <summary>Opens a URL; tests replace it.</summary>
    public static Action<string> Opener { get; set; } = static address =>
    {
        using Process? opened = Process.Start(new ProcessStartInfo(address) { UseShellExecute = true });
    };

    /// <summary>If no app can open the link, it is copied to the clipboard.</summary>
    public static void Open(string address)
    {
        // Web and mail schemes only: a URL from the backend must never launch a program.
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Warning($"Can't open \"{address}\"");
            UIManager.instance.ToggleSimplePopupUI("This page can't be opened");
            return;
        }
        try { Opener(uri.AbsoluteUri); }
        catch (Exception e)
        {
            Log.Warning($"Can't open {address}: {e.Message}");
            Clipboard.text = uri.Scheme == Uri.UriSchemeMailto ? uri.UserInfo + "@" + uri.Host : uri.AbsoluteUri;
            UIManager.instance.ToggleSimplePopupUI("Couldn't open the link. Address copied to clipboard");
        }
    }
}
