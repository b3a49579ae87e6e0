/*
 * Switches groups of scene objects on and off to match the message code of one InteractiveObject.
 * While enabled, the component listens to that object: a calculated code selects a group through
 * UpdateUIElements, and becoming inactive hides them all. OnEnable and OnDisable add and remove
 * the subscriptions in pairs, and SetInteractiveObject reuses them to move from one object to
 * another.
 */
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>Shows the prompt that matches an interactive object's message code.</summary>
public sealed class InteractiveObjectUISwitcher : Component
{
    /// <summary>The elements for one message code.</summary>
    public sealed record StateElements(int messageCode, params SceneObject[] elements)
    {
        public int messageCode { get; private set; } = messageCode;
        public SceneObject[] elements { get; private set; } = elements;

        public int GetMessageCode() => messageCode;
        public void SetMessageCode(int value) => messageCode = value;
        public SceneObject[] GetElements() => elements;
        public void SetElements(SceneObject[] value) => elements = value;
        public void EnableElements() => Show(true);
        public void DisableElements() => Show(false);
        private void Show(bool shown) { foreach (SceneObject element in elements) element.SetActive(shown); }
    }

    /// <summary>
    /// If several entries have the same code, only the last of them is enabled. A code without an
    /// entry leaves all groups hidden.
    /// </summary>
    public StateElements[] states = [];
    [NotCloned] private InteractiveObject? interactiveObject;
    /// <summary>
    /// The code now shown, or null after everything was hidden. Null differs from every code, 0
    /// included, so the next update is never skipped.
    /// </summary>
    private int? lastMessageCode;

    public InteractiveObject? GetInteractiveObject() => interactiveObject;
    public void SetInteractiveObject(InteractiveObject? value)
    {
        if (value == interactiveObject) return;
        // Must run before the field changes, because OnDisable unsubscribes from the object the
        // field holds.
        if (isActiveAndEnabled) OnDisable();
        interactiveObject = value;
        if (isActiveAndEnabled) OnEnable();
    }

    protected override void OnEnable()
    {
        if (interactiveObject is null) return;
        interactiveObject.OnCalculateMessageCodeCallback += UpdateUIElements;
        interactiveObject.OnBecomeInactiveCallback += DisableUIElements;
        // Catches up with an object that was already active before this component subscribed.
        // UpdateUIElements ignores the transform, which is there to fit the callback's signature.
        if (interactiveObject.IsActive()) UpdateUIElements(transform, interactiveObject.GetMessageCode());
    }
    protected override void OnDisable()
    {
        DisableUIElements();
        if (interactiveObject is null) return;
        interactiveObject.OnCalculateMessageCodeCallback -= UpdateUIElements;
        interactiveObject.OnBecomeInactiveCallback -= DisableUIElements;
    }

    public void UpdateUIElements(Transform other, int messageCode)
    {
        if (messageCode == lastMessageCode) return;
        // With A and B under code 1, and B and C under code 2, a change from 1 to 2 turns off A
        // and B here, then turns on B and C below.
        foreach (StateElements state in states) if (state.messageCode != messageCode) state.DisableElements();
        // Enable last, so that elements shared between codes stay visible.
        Array.FindLast(states, state => state.messageCode == messageCode)?.EnableElements();
        lastMessageCode = messageCode;
    }
    public void DisableUIElements()
    {
        foreach (StateElements state in states) state.DisableElements();
        lastMessageCode = null;
    }
}
