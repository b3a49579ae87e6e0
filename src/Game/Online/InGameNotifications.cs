using System.Globalization;

namespace Tolerance.Game.Online;

/// <summary>Desktop notifications: notices in the menu. What falls due elsewhere, or while the game is closed, is shown there next.</summary>
public sealed class InGameNotifications : ILocalNotifications
{
    private const string DueKey = "NotificationDue_";
    /// <summary>Longer than a toast stays.</summary>
    private const float SecondsApart = 6;
    private readonly Func<NotificationData, bool> isRelevant;
    private readonly Dictionary<string, DateTime> due = [];
    private double nextShow;

    /// <param name="isRelevant">Checked when a notification is due; false drops it.</param>
    public InGameNotifications(Func<NotificationData, bool> isRelevant)
    {
        this.isRelevant = isRelevant;
        foreach (NotificationData notification in GameTables.Shipped.Texts.Notifications)
            if (Preferences.GetString(DueKey + notification.NotificationID) is { Length: > 0 } stored) Send(notification, RecordDates.Utc(stored));
    }

    public bool isAllowed => true;
    public void RequestAuthorization() { }

    public void Send(NotificationData notification, DateTime fireTimeUtc)
    {
        due[notification.NotificationID] = fireTimeUtc;
        Preferences.SetString(DueKey + notification.NotificationID, fireTimeUtc.ToString("O", CultureInfo.InvariantCulture));
        Preferences.Save();
        ShowWhenDue(notification, fireTimeUtc).Forget("A notification");
    }

    public void Cancel(string notificationId)
    {
        due.Remove(notificationId);
        Preferences.DeleteKey(DueKey + notificationId);
        Preferences.Save();
    }

    private async Task ShowWhenDue(NotificationData notification, DateTime fireTimeUtc)
    {
        // Several may be due at once: each waits for the one before.
        while (IsScheduled() && !CanShow()) await Wait.Until(() => !IsScheduled() || CanShow());
        if (!IsScheduled()) return;
        Cancel(notification.NotificationID);
        if (!isRelevant(notification)) return;
        nextShow = Time.unscaledTimeAsDouble + SecondsApart;
        PlayFabManager.instance.screen.ShowNotification(notification.Title, notification.Body);

        bool CanShow() => Clock.UtcNow >= fireTimeUtc && Time.unscaledTimeAsDouble >= nextShow && PlayFabManager.instance.custom
            && !PlayFabManager.instance.screen.isBusy;
        bool IsScheduled() => due.GetValueOrDefault(notification.NotificationID) == fireTimeUtc;
    }
}
