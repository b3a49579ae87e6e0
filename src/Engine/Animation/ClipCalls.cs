/*
 * Turns the operation named in a clip event into calls on the components that share the animator's
 * scene object. Send walks those components and asks Find for a delegate, which Find builds by
 * reflection on the first request for a type and name, then keeps in Known. Plain and WithArgument
 * build the delegates, so later events skip the reflection.
 */
using System.Reflection;

namespace Tolerance.Engine;

/// <summary>
/// Calls operations by name, as clips do: every public or own method of that name on the components beside the animator that takes nothing, or
/// the clip's argument, or the weight with which the clip is playing.
/// </summary>
internal static class ClipCalls
{
    /// <summary>
    /// A null value records that the type has no matching method, so a miss isn't searched for
    /// again.
    /// </summary>
    private static readonly Dictionary<(Type, string), Action<Component, ClipEvent, float>?> Known = [];

    public static void Send(Animator animator, ClipEvent call, float weight)
    {
        bool heard = false;
        SceneObject target = animator.sceneObject;
        for (int i = 0; i < target.Components.Count; i++)
        {
            Component component = target.Components[i];
            if (!component.IsAlive() || Find(component.GetType(), call.operation) is not { } operation) continue;
            // Set before the call, so an operation that throws is logged as a failure but not also
            // as unknown.
            heard = true;
            try { operation(component, call, weight); } catch (Exception e) { Log.Failure(component, call.operation, e); }
        }
        if (!heard) Log.Warning($"{animator.name}: a clip calls {call.operation}, which no component beside the animator knows");
    }

    private static Action<Component, ClipEvent, float>? Find(Type type, string operation)
    {
        if (Known.TryGetValue((type, operation), out var known)) return known;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        // Overloads with two or more parameters are passed over, and private methods declared in a
        // base class aren't returned.
        MethodInfo? method = type.GetMethods(own).FirstOrDefault(m => m.Name == operation && m.GetParameters().Length <= 1);
        return Known[(type, operation)] = method is null ? null : (Action<Component, ClipEvent, float>)typeof(ClipCalls)
            .GetMethod(method.GetParameters().Length == 0 ? nameof(Plain) : nameof(WithArgument), BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod([type, .. method.GetParameters().Select(p => p.ParameterType)]).Invoke(null, [method])!;
    }

    private static Action<Component, ClipEvent, float> Plain<T>(MethodInfo method) where T : Component
    {
        // The delegate is not bound to an instance, so one serves all components of type T.
        var call = method.CreateDelegate<Action<T>>();
        return (component, _, _) => call((T)component);
    }

    private static Action<Component, ClipEvent, float> WithArgument<T, TArgument>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, TArgument>>();
        return (component, what, weight) =>
        {
            // The clip's argument goes first. A null one matches no type, so a float parameter
            // then receives the weight, such as 0.25, while a string parameter only gets the
            // warning.
            if (what.argument is TArgument argument) call((T)component, argument);
            else if (weight is TArgument share) call((T)component, share);
            else Log.Warning($"{component.name}: {method.Name} wants another argument than its clip gives");
        };
    }
}
