namespace Tolerance.Game;

/// <summary>Tints the first renderer at or below it, leaving shared materials unchanged. The game uses <see cref="PartModel.Tint"/> instead.</summary>
public sealed class ColorPropertySetter : Component
{
    public Color MaterialColor
    {
        get;
        set => Util.ChangeColor(GetComponentInChildren<Renderer>(), Material.BaseColor, field = value);
    } = Color.white;
}
