/*
 * Subscribes callbacks to component events that are known by name at run time. The three event
 * classes hold the target, the name and any fixed arguments, and RegisterCallback hands them to
 * EventBinding.Register with a wrapper around the callback. Register finds the event by reflection
 * and attaches an Adapter, whose Take overloads drop what the event sends and run the wrapper.
 * Target and name must be set before registering, as later changes do not move an existing
 * subscription.
 */
using System.Reflection;

namespace VantorFPSRuntime.CoreModules.ValueTypes;

/// <summary>Binds a callback to a component's event by name.</summary>
public class CallbackEvent
{
    private Component? target;
    private string eventName = "";

    public Component? GetTarget() => target;
    public void SetTarget(Component? value) => target = value;
    public string GetEventName() => eventName;
    public void SetEventName(string value) => eventName = value;
    public void Bind(Component source, string name) => (target, eventName) = (source, name);

    /// <summary>
    /// The callback's own target is passed as the owner, so a component's method is skipped once
    /// that component is no longer alive. Registering twice subscribes twice.
    /// </summary>
    public void RegisterCallback(Action? callback) => EventBinding.Register(target, eventName, publicOnly: false, callback?.Target, () => callback?.Invoke());
}

/// <summary>Binds a callback with a fixed argument. Finds public events only.</summary>
public class CallbackEvent<TArg>
{
    private Component? target;
    private string eventName = "";
    private TArg arg = default!;

    public Component? GetTarget() => target;
    public void SetTarget(Component? value) => target = value;
    public string GetEventName() => eventName;
    public void SetEventName(string value) => eventName = value;
    public TArg GetArg() => arg;
    public void SetArg(TArg value) => arg = value;
    public void Bind(Component source, string name, TArg value) => (target, eventName, arg) = (source, name, value);

    /// <summary>
    /// The lambda reads arg when the event fires, so a later SetArg changes what an existing
    /// subscription passes.
    /// </summary>
    public void RegisterCallback(Action<TArg>? callback) =>
        EventBinding.Register(target, eventName, publicOnly: true, callback?.Target, () => callback?.Invoke(arg));
}

public class CallbackEvent<TArg1, TArg2>
{
    private Component? target;
    private string eventName = "";
    private TArg1 arg1 = default!;
    private TArg2 arg2 = default!;

    public Component? GetTarget() => target;
    public void SetTarget(Component? value) => target = value;
    public string GetEventName() => eventName;
    public void SetEventName(string value) => eventName = value;
    public TArg1 GetArg1() => arg1;
    public void SetArg1(TArg1 value) => arg1 = value;
    public TArg2 GetArg2() => arg2;
    public void SetArg2(TArg2 value) => arg2 = value;
    public void Bind(Component source, string name, TArg1 first, TArg2 second) => (target, eventName, arg1, arg2) = (source, name, first, second);

    /// <summary>
    /// As with one argument, arg1 and arg2 are read when the event fires, not when the callback is
    /// registered.
    /// </summary>
    public void RegisterCallback(Action<TArg1, TArg2>? callback) =>
        EventBinding.Register(target, eventName, publicOnly: false, callback?.Target, () => callback?.Invoke(arg1, arg2));
}

/// <summary>Subscribes to events by name and discards their arguments. A destroyed owner is no longer called.</summary>
internal static class EventBinding
{
    private sealed class Adapter(object? owner, Action call)
    {
        /// <summary>
        /// An owner that is not a Component, such as null for a static method, has no lifetime to
        /// check, so the call runs.
        /// </summary>
        private void Run() { if (owner is not Component component || component.IsAlive()) call(); }
        public void Take() => Run();
        /// <summary>
        /// The type parameters let the delegate match the event's exact types. A parameter of type
        /// object would not do for value types such as int, which have no delegate variance.
        /// </summary>
        public void Take<T1>(T1 _) => Run();
        public void Take<T1, T2>(T1 _, T2 __) => Run();
        public void Take<T1, T2, T3>(T1 _, T2 __, T3 ___) => Run();
    }

    public static void Register(Component? target, string name, bool publicOnly, object? owner, Action call)
    {
        if (!target.IsAlive()) return;
        var adapter = new Adapter(owner, call);
        foreach (EventInfo found in target.GetType().GetEvents(BindingFlags.Instance | BindingFlags.Public | (publicOnly ? 0 : BindingFlags.NonPublic)))
        {
            if (found.Name != name) continue;
            MethodInfo signature = found.EventHandlerType!.GetMethod("Invoke")!;
            Type[] parameterTypes = [.. signature.GetParameters().Select(p => p.ParameterType)];
            // Events that return a value are queries, not notifications.
            if (parameterTypes.Length > 3 || signature.ReturnType != typeof(void)) continue;
            // Picks the overload by parameter count and then closes it over the event's types: an
            // event sending an int and a string gets the two-parameter Take for int and string.
            MethodInfo take = typeof(Adapter).GetMethods().First(m => m.Name == nameof(Adapter.Take) && m.GetParameters().Length == parameterTypes.Length);
            if (parameterTypes.Length > 0) take = take.MakeGenericMethod(parameterTypes);
            // The add accessor is invoked directly because EventInfo.AddEventHandler throws when
            // that accessor is not public.
            found.GetAddMethod(nonPublic: true)!.Invoke(target, [take.CreateDelegate(found.EventHandlerType, adapter)]);
        }
    }
}
