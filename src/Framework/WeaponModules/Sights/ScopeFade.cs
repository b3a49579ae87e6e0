/*
 * Switches a scope's camera and lens objects on and off and fades the lens colour towards white or
 * black. Derived classes decide when the player aims and call ScopeEaseIn or ScopeEaseOut, which
 * start the same coroutine with a different flag. Fading in turns the objects on before the first
 * step; fading out turns them off after the last. Awake must run first, because it creates the
 * coroutine object and finds the material that the fade writes to.
 */
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>A render-texture scope whose camera is active only while aiming. The lens fades from and to black.</summary>
public abstract class ScopeFade : Component
{
    public Camera sightCamera = null!;
    /// <summary>The lens that displays the render texture.</summary>
    public SceneObject renderTextureObj = null!;
    /// <summary>The overlay on the lens, such as the reticle.</summary>
    public SceneObject sightTextureObj = null!;
    /// <summary>Durations and curves of the fade-in and fade-out.</summary>
    public float durationUp;
    public Curve upCurve = Curve.Linear();
    public float durationDown;
    public Curve downCurve = Curve.Linear();

    [NotCloned] private CoroutineObject<bool>? sigthEaseInOutCoroutine;
    /// <summary>The shared material, so it affects all lenses that use it.</summary>
    [NotCloned] private Material? renderTextureMaterial;

    protected override void Awake() =>
        (sigthEaseInOutCoroutine, renderTextureMaterial) = (new(this), renderTextureObj.GetComponent<Renderer>()?.sharedMaterial);
    protected override void OnDisable()
    {
        // A fade-out that is stopped doesn't reach its last line, so the objects are switched off
        // directly afterwards.
        sigthEaseInOutCoroutine?.Stop();
        SightEnabled(false);
    }

    /// <summary>
    /// Meaningful only after Awake has looked up the lens material. SightEaseInOut uses that
    /// material without a null check, so a subclass can test this before it starts a fade.
    /// </summary>
    protected bool HasMaterials => renderTextureMaterial is not null && sightTextureObj.GetComponent<Renderer>()?.sharedMaterial is not null;
    protected void ScopeEaseIn() => sigthEaseInOutCoroutine!.Start(SightEaseInOut, true, force: true);
    protected void ScopeEaseOut() => sigthEaseInOutCoroutine!.Start(SightEaseInOut, false, force: true);

    protected void SightEnabled(bool active)
    {
        sightCamera.sceneObject.SetActive(active);
        renderTextureObj.SetActive(active);
        sightTextureObj.SetActive(active);
    }

    protected virtual IEnumerator SightEaseInOut(bool isZooming)
    {
        if (isZooming) SightEnabled(true);
        (Curve curve, float duration, Color target) = isZooming ? (upCurve, durationUp, Color.white) : (downCurve, durationDown, Color.black);
        for (float time = 0; time < 1;)
        {
            // Time runs from 0 to 1 whatever the duration. Zero or less finishes in one step
            // instead of dividing by zero.
            time += duration > 0 ? Time.deltaTime / duration : 1;
            // The blend starts from the current colour, so a fade reversed halfway continues
            // without a jump. It also compounds: with curve values of 0.25, 0.5, 0.75 and 1, black
            // brightens to 0.25, 0.625, about 0.91 and 1. The target is reached exactly only if
            // the curve ends at 1 or more.
            renderTextureMaterial!.color = Color.Lerp(renderTextureMaterial.color, target, Math.Clamp(curve.Evaluate(time), 0, 1));
            yield return null;
        }
        if (!isZooming) SightEnabled(false);
    }

    public Camera GetSightCamera() => sightCamera;
    public void SetSightCamera(Camera value) => sightCamera = value;
    public SceneObject GetRenderTextureObj() => renderTextureObj;
    public void SetRenderTextureObj(SceneObject value) => renderTextureObj = value;
    public SceneObject GetSightTextureObj() => sightTextureObj;
    public void SetSightTextureObj(SceneObject value) => sightTextureObj = value;
    public float GetDurationUp() => durationUp;
    public void SetDurationUp(float value) => durationUp = value;
    public Curve GetUpCurve() => upCurve;
    public void SetUpCurve(Curve value) => upCurve = value;
    public float GetDurationDown() => durationDown;
    public void SetDurationDown(float value) => durationDown = value;
    public Curve GetDownCurve() => downCurve;
    public void SetDownCurve(Curve value) => downCurve = value;
}
