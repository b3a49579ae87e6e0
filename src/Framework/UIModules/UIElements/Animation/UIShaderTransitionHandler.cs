/*
 * Moves one float of a material in step with a fade run by a Transition on this object or a
 * parent. Awake settles which material is written, Start subscribes to the transition's step
 * callbacks, and each step goes through Move. OnDestroy ends the subscription, since the
 * transition may live on longer than this component.
 */
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.UIElements.Animation;

/// <summary>Animates a float property of a graphic's material between 0 and a value, following the parent's transition.</summary>
public sealed class UIShaderTransitionHandler : Component
{
    public string property = "";
    /// <summary>The value when fully faded in.</summary>
    public float value = 1;
    /// <summary>Modifies the shared material instead of a copy.</summary>
    public bool sharedMaterial;
    [NotCloned] private GraphicMaterial material = null!;
    [NotCloned] private Transition? transition;

    public GraphicMaterial GetMaterial() => material;
    public float GetValue() => value;
    public void SetValue(float newValue) => value = newValue;

    protected override void Awake()
    {
        var graphic = GetComponent<Graphic>()!;
        material = graphic.material ??= new();
        // The copy is put back on the graphic, so that Move writes to the material being drawn and
        // other users of the first one keep their values.
        if (!sharedMaterial) graphic.material = material = material.Copy();
    }
    protected override void Start()
    {
        // Without the property there is nothing to animate, so transition stays null and OnDestroy
        // has nothing to undo.
        transition = material.HasFloat(property) ? GetComponentInParent<Transition>(includeInactive: true) : null;
        if (transition is null) return;
        transition.OnFadeInCallback += FadeIn;
        transition.OnFadeOutCallback += FadeOut;
    }
    protected override void OnDestroy()
    {
        if (transition is null) return;
        transition.OnFadeInCallback -= FadeIn;
        transition.OnFadeOutCallback -= FadeOut;
    }

    private void FadeIn(float smooth) => Move(smooth, value);
    private void FadeOut(float smooth) => Move(smooth, 0);
    private void Move(float smooth, float target)
    {
        float now = material.GetFloat(property);
        material.SetFloat(property, now + Math.Clamp(smooth, 0, 1) * (target - now));
    }
}
