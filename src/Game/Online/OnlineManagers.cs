using System.Data.Common;
using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>Composition root of the online code: creates the managers and connects them to a service and a device.</summary>
public static class OnlineManagers
{
    /// <summary>Opens the embedded service on a worker thread, as the disk takes its time. A failure shows when the value is read.</summary>
    /// <param name="seed">Seeds it, for deterministic runs.</param>
    public static Lazy<EmbeddedBackend> Open(string folder, int? seed = null)
    {
        var service = new Lazy<EmbeddedBackend>(() => new(folder, () => Clock.UtcNow, seed));
        _ = Jobs.Run(() => _ = service.Value);
        return service;
    }

    /// <summary>Creates the managers, using the hosted title if an id is given and otherwise the embedded service in the folder.</summary>
    /// <param name="service">The embedded service, if it is already being opened.</param>
    public static PlayFabManager Start(string folder, string? hostedTitle = null, int? seed = null, OnlineSettings? settings = null,
        Lazy<EmbeddedBackend>? service = null)
    {
        if (hostedTitle is not null)
            return Create(new BackendClient(new HttpTransport(hostedTitle), hostedTitle), new DesktopDevice(folder, needsNetwork: true), settings);
        try
        {
            return Create((service ?? Open(folder, seed)).Value, new DesktopDevice(folder, needsNetwork: false), settings);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or DbException)
        {
            PlayFabManager manager =
                Create(new EmbeddedBackend(folder, () => Clock.UtcNow, seed, inMemory: true), new DesktopDevice(folder, needsNetwork: false), settings);
            Log.Warning($"The store cannot be opened for writing: {exception.Message}");
            manager.savesNothing = true;
            manager.storeNotice = $"The game can't save to {folder}: the disk is full or the folder is read-only. "
                + "Your earlier progress is safe, but new progress will be lost when you quit.";
            return manager;
        }
    }

    /// <summary>Creates the managers for an embedded service, with local test identities for both platforms.</summary>
    public static PlayFabManager Create(EmbeddedBackend backend, IDevice device, OnlineSettings? settings = null)
    {
        PlayFabManager manager = Create(backend.Client, device, settings);
        var platforms = new LocalTestPlatforms(backend.SignIns, device);
        GooglePlayGamesManager.instance.platform = platforms;
        AppleSignInManager.instance.Initialize(platforms);
        backend.LogError = Log.Error;
        manager.storeNotice = backend.Notice;
        manager.faults = backend.Faults;
        return manager;
    }

    /// <summary>Creates the managers for any service.</summary>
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
