/*
 * Calls a method that is configured as text: a component type name, a method name and a list of
 * typed arguments. Initialize must run first; it finds the component beside the owner, turns the
 * parameters into boxed values and picks the method whose signature they fit. Invoke then only
 * replays that result, without searching again. If no component or method was found, Invoke does
 * nothing.
 */
using System.Reflection;

namespace VantorFPSRuntime.CoreModules.ValueTypes;

/// <summary>A call to a named method of a sibling component, with fixed arguments.</summary>
public sealed class CustomEvent
{
    /// <summary>One typed argument.</summary>
    public struct Parameter
    {
        public enum ParameterType { Float, Integer, Boolean, String, Vector3, Object }

        /// <summary>
        /// Selects which of the value fields counts. The others keep their contents, so switching
        /// the type back brings an earlier value back. A default Parameter is the float 0.
        /// </summary>
        private ParameterType parameterType;
        private float floatParameter;
        private int integerParameter;
        private bool booleanParameter;
        private string? stringParameter;
        private Vector3 vector3Parameter;
        private object? objectParameter;

        public readonly ParameterType GetParameterType() => parameterType;
        public void SetParameterType(ParameterType value) => parameterType = value;
        public readonly float GetFloatParameter() => floatParameter;
        public void SetFloatParameter(float value) => floatParameter = value;
        public readonly int GetIntegerParameter() => integerParameter;
        public void SetIntegerParameter(int value) => integerParameter = value;
        public readonly bool GetBoolParameter() => booleanParameter;
        public void SetBoolParameter(bool value) => booleanParameter = value;
        public readonly string? GetStringParameter() => stringParameter;
        public void SetStringParameter(string? value) => stringParameter = value;
        public readonly Vector3 GetVector3Parameter() => vector3Parameter;
        public void SetVector3Parameter(Vector3 value) => vector3Parameter = value;
        public readonly object? GetObjectParameter() => objectParameter;
        public void SetObjectParameter(object? value) => objectParameter = value;

        /// <summary>
        /// Boxes the selected field, so that Fits can compare its runtime type with the method's
        /// parameter. A null string becomes an empty one because null has no runtime type and would
        /// match no parameter.
        /// </summary>
        internal readonly object? Value => parameterType switch
        {
            ParameterType.Float => floatParameter,
            ParameterType.Integer => integerParameter,
            ParameterType.Boolean => booleanParameter,
            ParameterType.String => stringParameter ?? "",
            ParameterType.Vector3 => vector3Parameter,
            ParameterType.Object => objectParameter,
            _ => null,
        };

        /// <summary>Whether an argument can have this type: a basic value, a scene object, a component or an asset.</summary>
        public static bool IsValidType(Type? type) => type is not null && (type == typeof(float) || type == typeof(int) || type == typeof(bool)
            || type == typeof(string) || type == typeof(Vector3) || type == typeof(SceneObject)
            || type != typeof(Component) && typeof(Component).IsAssignableFrom(type) || type != typeof(IAsset) && typeof(IAsset).IsAssignableFrom(type));
    }

    public static readonly Parameter[] EmptyParameters = [];
    private static readonly object?[] EmptyObjectParameters = [];

    private string type = "", function = "";
    private Parameter[]? parameters = EmptyParameters;
    [NotCloned] private Component? eventTarget;
    [NotCloned] private MethodInvoker? callbackEvent;
    [NotCloned] private object?[]? eventParameters;

    public CustomEvent() { }
    public CustomEvent(string type, string function, params Parameter[]? parameters) =>
        (this.type, this.function, this.parameters) = (type, function, parameters);

    /// <summary>Resolves the component and the method. If a method is redeclared, the base-most declaration wins.</summary>
    public void Initialize(Component owner)
    {
        // Matches the simple type name without its namespace, against the component's class and
        // its base classes, so naming a base class finds a derived component. The first living
        // match wins.
        eventTarget = owner.sceneObject.Components.FirstOrDefault(c => c.IsAlive() && Ancestry(c.GetType()).Any(t => t.Name == type));
        if (eventTarget is null)
        {
            (parameters, eventParameters) = (EmptyParameters, EmptyObjectParameters);
            return;
        }
        // The values are captured here, once, and Invoke passes this array. A null parameter list
        // leaves it null, which Fits rejects even for a method without parameters.
        eventParameters = parameters?.Select(p => p.Value).ToArray();
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        // Walks from the derived class to its bases because GetMethods leaves out private methods
        // inherited from a base. Later matches overwrite earlier ones, which is how the base-most
        // declaration wins.
        foreach (Type level in Ancestry(eventTarget.GetType()))
            foreach (MethodInfo method in level.GetMethods(any))
                if (method.Name == function && Fits(method)) callbackEvent = MethodInvoker.Create(method);
    }

    private bool Fits(MethodInfo method)
    {
        ParameterInfo[] wanted = method.GetParameters();
        // Types must be identical, not merely assignable: an int does not fit a float parameter,
        // nor a derived component a base-typed one. A null object argument fits nothing.
        return eventParameters is { } given && given.Length == wanted.Length
            && given.Zip(wanted).All(pair => pair.First?.GetType() == pair.Second.ParameterType);
    }

    /// <summary>
    /// Yields the type itself first and object last; a null type yields nothing.
    /// </summary>
    private static IEnumerable<Type> Ancestry(Type? type)
    {
        for (; type is not null; type = type.BaseType) yield return type;
    }

    public void Invoke()
    {
        // The component may have been destroyed since Initialize, so it is checked on every call.
        if (eventTarget.IsAlive()) callbackEvent?.Invoke(eventTarget, eventParameters.AsSpan());
    }

    public static bool IsValidMethod(MethodInfo method) => method.ReturnType == typeof(void);
}
