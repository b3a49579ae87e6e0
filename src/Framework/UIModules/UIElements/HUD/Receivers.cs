using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>Copies a value from a source component to a UI element in LateUpdate. Does nothing without a source.</summary>
public abstract class Receiver<TSource, TElement> : Component where TSource : Component where TElement : Component
{
    public TSource? source;
    protected internal TElement element { get; private set; } = null!;

    protected override void Awake() => element = GetComponent<TElement>()!;
    protected override void LateUpdate() { if (source.IsAlive()) Show(source); }
    protected abstract void Show(TSource from);
}

/// <summary>A numeric label. The text is rebuilt only when the value changes.</summary>
public abstract class NumberReceiver<TSource> : Receiver<TSource, Text> where TSource : Component
{
    private float? shown;
    protected abstract float Number(TSource from);
    protected override void Show(TSource from)
    {
        float now = Number(from);
        if (now == shown) return;
        shown = now;
        element.text = now.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>A bar that shows a value as a fraction of its maximum.</summary>
public abstract class FractionBarDrawer<TSource> : Receiver<TSource, Slider> where TSource : Component
{
    protected abstract (float Now, float Most) GetValues(TSource from);
    protected override void Awake()
    {
        base.Awake();
        (element.minValue, element.maxValue) = (0, 1);
    }
    protected override void Show(TSource from)
    {
        (float current, float max) = GetValues(from);
        element.value = max == 0 ? 0 : Math.Clamp(current / max, 0, 1);
    }
}
