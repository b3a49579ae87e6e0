/*
 * Fills an image while an interactive object's input action is held, and empties it after release.
 * The action's started and canceled events both reach OnLootHoldAction, which replaces the running
 * coroutine with Fill or Drain. The two pass their progress through elapsedTime and storedTime, so
 * each begins where the other stopped. Subscribing, or the object becoming inactive, resets all of
 * it.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>A hold-to-use progress image. It drains if the key is released early, and a new press continues from the current fill.</summary>
public sealed class LongPressImageFill : Component
{
    [NotCloned] private InteractiveObject? interactiveObject;
    private Image imageComponent = null!;
    private CoroutineObject<float> filling = null!;
    /// <summary>
    /// Both are in seconds. Fill writes elapsedTime, which becomes the length of a drain, and Drain
    /// writes storedTime, from which the next fill starts.
    /// </summary>
    private float elapsedTime, storedTime;

    public Image GetImageComponent() => imageComponent;
    public InteractiveObject? GetInteractiveObject() => interactiveObject;
    public void SetInteractiveObject(InteractiveObject? value)
    {
        if (value == interactiveObject) return;
        // Comes before the assignment, since the handlers are removed from the object that the
        // field still holds.
        Unsubscribe();
        interactiveObject = value;
        if (isActiveAndEnabled) Subscribe();
    }

    protected override void Awake() => (imageComponent, filling) = (GetComponent<Image>()!, new(this));
    protected override void OnEnable() => Subscribe();
    protected override void OnDisable() => Unsubscribe();

    private void Subscribe()
    {
        ClearFillForce();
        if (interactiveObject is not { InputAction: { } action }) return;
        action.started += OnLootHoldAction;
        action.canceled += OnLootHoldAction;
        interactiveObject.OnBecomeInactiveCallback += ClearFillForce;
    }
    private void Unsubscribe()
    {
        if (interactiveObject is not { InputAction: { } action }) return;
        action.started -= OnLootHoldAction;
        action.canceled -= OnLootHoldAction;
        interactiveObject.OnBecomeInactiveCallback -= ClearFillForce;
    }

    public void ClearFillForce()
    {
        filling?.Stop();
        (imageComponent.fillAmount, elapsedTime, storedTime) = (0, 0, 0);
    }

    private void OnLootHoldAction(InputContext context)
    {
        if (context.started && context.interaction is { } hold) filling.Start(Fill, hold.duration, force: true);
        else if (context.canceled) filling.Start(Drain, elapsedTime, force: true);
    }

    private IEnumerator Fill(float duration)
    {
        // For a hold of 2 s released at 1 s, the fill is 0.5 and drains over 1 s. A press 0.4 s
        // into the drain finds a fill of 0.3 and a storedTime of 0.6, and resumes at 0.6 / 2 = 0.3
        // without a jump.
        for (float time = storedTime; time < duration; time += Time.deltaTime)
        {
            (imageComponent.fillAmount, elapsedTime) = (time / duration, time);
            yield return null;
        }
        storedTime = 0;
    }

    /// <summary>Drains in the time it took to fill.</summary>
    private IEnumerator Drain(float duration)
    {
        // Kept apart because the loop overwrites fillAmount, and each step scales the amount at
        // release.
        float full = imageComponent.fillAmount;
        for (float time = 0; time < duration; time += Time.deltaTime)
        {
            (imageComponent.fillAmount, storedTime) = (full * (1 - time / duration), duration - time);
            yield return null;
        }
        ClearFillForce();
    }
}
