using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Copies or pastes the picker's colour. It acts on the press, not on the release.</summary>
public sealed class CopyPasteButton : Component, IPointerDown
{
    public enum Function { COPY, PASTE }
    public Function function;

    public void OnPointerDown(PointerEvent e)
    {
        AudioManager.instance.PlayButton4SFX();
        if (function == Function.COPY) WorkshopManager.instance.OnCopyColorHex(); else WorkshopManager.instance.OnPasteColorHex();
    }
}
