/*
 * Enlarges a control while the pointer is over it and returns it to the scale and sibling position
 * recorded in Awake. Enter and exit both run Resize through the one coroutine object, with a
 * different target.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.UIModules.UIElements.Animation;

/// <summary>Scales a control up on hover, optionally in front of its siblings.</summary>
public sealed class HighlightScale : Component, IPointerEnter, IPointerExit
{
    public float ratio = 1.05f, duration = 0.1f;
    public Curve curve = Curve.EaseInOut();
    public bool autoBringToFront;
    /// <summary>The highest sibling index it may take; −1 for no limit.</summary>
    public int maxLayerPosition = -1;
    private Vector3 initialScale;
    private int initialIndex;
    [NotCloned] private CoroutineObject<float>? resizing;

    protected override void Awake() => (initialScale, initialIndex, resizing) = (transform.localScale, transform.GetSiblingIndex(), new(this));

    public void OnPointerEnter(PointerEvent e)
    {
        // A missing Selectable gives null, which also differs from true, so such a control doesn't
        // react.
        if (GetComponent<Selectable>()?.IsInteractable() != true) return;
        if (autoBringToFront)
        {
            transform.SetAsLastSibling();
            // Moving to the end comes first, then the limit: among six siblings with a limit of 3,
            // the control goes to index 5 and back to 3.
            if (maxLayerPosition != -1 && transform.GetSiblingIndex() > maxLayerPosition) transform.SetSiblingIndex(maxLayerPosition);
        }
        resizing!.Start(Resize, ratio, force: true);
    }

    public void OnPointerExit(PointerEvent e)
    {
        if (autoBringToFront) transform.SetSiblingIndex(initialIndex);
        resizing!.Start(Resize, 1, force: true);
    }

    private IEnumerator Resize(float wanted)
    {
        for (float t = 0; t < 1;)
        {
            t += Time.unscaledDeltaTime / duration;
            // Starts from the present scale, so a reversal halfway doesn't jump. The target is a
            // multiple of initialScale, so repeated hovers don't build up. The curve must end at 1
            // for the scale to reach it.
            transform.localScale = Vector3.Lerp(transform.localScale, initialScale * wanted, Math.Clamp(curve.Evaluate(t), 0, 1));
            yield return null;
        }
    }
}
