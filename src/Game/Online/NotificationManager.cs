using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Reminds the player of what is waiting, and registers the device for push messages.</summary>
public sealed class NotificationManager : Singleton<NotificationManager>
{
    private const int RegistrationTries = 3;
    private const float SecondsBetweenTries = 0.5f;
    private const string SupplyDrop = "supply_drop", ContestEnd = "contest_end";

    public ILocalNotifications service = new InGameNotifications();
    private string? pushToken;

    protected override void Created() =>
        PlayFabManager.instance.loginTasks.Add(LoginStep.Push, nameof(RegisterForPush), RegisterForPush);

    protected override void Start()
    {
        foreach (NotificationData notification in GameTables.Shipped.Texts.Notifications)
            if (notification.NotificationID is not (SupplyDrop or ContestEnd)) SendNotification(notification);
        if (!service.isAllowed) service.RequestAuthorization();
    }

    /// <summary>Schedules a notification, counted from now.</summary>
    public void SendNotification(NotificationData notification)
    {
        Log.Info($"Notification {notification.CategoryID} scheduled in {notification.FireTimeInSeconds}s...");
        service.Send(notification, Clock.UtcNow.AddSeconds(notification.FireTimeInSeconds));
    }

    /// <summary>A supply drop was claimed: tells when the next one is ready.</summary>
    public void ScheduleSupplyBox() => SendNotification(Entry(SupplyDrop));

    /// <summary>A gun was entered in the contest: tells when it ends, to the whole second before.</summary>
    public void ScheduleContestEnd(TimeSpan untilEnd) => SendNotification(Entry(ContestEnd) with { FireTimeInSeconds = (int)untilEnd.TotalSeconds });

    /// <summary>Listens to push messages. Tokens are never logged.</summary>
    internal void InitializeFirebaseMessaging(IPushMessaging messaging)
    {
        messaging.TokenReceived += token => pushToken = token;
        messaging.MessageReceived += message =>
        {
            Log.Info("PlayFab: Received a new message from: " + message.From);
            foreach ((string key, string value) in message.Data ?? new Dictionary<string, string>()) Log.Info($"PlayFab data element: {key},{value}");
            if (message.Title is not null) Log.Info("PlayFab: Received a notification:");
        };
    }

    /// <summary>Tells the service where push messages reach the player. The login goes on whatever comes of it.</summary>
    internal async Task<bool> RegisterForPush()
    {
        for (int attempt = 1; attempt <= RegistrationTries; attempt++)
        {
            if (attempt > 1) await Wait.RealSeconds(SecondsBetweenTries);
            if (PlayFabManager.instance.session is not { } login) return false;
            Reply<EmptyResult> reply = await login.AndroidDevicePushNotificationRegistration(new()
            {
                DeviceToken = pushToken ?? "", ConfirmationMessage = "Push notifications registered successfully", SendPushNotificationConfirmation = true,
            });
            if (reply.Succeeded) return true;
            Log.Warning($"Attempt {attempt} failed: {reply.Error.Report()}");
        }
        return false;
    }

    private static NotificationData Entry(string id) => GameTables.Shipped.Texts.Notifications.First(entry => entry.NotificationID == id);
}
