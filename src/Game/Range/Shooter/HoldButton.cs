using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Tells of a button's press and of its release, for what lasts as long as the finger stays.</summary>
public sealed class HoldButton : Component, IPointerDown, IPointerUp
{
    [NotCloned] public Action? Pressed, Released;
    public void OnPointerDown(PointerEvent e) => Pressed?.Invoke();
    public void OnPointerUp(PointerEvent e) => Released?.Invoke();
}
