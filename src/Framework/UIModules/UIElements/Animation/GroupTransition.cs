/*
 * Fades a canvas group and switches its input along with it, and lets one handler start the fades
 * of a whole object tree. GroupTransition supplies the steps and completion callbacks to its
 * Transition base, while ProceduralTransitionHandler calls a cached list of transitions.
 */
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.UIElements.Animation;

/// <summary>Fades a canvas group, which is interactable only when fully faded in.</summary>
public sealed class GroupTransition : Transition
{
    public CanvasGroup group = null!;
    public float maxAlpha = 1;
    public bool handleInteraction = true;

    protected override void Start()
    {
        base.Start();
        if (!handleInteraction) return;
        // An alpha other than 0, even 0.3, counts as shown at the start. The callbacks are added
        // only here, so handleInteraction must be set before Start.
        Allow(group.alpha != 0);
        OnFadeInCompleteCallback += () => Allow(true);
        OnFadeOutCompleteCallback += () => Allow(false);
    }

    protected override void OnFadeIn(float smooth) => Move(smooth, maxAlpha);
    protected override void OnFadeOut(float smooth)
    {
        // Input stops with the first step of the fade-out, so a disappearing group can't be
        // clicked.
        if (handleInteraction) Allow(false);
        Move(smooth, 0);
    }

    /// <summary>
    /// Covers a share of the remaining distance: from alpha 0.5 to 1, a smooth of 0.2 gives 0.6,
    /// and 1 or more lands on the target.
    /// </summary>
    private void Move(float smooth, float target) => group.alpha += Math.Clamp(smooth, 0, 1) * (target - group.alpha);
    private void Allow(bool use) => group.interactable = group.blocksRaycasts = use;

    public CanvasGroup GetGroup() => group;
    public void SetGroup(CanvasGroup value) => group = value;
    public float GetMaxAlpha() => maxAlpha;
    public void SetMaxAlpha(float value) => maxAlpha = value;
}

/// <summary>Starts all transitions on this object and its children.</summary>
public sealed class ProceduralTransitionHandler : Component
{
    private List<Transition> transitions = [];

    protected override void Awake() => Refresh();
    /// <summary>
    /// The list is a snapshot, so call this again after adding or removing transitions.
    /// </summary>
    public void Refresh() => transitions = sceneObject.GetComponentsInChildren<Transition>();
    public void FadeIn() { foreach (Transition transition in transitions) transition.FadeIn(); }
    public void FadeOut() { foreach (Transition transition in transitions) transition.FadeOut(); }
}
