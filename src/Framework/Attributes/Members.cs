/*
 * Attributes for buttons, defaults, icons, callbacks, grouping and labels, which do nothing but
 * store their arguments. Constructor arguments land in read-only members, while the settable
 * properties are optional named arguments. Members and groups are referred to by plain strings, so
 * the compiler doesn't notice when one is renamed.
 */
namespace VantorFPSRuntime.Attributes;

public sealed class ButtonAttribute(string lable = "", string style = "Button", float height = 20) : VantorBaseAttribute
{
    public readonly string lable = lable, style = style;
    public readonly float height = height;
}
public sealed class DefaultStringAttribute(string property, string defaultValue) : VantorBaseAttribute
{
    /// <summary>
    /// Reads the constructor parameter directly, which the class keeps without a declared field.
    /// </summary>
    public string Property => property;
    public string DefaultValue => defaultValue;
}
public sealed class ReferenceContent(string name, string path) : VantorBaseAttribute
{
    public readonly string name = name, path = path;
    public bool Hided { get; set; }
}
public sealed class ComponentIcon(string name) : VantorBaseAttribute { public readonly string name = name; }
public sealed class HideScriptFieldAttribute : VantorBaseAttribute;
public sealed class OnChangeCallbackAttribute(string callback) : VantorBaseAttribute { public readonly string callback = callback; }
public sealed class ButtonHorizontalGroupAttribute(string name) : VantorBaseAttribute { public readonly string name = name; }
/// <summary>
/// Without an argument the state is Play | Pause, that is 3, which leaves out the editor state.
/// </summary>
public sealed class ReadOnlyAttribute(EditorState state = EditorState.Play | EditorState.Pause) : VantorBaseAttribute
{
    public readonly EditorState state = state;
}

public sealed class FoldoutAttribute(string name) : LayoutAttribute(name) { public string Style { get; set; } = ""; }
public sealed class GroupAttribute(string name) : LayoutAttribute(name);
/// <summary>
/// The name goes to the base class, as with the other layout attributes; only the title is kept
/// here.
/// </summary>
public sealed class TabGroupAttribute(string name, string title) : LayoutAttribute(name) { public readonly string title = title; }

public sealed class HideLabelAttribute : PropertyLabelAttribute;
public sealed class LabelAttribute(string name) : PropertyLabelAttribute { public readonly string name = name; }
