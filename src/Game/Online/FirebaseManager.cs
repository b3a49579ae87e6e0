namespace Tolerance.Game.Online;

/// <summary>Starts push messaging and holds the analytics service.</summary>
public sealed class FirebaseManager : Singleton<FirebaseManager>
{
    public IPushMessaging? messaging;
    public IAnalytics analytics = new LocalAnalytics();

    public async Task Initialize()
    {
        if (messaging is null) return;
        NotificationManager.instance.InitializeFirebaseMessaging(messaging);
        if (await messaging.Start() is { } problem) Log.Error("Could not resolve all Firebase dependencies: " + problem);
        else Log.Info("Firebase Initialized");
    }
}
