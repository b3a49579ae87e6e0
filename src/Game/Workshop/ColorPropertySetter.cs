using Tolerance.Engine;

namespace Tolerance.Game;

/// <summary>Tints the first renderer at or below it, without changing the material that it shares with others.</summary>
public sealed class ColorPropertySetter : Component
{
    public Color MaterialColor
    {
        get;
        set => Util.ChangeColor(GetComponentInChildren<Renderer>(), Material.BaseColor, field = value);
    } = Color.white;
}
