/*
 * Passes a press on at once, but holds a release from the same frame until a later Update or until
 * the component is disabled.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Reports a button's press and release, at least one frame apart.</summary>
public sealed class HoldButton : Component, IPointerDown, IPointerUp
{
    [NotCloned] public Action? Pressed, Released;
    [NotCloned] private int pressedIn;
    [NotCloned] private bool lifted;

    public void OnPointerDown(PointerEvent e)
    {
        (pressedIn, lifted) = (Time.frameCount, false);
        Pressed?.Invoke();
    }
    public void OnPointerUp(PointerEvent e)
    {
        if (pressedIn == Time.frameCount) lifted = true; else Released?.Invoke();
    }

    protected override void Update()
    {
        if (!lifted || pressedIn == Time.frameCount) return;
        // Cleared first, so that a handler that disables this component doesn't cause a second
        // report.
        lifted = false;
        Released?.Invoke();
    }
    protected override void OnDisable()
    {
        // No Update follows while disabled, so a held release goes out now.
        if (!lifted) return;
        lifted = false;
        Released?.Invoke();
    }
}
