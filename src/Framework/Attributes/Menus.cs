namespace VantorFPSRuntime.Attributes;

// Display names and menu paths of behaviours, conditions and health effects.

[AttributeUsage(AttributeTargets.Class)]
public sealed class AIBehaviourMenuAttribute(string name, string path) : Attribute
{
    public string Name { get; } = name;
    public string Path { get; } = path;
    public bool Hide { get; set; }
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class ConditionMenuAttribute(string name, string path) : Attribute
{
    public string Name { get; } = name;
    public string Path { get; } = path;
    public string Description { get; set; } = "";
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class HealthFunctionMenuAttribute(string name, string path) : Attribute
{
    public string Name { get; } = name;
    public string Path { get; } = path;
}

/// <summary>Names the kind of AI controller that a behaviour or condition works with.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class AICoreSupportAttribute(Type target) : Attribute
{
    public Type target { get; } = target;
}
