namespace Tolerance.Game.Online;

/// <summary>The device's own notifications.</summary>
public interface ILocalNotifications
{
    bool isAllowed { get; }
    void RequestAuthorization();
    /// <summary>Shows a notification at a time. A later one with the same id takes its place.</summary>
    void Send(NotificationData notification, DateTime fireTimeUtc);
    /// <summary>Drops a notification that has not been shown yet.</summary>
    void Cancel(string notificationId);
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
