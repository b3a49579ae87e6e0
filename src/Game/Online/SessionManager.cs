using System.Security.Cryptography;
using System.Text;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Enforces one active device per account: each login writes its device to the account, and a device that finds another one there logs out.</summary>
public sealed class SessionManager : Singleton<SessionManager>
{
    private bool registered;

    /// <summary>A hash, because the identifier itself opens the guest's account.</summary>
    private static string DeviceId => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(PlayFabManager.instance.device.uniqueIdentifier)));

    /// <summary>Makes this device the account's active one.</summary>
    internal async Task Register() => registered = await PlayFabManager.instance.UpdateUserData(OnlineKeys.CurrentDevice, DeviceId);

    /// <summary>Whether this device is still the account's active one. A failed request says nothing about that and counts as yes.</summary>
    public async Task<bool> CheckAndHandleActiveSessions()
    {
        if (!registered) await Register(); // the login could not write it, so the account still names an earlier device
        return !registered || await GetOrCreateSessionIdentifier() is not { } active || active == DeviceId;
    }

    /// <summary>The account's active device; null if it can't be read.</summary>
    private static async Task<string?> GetOrCreateSessionIdentifier()
    {
        if (PlayFabManager.instance.session is not { } login) return null;
        Reply<GetUserDataResult> reply = await login.GetUserData(null, OnlineKeys.CurrentDevice);
        if (!reply.Succeeded) Log.Warning("Failed to get session identifier: " + reply.Error.Message);
        return reply.Succeeded ? reply.Result.Data.GetValueOrDefault(OnlineKeys.CurrentDevice)?.Value ?? DeviceId : null;
    }
}
