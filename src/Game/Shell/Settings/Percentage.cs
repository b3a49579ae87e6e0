/*
 * Checks the slider after each frame's updates and rewrites the label only when the value has
 * changed, which avoids building a string every frame.
 */
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Says in percent where a slider stands.</summary>
public sealed class Percentage : Component
{
    public Slider slider = null!;
    private Text label = null!;
    /// <summary>
    /// Starts at -1 so that a slider standing at 0 still gets its label.
    /// </summary>
    private float shown = -1;

    protected override void Awake() => label = GetComponent<Text>()!;
    protected override void LateUpdate()
    {
        if (slider.value == shown) return;
        shown = slider.value;
        label.text = string.Create(CultureInfo.InvariantCulture, $"{slider.normalizedValue * 100:0}");
    }
}
