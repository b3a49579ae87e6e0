namespace Tolerance.Game.Online;

/// <summary>Desktop notifications: in-game toasts, shown only while the game runs.</summary>
/// <param name="isRelevant">Checked when a notification is due; false drops it.</param>
public sealed class InGameNotifications(Func<NotificationData, bool> isRelevant) : ILocalNotifications
{
    private readonly Dictionary<string, DateTime> due = [];

    public bool isAllowed => true;
    public void RequestAuthorization() { }

    public void Send(NotificationData notification, DateTime fireTimeUtc)
    {
        due[notification.NotificationID] = fireTimeUtc;
        ShowWhenDue(notification, fireTimeUtc).Forget("A notification");
    }

    public void Cancel(string notificationId) => due.Remove(notificationId);

    private async Task ShowWhenDue(NotificationData notification, DateTime fireTimeUtc)
    {
        await Wait.Until(() => Clock.UtcNow >= fireTimeUtc || !IsScheduled());
        if (!IsScheduled()) return;
        Cancel(notification.NotificationID);
        if (isRelevant(notification)) PlayFabManager.instance.screen.ToggleSimplePopupUI(notification.Title);

        bool IsScheduled() => due.GetValueOrDefault(notification.NotificationID) == fireTimeUtc;
    }
}
