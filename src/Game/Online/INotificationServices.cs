namespace Tolerance.Game.Online;

/// <summary>Local device notifications.</summary>
public interface ILocalNotifications
{
    bool isAllowed { get; }
    void RequestAuthorization();
    /// <summary>Schedules a notification, replacing any with the same id.</summary>
    void Send(NotificationData notification, DateTime fireTimeUtc);
    /// <summary>Drops a notification that has not been shown yet.</summary>
    void Cancel(string notificationId);
}

public sealed record PushMessage(string From, IReadOnlyDictionary<string, string>? Data = null, string? Title = null, string? Body = null);

/// <summary>Messages that the operator sends to players' devices.</summary>
public interface IPushMessaging
{
    /// <summary>A new listener receives the current token too.</summary>
    event Action<string> TokenReceived;
    event Action<PushMessage> MessageReceived;
    /// <summary>Returns null on success, otherwise the error.</summary>
    Task<string?> Start();
}
