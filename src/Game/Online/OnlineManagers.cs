using System.Data.Common;
using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>Puts the online side together: its managers, the service they speak to and the machine they run on.</summary>
public static class OnlineManagers
{
    /// <summary>
    /// Makes the managers for the running program. Accounts live in the folder, or, where an operator hosts the game, at the title
    /// with that id.
    /// </summary>
    /// <param name="seed">Fixes the embedded service's chance, for runs that must repeat.</param>
    public static PlayFabManager Start(string folder, string? hostedTitle = null, int? seed = null, OnlineSettings? settings = null)
    {
        if (hostedTitle is not null)
            return Create(new BackendClient(new HttpTransport(hostedTitle), hostedTitle), new DesktopDevice(folder, needsNetwork: true), settings);
        try
        {
            return StartEmbedded(inMemory: false);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or DbException)
        {
            PlayFabManager manager = StartEmbedded(inMemory: true);
            Log.Warning($"The store cannot be opened for writing: {fault.Message}");
            manager.storeNotice = $"The game can't save to {folder}: the disk is full or the folder is read-only. "
                + "Your earlier progress is safe, but what you do now will be lost when you quit.";
            return manager;
        }

        PlayFabManager StartEmbedded(bool inMemory) =>
            Create(new EmbeddedBackend(folder, () => Clock.UtcNow, seed, inMemory), new DesktopDevice(folder, needsNetwork: false), settings);
    }

    /// <summary>Makes the managers for a service inside the game, with the local test identities of both platforms.</summary>
    public static PlayFabManager Create(EmbeddedBackend backend, IDevice device, OnlineSettings? settings = null)
    {
        PlayFabManager manager = Create(backend.Client, device, settings);
        var platforms = new LocalTestPlatforms(backend.SignIns, device);
        GooglePlayGamesManager.instance.platform = platforms;
        AppleSignInManager.instance.platform = platforms;
        backend.Report = Log.Error;
        manager.storeNotice = backend.Notice;
        manager.faults = backend.Faults;
        return manager;
    }

    /// <summary>Makes the managers for any service.</summary>
    public static PlayFabManager Create(BackendClient client, IDevice device, OnlineSettings? settings = null)
    {
        var manager = Make<PlayFabManager>();
        manager.Connect(client, device, settings);
        Make<PlayerDataManager>();
        Make<SessionManager>();
        Make<NewPlayerCreation>();
        Make<GooglePlayGamesManager>();
        Make<AppleSignInManager>();
        Make<NotificationManager>();
        Make<FirebaseManager>().messaging = new LocalPushMessaging(device);
        return manager;
    }

    private static T Make<T>() where T : Component, new() => new SceneObject(typeof(T).Name).AddComponent<T>();
}
