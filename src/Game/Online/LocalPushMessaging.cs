namespace Tolerance.Game.Online;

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
