using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>Animates a camera's field of view for aiming. Subscribed conditions can veto the zoom key.</summary>
internal sealed class CameraZoom
{
    private CoroutineObject<FieldOfViewSettings>? transition;
    private Camera camera = null!;
    private FieldOfViewSettings zoomSettings = null!, defaultSettings = null!;
    public bool IsZooming { get; private set; }

    public event Action<float>? Progress;
    public event Action? Started, Stopped;
    public Func<bool>? Conditions;

    /// <summary>Called before each use, because the owner may replace its settings at any time.</summary>
    public void Configure(Component owner, Camera camera, FieldOfViewSettings zoomSettings, FieldOfViewSettings defaultSettings)
    {
        transition ??= new(owner);
        (this.camera, this.zoomSettings, this.defaultSettings) = (camera, zoomSettings, defaultSettings);
    }

    public void Begin()
    {
        if (!IsZooming) Started?.Invoke();
        IsZooming = true;
        Change(zoomSettings, force: true);
    }

    public void End()
    {
        if (IsZooming) Stopped?.Invoke();
        IsZooming = false;
        Change(defaultSettings, force: true);
    }

    public void Change(FieldOfViewSettings? settings, bool force) { if (settings is not null) transition!.Start(Animate, settings, force); }

    /// <summary>Handles a press or release of the aim key.</summary>
    /// <param name="held">Hold to aim; otherwise each press toggles.</param>
    public void OnKey(InputContext context, bool held)
    {
        if (context.performed)
        {
            if (IsZooming) { if (!held) End(); }
            else if (IsAllowed()) Begin();
        }
        else if (context.canceled && held) End();
    }

    private bool IsAllowed()
    {
        foreach (Delegate condition in Conditions?.GetInvocationList() ?? []) if (!((Func<bool>)condition)()) return false;
        return true;
    }

    private IEnumerator Animate(FieldOfViewSettings settings)
    {
        float start = camera.fieldOfView;
        for (float time = 0; time < 1;)
        {
            time += settings.GetDuration() > 0 ? Time.deltaTime / settings.GetDuration() : 1;
            float progress = settings.EvaluateCurve(time);
            // Additive settings are relative to the default FOV: relative to the current one, quick taps would make it drift. The pause menu may change the
            // default during a transition.
            camera.fieldOfView = float.Lerp(start, settings.CalculateFieldOfView(defaultSettings.GetValue()), Math.Clamp(progress, 0, 1));
            Progress?.Invoke(progress);
            yield return null;
        }
    }

    /// <summary>Finishes a transition that the owner's deactivation interrupted.</summary>
    public void Resume() { if (transition!.IsProcessing()) Change(IsZooming ? zoomSettings : defaultSettings, force: true); }

    public void Restore()
    {
        IsZooming = false;
        transition?.Stop();
        camera.fieldOfView = defaultSettings.GetValue();
    }
}
