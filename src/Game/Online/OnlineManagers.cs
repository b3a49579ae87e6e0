using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>Puts the online side together: its managers, the service they speak to and the machine they run on.</summary>
public static class OnlineManagers
{
    /// <summary>Makes the managers for a service inside the game, with the local test identities of both platforms.</summary>
    public static PlayFabManager Create(EmbeddedBackend backend, IDevice device, OnlineSettings? settings = null)
    {
        PlayFabManager manager = Create(backend.Client, device, settings);
        var platforms = new LocalTestPlatforms(backend.SignIns, device);
        GooglePlayGamesManager.instance.platform = platforms;
        AppleSignInManager.instance.platform = platforms;
        if (backend.Notice is not null) Log.Warning(backend.Notice);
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
