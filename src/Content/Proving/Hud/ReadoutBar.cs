using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Proving;

/// <summary>Holds the readouts along the bottom edge, and shrinks them together where the screen is too narrow for them side by side.</summary>
internal sealed class ReadoutBar : Component
{
    private const float MinWidth = 1480;

    protected override void LateUpdate()
    {
        var bar = (RectTransform)transform;
        Vector2 room = ((RectTransform)bar.parent!).size;
        float scale = Math.Clamp(room.X / MinWidth, 0.1f, 1);
        if (bar.size == room / scale) return;
        bar.Anchor(new(0.5f), new(0.5f), default, room / scale);
        bar.localScale = new(scale);
    }
}
