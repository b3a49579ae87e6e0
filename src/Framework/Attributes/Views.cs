/*
 * Attributes that describe how a field is to be presented: as a list, path, slider, dropdown or
 * custom view. Most options are settable properties, because an attribute can take those as named
 * arguments and leave the others at their defaults. Callbacks and data sources are given as member
 * names in strings, so renaming such a member means changing the string too.
 */
namespace VantorFPSRuntime.Attributes;

public sealed class ArrayAttribute : ViewAttribute
{
    /// <summary>
    /// The parts in braces are plain text here; no code in this class replaces them.
    /// </summary>
    public const string DefaultElementLabelFormat = "Element {niceIndex}", DefaultCountLabelFormat = "{count} Elements";
    public string ElementLabel { get; set; } = DefaultElementLabelFormat;
    public string CountLabel { get; set; } = DefaultCountLabelFormat;
    public string GetElementLabelCallback { get; set; } = "";
}
public sealed class AssetSelecterAttribute : ViewAttribute
{
    /// <summary>
    /// Null unless given; a type can be passed as typeof(...).
    /// </summary>
    public Type? AssetType { get; set; }
    public string Path { get; set; } = "Assets";
    /// <summary>
    /// Subfolders are included unless TopDirectoryOnly is given.
    /// </summary>
    public SearchOption Search { get; set; } = SearchOption.AllDirectories;
}
/// <summary>
/// Names up to three members, for setup, drawing and height. Each can be set without the others.
/// </summary>
public sealed class CustomViewAttribute : ViewAttribute
{
    public string ViewInitialization { get; set; } = "";
    public string ViewGUI { get; set; } = "";
    public string ViewHeight { get; set; } = "";
}
public sealed class DropdownReferenceAttribute : ViewAttribute { public bool FoldoutToggle { get; set; } = true; }
public sealed class FilePathAttribute : ViewAttribute
{
    public string Title { get; set; } = "Choose file...";
    public string Directory { get; set; } = "";
    public string Extension { get; set; } = "";
    /// <summary>
    /// False by default, here and for folders, so a relative path has to be asked for.
    /// </summary>
    public bool RelativePath { get; set; }
}
public sealed class FolderPathAttribute : ViewAttribute
{
    public string Title { get; set; } = "Choose folder...";
    public string Folder { get; set; } = "";
    public string DefaultName { get; set; } = "";
    public bool RelativePath { get; set; }
}
public sealed class HideExpandButtonAttribute : ViewAttribute;
/// <summary>
/// Takes both limits as numbers only, while SliderAttribute can also take them from properties. The
/// order of min and max isn't checked.
/// </summary>
public sealed class MinMaxSliderAttribute(float min, float max) : ViewAttribute { public readonly float min = min, max = max; }
public sealed class ReorderableListAttribute : ViewAttribute
{
    /// <summary>
    /// Uses {index}, whereas ArrayAttribute's default uses {niceIndex}, so the two formats aren't
    /// interchangeable.
    /// </summary>
    public string ElementLabel { get; set; } = "Element {index}";
    public string NoneElementLabel { get; set; } = "";
    /// <summary>
    /// Dragging and the header are on by default; the clear button, the separator and the
    /// right-hand toggle have to be switched on.
    /// </summary>
    public bool Draggable { get; set; } = true;
    public bool DrawClearButton { get; set; }
    public bool DisplayHeader { get; set; } = true;
    public bool DisplaySeparator { get; set; }
    public bool RightFoldoutToggle { get; set; }
    /// <summary>
    /// The callbacks are independent of each other, and each holds a member name rather than a
    /// delegate, which an attribute argument can't be.
    /// </summary>
    public string OnNoneElementGUICallback { get; set; } = "";
    public string OnElementGUICallback { get; set; } = "";
    public string GetElementLabelCallback { get; set; } = "";
    public string GetElementHeightCallback { get; set; } = "";
    public string OnAddCallbackCallback { get; set; } = "";
    public string OnRemoveCallbackCallback { get; set; } = "";
    public string OnDropdownButtonCallback { get; set; } = "";
    public string OnHeaderGUICallback { get; set; } = "";
}
public sealed class SceneSelecterAttribute : ViewAttribute;
public sealed class SearchableEnumAttribute : ViewAttribute
{
    public bool Sort { get; set; }
    public float Height { get; set; } = 200;
    /// <summary>
    /// Null, not an empty array, when nothing is to be disabled; the same goes for HideValues.
    /// Readers have to allow for it.
    /// </summary>
    public string[]? DisableValues { get; set; }
    public string[]? HideValues { get; set; }
}
public sealed class SliderAttribute : ViewAttribute
{
    /// <summary>
    /// Each end of the range is either a number or a property name. The constructors fill one of
    /// the two per end and leave the other at its default.
    /// </summary>
    public readonly float minValue, maxValue;
    public readonly string minProperty = "", maxProperty = "";
    public SliderAttribute(float min, float max) => (minValue, maxValue) = (min, max);
    public SliderAttribute(string minProperty, string maxProperty) => (this.minProperty, this.maxProperty) = (minProperty, maxProperty);
    /// <summary>
    /// Slider("low", 10) sets minProperty to "low" and maxValue to 10; minValue stays 0 and isn't
    /// the limit.
    /// </summary>
    public SliderAttribute(string minProperty, float max) => (this.minProperty, maxValue) = (minProperty, max);
    public SliderAttribute(float min, string maxProperty) => (minValue, this.maxProperty) = (min, maxProperty);
}
public sealed class TagPopupAttribute : ViewAttribute;
public sealed class TextAreaAttribute : ViewAttribute;
public sealed class ToggleLeftAttribute : ViewAttribute;
/// <summary>
/// The argument names the member that supplies the values; it isn't the list itself.
/// </summary>
public sealed class ValueDropdownAttribute(string ienumerable) : ViewAttribute { public readonly string ienumerable = ienumerable; }
public sealed class VisualClampAttribute(float minValue, float maxValue) : ViewAttribute { public readonly float minValue = minValue, maxValue = maxValue; }
