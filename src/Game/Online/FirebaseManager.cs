/*
 * Initialize starts the push service that was assigned to messaging beforehand and hands it to the
 * NotificationManager only if Start reports no problem; without a service it returns silently, and
 * analytics is unaffected either way.
 */
namespace Tolerance.Game.Online;

/// <summary>Starts push messaging and holds the analytics service.</summary>
public sealed class FirebaseManager : Singleton<FirebaseManager>
{
    public IPushMessaging? messaging;
    public IAnalytics analytics = new LocalAnalytics();

    public async Task Initialize()
    {
        if (messaging is null) return;
        if (await messaging.Start() is { } problem)
        {
            Log.Error("Could not resolve all Firebase dependencies: " + problem);
            return;
        }
        Log.Info("Firebase Initialized");
        NotificationManager.instance.InitializeFirebaseMessaging(messaging);
    }
}
