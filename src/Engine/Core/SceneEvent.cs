namespace Tolerance.Engine;

/// <summary>
/// An event with persistent bindings as well as runtime listeners. Bindings are cloned with their object and survive RemoveAllListeners. Each stores its
/// receiver, so that a clone calls its own components.
/// </summary>
public sealed class SceneEvent
{
    private readonly List<Binding> bindings = [];
    [NotCloned] private Action? listeners;

    public void Bind<T>(T receiver, Action<T> call) where T : class => bindings.Add(new Binding<T> { Receiver = receiver, Call = new(call) });
    /// <summary>Clones start without listeners: a template needs <see cref="Bind"/>.</summary>
    public void AddListener(Action call) => listeners += call;
    public void RemoveAllListeners() => listeners = null;

    public void Invoke()
    {
        for (int i = 0; i < bindings.Count; i++) bindings[i].Invoke();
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

/// <summary>An event with a value. It has runtime listeners only, so clones start without any.</summary>
public class SceneEvent<TValue>
{
    [NotCloned] private Action<TValue>? listeners;

    public void AddListener(Action<TValue> call) => listeners += call;
    public void RemoveListener(Action<TValue> call) => listeners -= call;
    public void RemoveAllListeners() => listeners = null;
    public void Invoke(TValue value) => listeners?.Invoke(value);
}

/// <summary>Wraps a value so that clones share it.</summary>
public sealed class Shared<T>(T value) : IAsset { public T Value { get; } = value; }
