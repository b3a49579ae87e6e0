/*
 * Shows or hides the answer and makes the toggle and arrow match, setting the toggle silently so
 * that its listeners don't run again.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An expandable FAQ entry.</summary>
public sealed class FaqItem : Component
{
    public Toggle toggle = null!;
    public RectTransform answer = null!;
    public Icon arrow = null!;

    public void Open(bool open)
    {
        toggle.SetIsOnWithoutNotify(open);
        answer.SetActive(open);
        arrow.icon = open ? "up" : "down";
    }
}
