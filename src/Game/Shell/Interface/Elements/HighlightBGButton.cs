using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A background that reports clicks, for dismissing what is shown over it. No scene of the game uses it.</summary>
public sealed class HighlightBGButton : Component, IPointerDown, IPointerUp
{
    private Action? clickAction;
    private bool pause;

    public void Initialize(Action action) => clickAction = action;
    public void SetPause(bool paused) => pause = paused;
    public void OnPointerDown(PointerEvent e) { }
    public void OnPointerUp(PointerEvent e) { if (!pause) clickAction?.Invoke(); }
}
