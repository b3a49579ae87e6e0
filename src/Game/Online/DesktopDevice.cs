using System.Net.NetworkInformation;
using System.Security.Cryptography;
using System.Text;

namespace Tolerance.Game.Online;

/// <summary>The desktop device. Secrets are stored in files that only the current user can read.</summary>
public sealed class DesktopDevice(string folder, bool needsNetwork) : IDevice
{
    private const string Identifier = "device";
    /// <summary>Secrets whose file can't be read or written stay in memory for this run, and the file stays as it is.</summary>
    private readonly Dictionary<string, string?> unsaved = [];

    /// <summary>Always true with the embedded service.</summary>
    public bool hasNetwork => !needsNetwork || NetworkInterface.GetIsNetworkAvailable();

    public string uniqueIdentifier
    {
        get
        {
            if (ReadSecret(Identifier) is { } known) return known;
            // A folder restored without this file still remembers the guest's login.
            string identifier = Preferences.GetString(OnlineKeys.PlayerIdentifier);
            if (identifier.Length == 0) identifier = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
            WriteSecret(Identifier, identifier);
            return identifier;
        }
    }

    public string? ReadSecret(string name)
    {
        if (unsaved.TryGetValue(name, out string? value)) return value;
        try { return File.Exists(FileOf(name)) && File.ReadAllText(FileOf(name)).Trim() is { Length: > 0 } secret ? secret : null; }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{FileOf(name)} cannot be read: {exception.Message}");
            return unsaved[name] = null;
        }
    }

    public void WriteSecret(string name, string? value)
    {
        try
        {
            if (unsaved.ContainsKey(name)) unsaved[name] = value;
            else WriteFile(name, value);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{FileOf(name)} cannot be written: {exception.Message}");
            unsaved[name] = value;
        }
    }

    private void WriteFile(string name, string? value)
    {
        if (value is null)
        {
            if (File.Exists(FileOf(name))) File.Delete(FileOf(name));
            return;
        }
        AtomicFile.Write(FileOf(name), stream => stream.Write(Encoding.UTF8.GetBytes(value)), ownerOnly: true);
    }

    private string FileOf(string name) => Path.Combine(folder, name + ".secret");
}
