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
    public void RemoveListener(Action call) => listeners -= call;
    public void RemoveAllListeners() => listeners = null;
    public bool HasListeners => listeners is not null || designed.Count > 0;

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

/// <summary>The same with a value.</summary>
public class SceneEvent<TValue>
{
    [NotCloned] private Action<TValue>? listeners;
    private readonly List<Binding> designed = [];

    public void Bind<T>(T receiver, Action<T, TValue> call) where T : class => designed.Add(new Binding<T> { Receiver = receiver, Call = new(call) });
    public void AddListener(Action<TValue> call) => listeners += call;
    public void RemoveListener(Action<TValue> call) => listeners -= call;
    public void RemoveAllListeners() => listeners = null;

    public void Invoke(TValue value)
    {
        for (int i = 0; i < designed.Count; i++) designed[i].Invoke(value);
        listeners?.Invoke(value);
    }

    private abstract class Binding { public abstract void Invoke(TValue value); }
    private sealed class Binding<T> : Binding where T : class
    {
        public T Receiver = null!;
        public Shared<Action<T, TValue>> Call = null!;
        public override void Invoke(TValue value)
        {
            if (Receiver is SceneObject { Destroyed: true } or Component { Destroyed: true }) return;
            Call.Value(Receiver, value);
        }
    }
}

/// <summary>Holds a value that copies of its holder share.</summary>
public sealed class Shared<T>(T value) : IAsset { public T Value { get; } = value; }
