namespace Tolerance.Game.Online;

/// <summary>The device's own notifications.</summary>
public interface ILocalNotifications
{
    bool isAllowed { get; }
    void AskForPermission();
    /// <summary>Shows a notification at a time. A later one with the same id takes its place.</summary>
    void Send(NotificationEntry notification, DateTime fireTimeUtc);
}

public sealed record PushMessage(string From, IReadOnlyDictionary<string, string>? Data = null, string? Title = null, string? Body = null);

/// <summary>Messages that the operator sends to players' devices.</summary>
public interface IPushMessaging
{
    event Action<string> TokenReceived;
    event Action<PushMessage> MessageReceived;
    /// <summary>Null if the service can be used, else why not.</summary>
    Task<string?> Start();
}

/// <summary>Notifications of a desktop machine: notices inside the game while it runs.</summary>
public sealed class InGameNotifications : ILocalNotifications
{
    private readonly Dictionary<string, DateTime> due = [];

    public bool isAllowed => true;
    public void AskForPermission() { }

    public void Send(NotificationEntry notification, DateTime fireTimeUtc)
    {
        due[notification.NotificationID] = fireTimeUtc;
        ShowWhenDue(notification, fireTimeUtc).Forget("A notification");
    }

    private async Task ShowWhenDue(NotificationEntry notification, DateTime fireTimeUtc)
    {
        await Wait.Until(() => Clock.UtcNow >= fireTimeUtc || due[notification.NotificationID] != fireTimeUtc);
        if (due[notification.NotificationID] == fireTimeUtc) PlayFabManager.instance.screen.ToggleSimplePopupUI(notification.Title);
    }
}

/// <summary>Stands in for push messages on a desktop machine: it has a token to register, and no message ever comes.</summary>
public sealed class LocalPushMessaging(IDevice device) : IPushMessaging
{
    public event Action<string>? TokenReceived;
    public event Action<PushMessage> MessageReceived { add { } remove { } }

    public Task<string?> Start()
    {
        TokenReceived?.Invoke("local-test-" + device.uniqueIdentifier[..8]);
        return Task.FromResult<string?>(null);
    }
}
