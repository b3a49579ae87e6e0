using System.Diagnostics;

namespace Tolerance.Game;

/// <summary>Opens web pages and mails in the player's own programs.</summary>
public static class Links
{
    /// <summary>How an address is opened; tests put their own in its place.</summary>
    public static Action<string> Opener { get; set; } = static address =>
    {
        using Process? opened = Process.Start(new ProcessStartInfo(address) { UseShellExecute = true });
    };

    /// <summary>Where no program opens it, the player gets the address to use himself.</summary>
    public static void Open(string address)
    {
        // Nothing but pages and mails: an address from outside must never start a program.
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
            UIManager.instance.ToggleSimplePopupUI("Nothing here opens it. The address is copied");
        }
    }
}
