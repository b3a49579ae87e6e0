namespace Tolerance.Game.Online;

/// <summary>Notifications of a desktop machine: notices inside the game while it runs.</summary>
public sealed class InGameNotifications : ILocalNotifications
{
    private readonly Dictionary<string, DateTime> due = [];

    public bool isAllowed => true;
    public void RequestAuthorization() { }

    public void Send(NotificationData notification, DateTime fireTimeUtc)
    {
        due[notification.NotificationID] = fireTimeUtc;
        ShowWhenDue(notification, fireTimeUtc).Forget("A notification");
    }

    private async Task ShowWhenDue(NotificationData notification, DateTime fireTimeUtc)
    {
        await Wait.Until(() => Clock.UtcNow >= fireTimeUtc || due[notification.NotificationID] != fireTimeUtc);
        if (due[notification.NotificationID] == fireTimeUtc) PlayFabManager.instance.screen.ToggleSimplePopupUI(notification.Title);
    }
}
