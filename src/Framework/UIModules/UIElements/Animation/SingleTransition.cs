/*
 * Implements fades by changing the alpha of UI graphics. The base Transition runs the coroutine
 * and passes a factor to OnFadeIn or OnFadeOut at each step, and both classes hand it to
 * GraphicElement.Fade. That closes a share of the gap that is still left: from alpha 0 towards 1,
 * two steps of 0.5 give 0.5 and then 0.75, and a factor of 1 lands on the target.
 */
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.UIElements.Animation;

/// <summary>A graphic to fade, and its maximum alpha.</summary>
public record struct GraphicElement(Graphic source, float maxAlpha = 1)
{
    /// <summary>One step of a fade in or out.</summary>
    public readonly void Fade(float smooth, bool shown) => source.alpha += Math.Clamp(smooth, 0, 1) * ((shown ? maxAlpha : 0) - source.alpha);
}

/// <summary>Fades one element.</summary>
public sealed class SingleTransition : Transition
{
    public Graphic element = null!;
    public float maxAlpha = 1;

    public Graphic GetElement() => element;
    public void SetElement(Graphic value) => element = value;

    protected override void OnFadeIn(float smooth) => new GraphicElement(element, maxAlpha).Fade(smooth, shown: true);
    protected override void OnFadeOut(float smooth) => new GraphicElement(element, maxAlpha).Fade(smooth, shown: false);

    public float GetMaxAlpha() => maxAlpha;
    public void SetMaxAlpha(float value) => maxAlpha = value;
}

/// <summary>Fades several elements together.</summary>
public sealed class CollectionTransition : Transition
{
    public GraphicElement[] elements = [];

    /// <summary>
    /// The loop variable is a copy of the struct, but its source refers to the same graphic, so the
    /// new alpha reaches the screen. An empty array fades nothing, while the base class still
    /// raises its callbacks.
    /// </summary>
    protected override void OnFadeIn(float smooth) { foreach (GraphicElement element in elements) element.Fade(smooth, shown: true); }
    protected override void OnFadeOut(float smooth) { foreach (GraphicElement element in elements) element.Fade(smooth, shown: false); }

    public GraphicElement[] GetGraphicElements() => elements;
    public void SetGraphicElements(GraphicElement[] value) => elements = value;
}
