namespace Tolerance.Engine;

/// <summary>
/// An event that designed content can bind. Designed bindings are copied with their object and stay when code clears its own.
/// A designed binding names its receiver, so that a copy calls the copy's own nodes.
/// </summary>
public sealed class SceneEvent
{
    private readonly List<Binding> designed = [];
    [NotCloned] private Action? listeners;

    public void Bind<T>(T receiver, Action<T> call) where T : class => designed.Add(new Binding<T> { Receiver = receiver, Call = new(call) });
    public void AddListener(Action call) => listeners += call;
    public void RemoveAllListeners() => listeners = null;

    public void Invoke()
    {
        for (int i = 0; i < designed.Count; i++) designed[i].Invoke();
        listeners?.Invoke();
    }

    private abstract class Binding { public abstract void Invoke(); }
    private sealed class Binding<T> : Binding where T : class
    {
        public T Receiver = null!;
        public Shared<Action<T>> Call = null!;
        public override void Invoke()
        {
            if (Receiver is SceneObject { Destroyed: true } or Component { Destroyed: true }) return;
            Call.Value(Receiver);
        }
    }
}

/// <summary>An event that hands on a value. Only code binds it, so that copies start without listeners.</summary>
public class SceneEvent<TValue>
{
    [NotCloned] private Action<TValue>? listeners;

    public void AddListener(Action<TValue> call) => listeners += call;
    public void RemoveListener(Action<TValue> call) => listeners -= call;
    public void RemoveAllListeners() => listeners = null;
    public void Invoke(TValue value) => listeners?.Invoke(value);
}

/// <summary>Holds a value that copies of its holder share.</summary>
public sealed class Shared<T>(T value) : IAsset { public T Value { get; } = value; }
