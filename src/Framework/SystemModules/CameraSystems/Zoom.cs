using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>Narrows a camera's view and widens it again. One who aims first asks all who may forbid it.</summary>
internal sealed class Zoom
{
    private CoroutineObject<FieldOfViewSettings>? transition;
    private Camera camera = null!;
    private FieldOfViewSettings closer = null!, usual = null!;
    public bool IsZooming { get; private set; }

    public event Action<float>? Progress;
    public event Action? Started, Stopped;
    public Func<bool>? Conditions;

    /// <summary>What it works on. The settings may be changed at any time, so they are told before each use.</summary>
    public void Set(Component owner, Camera camera, FieldOfViewSettings closer, FieldOfViewSettings usual)
    {
        transition ??= new(owner);
        (this.camera, this.closer, this.usual) = (camera, closer, usual);
    }

    public void Begin()
    {
        if (!IsZooming) Started?.Invoke();
        IsZooming = true;
        Change(closer, force: true);
    }

    public void End()
    {
        if (IsZooming) Stopped?.Invoke();
        IsZooming = false;
        Change(usual, force: true);
    }

    public void Change(FieldOfViewSettings? settings, bool force) { if (settings is not null) transition!.Start(Move, settings, force); }

    /// <summary>What a press and a release of the aiming key do.</summary>
    /// <param name="held">The key is to be held; otherwise each press changes it.</param>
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

    private IEnumerator Move(FieldOfViewSettings settings)
    {
        // What adds to the view adds to the usual one: counted from where it stands now, quick taps would lead it astray.
        float start = camera.fieldOfView, target = settings.CalculateFieldOfView(usual.GetValue());
        for (float time = 0; time < 1;)
        {
            time += settings.GetDuration() > 0 ? Time.deltaTime / settings.GetDuration() : 1;
            float way = settings.EvaluateCurve(time);
            camera.fieldOfView = float.Lerp(start, target, Math.Clamp(way, 0, 1));
            Progress?.Invoke(way);
            yield return null;
        }
    }

    /// <summary>Finishes a transition that ended with its owner's deactivation.</summary>
    public void Resume() { if (transition!.IsProcessing()) Change(IsZooming ? closer : usual, force: true); }

    public void Restore()
    {
        IsZooming = false;
        transition?.Stop();
        camera.fieldOfView = usual.GetValue();
    }
}
