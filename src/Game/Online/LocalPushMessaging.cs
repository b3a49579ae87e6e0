namespace Tolerance.Game.Online;

/// <summary>Desktop stub for push messaging: supplies a token but never delivers a message.</summary>
public sealed class LocalPushMessaging(IDevice device) : IPushMessaging
{
    public event Action<string> TokenReceived { add => value("local-test-" + device.uniqueIdentifier[..8]); remove { } }
    public event Action<PushMessage> MessageReceived { add { } remove { } }

    public Task<string?> Start() => Task.FromResult<string?>(null);
}
