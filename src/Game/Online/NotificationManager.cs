/*
 * Handles two separate kinds of message: reminders scheduled on the device through the service
 * field, and push messages that arrive through an IPushMessaging. Created hooks into
 * PlayFabManager, which must therefore exist first, and Start schedules the reminders that depend
 * on no later event. A push token arrives by event, is kept in pushToken, and is sent to the
 * backend when the login reaches its Push step.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Schedules reminders and registers the device for push messages.</summary>
public sealed class NotificationManager : Singleton<NotificationManager>
{
    /// <summary>
    /// Counts the first try too, so a login spends at most two pauses, one second in all, besides
    /// the calls themselves.
    /// </summary>
    private const int RegistrationAttempts = 3;
    private const float RetryDelaySeconds = 0.5f;
    private const string SupplyDrop = "supply_drop", ContestEnd = "contest_end", DailyReward = "come_back";

    public ILocalNotifications service = new InGameNotifications(IsWaiting);
    /// <summary>The token for <see cref="PlayFabManager.RegisterForPushNotifications"/>, where a platform supplies one of its own.</summary>
    public string? deviceToken;
    /// <summary>
    /// Null until a token event arrives. RegisterForPush sends this one, not deviceToken.
    /// </summary>
    private string? pushToken;

    protected override void Created()
    {
        PlayFabManager.instance.loginTasks.Add(LoginStep.Push, nameof(RegisterForPush), RegisterForPush);
        // Only these two reminders are dropped at logout; those scheduled by Start remain.
        PlayFabManager.instance.LoggedOut += () =>
        {
            service.Cancel(SupplyDrop);
            CancelContestEnd();
        };
    }

    protected override void Start()
    {
        // The two excluded entries are scheduled on demand, by ScheduleSupplyBox and
        // ScheduleContestEnd.
        foreach (NotificationData notification in GameTables.Shipped.Texts.Notifications)
            if (notification.NotificationID is not (SupplyDrop or ContestEnd)) SendNotification(notification);
        RequestAuthorization();
    }

    /// <summary>Requests notification permission if needed, without waiting for the result.</summary>
    public void RequestAuthorization() { if (!service.isAllowed) service.RequestAuthorization(); }

    /// <summary>Schedules a notification, counted from now.</summary>
    public void SendNotification(NotificationData notification)
    {
        Log.Info($"Android notification {notification.CategoryID} scheduled in {notification.FireTimeInSeconds}s...");
        // The table holds a delay, the service takes a point in time: 3600 becomes one hour from
        // now in UTC.
        service.Send(notification, Clock.UtcNow.AddSeconds(notification.FireTimeInSeconds));
    }

    /// <summary>Schedules the reminder for the next supply drop.</summary>
    public void ScheduleSupplyBox() => SendNotification(Entry(SupplyDrop));

    /// <summary>Schedules the reminder for the contest's end, rounded down to whole seconds.</summary>
    public void ScheduleContestEnd(TimeSpan untilEnd) => SendNotification(Entry(ContestEnd) with { FireTimeInSeconds = (int)untilEnd.TotalSeconds });

    /// <summary>Drops that reminder once the player has seen the results.</summary>
    public void CancelContestEnd() => service.Cancel(ContestEnd);

    /// <summary>Listens to push messages. Tokens are never logged.</summary>
    internal void InitializeFirebaseMessaging(IPushMessaging messaging)
    {
        // Subscribing can raise the event at once, as LocalPushMessaging does, so pushToken may be
        // set before this line returns.
        messaging.TokenReceived += OnTokenReceived;
        messaging.MessageReceived += OnMessageReceived;
    }

    private void OnTokenReceived(string token)
    {
        Log.Info("PlayFab: Received a registration token");
        pushToken = token;
    }

    private static void OnMessageReceived(PushMessage message)
    {
        Log.Info($"PlayFab: Received a new message from: {message.From}");
        // Data may be null or empty, and a message can carry data, a title, both or neither, so
        // each is checked separately.
        if (message.Data is { Count: > 0 } data)
        {
            Log.Info("PlayFab: Received a message with data:");
            foreach ((string key, string value) in data) Log.Info($"PlayFab data element: {key},{value}");
        }
        if (message.Title is not null) Log.Info("PlayFab: Received a notification:");
    }

    /// <summary>Registers the push token with the service. A failure doesn't stop the login.</summary>
    internal async Task<bool> RegisterForPush()
    {
        Log.Info("firebase register for push");
        for (int attempt = 1; attempt <= RegistrationAttempts; attempt++)
        {
            // Waits only before the second and third attempts, so a first success costs no delay.
            if (attempt > 1) await Wait.RealSeconds(RetryDelaySeconds);
            // Read anew on each attempt, because the player may have signed out during the pause.
            if (PlayFabManager.instance.session is not { } login) return false;
            // Calls the session directly instead of going through Outbox, which would retry a
            // failing request without a fixed limit and show its status.
            Reply<EmptyResult> reply = await login.AndroidDevicePushNotificationRegistration(new()
            {
                DeviceToken = pushToken ?? "", ConfirmationMessage = "Push notifications registered successfully", SendPushNotificationConfirmation = true,
            });
            if (reply.Succeeded)
            {
                OnPfAndroidReg();
                return true;
            }
            OnPfFail(reply.Error);
            Log.Warning($"Attempt {attempt} failed: {reply.Error.Report()}");
        }
        // The login task is stored as a plain Func<Task>, so this result doesn't reach the login.
        return false;
    }

    private static void OnPfAndroidReg()
    {
        Log.Info("PlayFab: Push Registration Successful");
        Log.Info("android playfab register for push");
    }

    private static void OnPfFail(BackendError error)
    {
        Log.Info("android playfab registration failed");
        Log.Info($"PlayFab: api error: {error}");
    }

    /// <summary>
    /// True for every entry except the daily reward, which depends on whether a reward is waiting
    /// at the moment of the call. Static, because the field initializer of service passes it on.
    /// </summary>
    private static bool IsWaiting(NotificationData notification) => notification.NotificationID != DailyReward || PlayFabManager.instance.isDailyRewardWaiting;

    /// <summary>
    /// Throws an InvalidOperationException if the shipped table has no entry with this id, so both
    /// on-demand reminders need theirs.
    /// </summary>
    private static NotificationData Entry(string id) => GameTables.Shipped.Texts.Notifications.First(entry => entry.NotificationID == id);
}
