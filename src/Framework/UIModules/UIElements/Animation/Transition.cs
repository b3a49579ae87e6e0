using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.UIModules.UIElements.Animation;

/// <summary>A UI fade in unscaled time. Subclasses decide what is faded.</summary>
public abstract class Transition : Component
{
    public enum AwakeAction { Nothing, FadeIn, FadeOut }

    public float duration = 0.25f;
    public Curve curve = Curve.EaseInOut();
    public readonly SceneEvent onFadeInCompleteEvent = new(), onFadeOutCompleteEvent = new();
    public AwakeAction awakeAction;
    [NotCloned] private CoroutineObject? coroutineObject;

    /// <summary>Raised at each step of a fade with its lerp factor.</summary>
    public event Action<float>? OnFadeInCallback, OnFadeOutCallback;
    public event Action? OnFadeInCompleteCallback, OnFadeOutCompleteCallback;

    protected override void Awake()
    {
        coroutineObject = new(this);
        if (awakeAction == AwakeAction.FadeIn) FadeIn();
        if (awakeAction == AwakeAction.FadeOut) FadeOut();
    }
    protected override void Start()
    {
        OnFadeInCompleteCallback += onFadeInCompleteEvent.Invoke;
        OnFadeOutCompleteCallback += onFadeOutCompleteEvent.Invoke;
    }

    /// <summary>Starts a fade-in, replacing any running fade. Does nothing on an inactive object.</summary>
    public void FadeIn() => coroutineObject?.Start(WaitForFadeIn, force: true);
    public void FadeOut() => coroutineObject?.Start(WaitForFadeOut, force: true);

    /// <summary>The fade as a coroutine that the caller can yield.</summary>
    public IEnumerator WaitForFadeIn()
    {
        for (float t = 0; t < 1;)
        {
            float smooth = Next(ref t);
            OnFadeIn(smooth);
            OnFadeInCallback?.Invoke(smooth);
            yield return null;
        }
        OnFadeInCompleteCallback?.Invoke();
    }
    public IEnumerator WaitForFadeOut()
    {
        for (float t = 0; t < 1;)
        {
            float smooth = Next(ref t);
            OnFadeOut(smooth);
            OnFadeOutCallback?.Invoke(smooth);
            yield return null;
        }
        OnFadeOutCompleteCallback?.Invoke();
    }
    private float Next(ref float t) => curve.Evaluate(t = duration > 0 ? t + Time.unscaledDeltaTime / duration : 1);

    /// <summary>One step: <paramref name="smooth"/> is the lerp factor towards the target.</summary>
    protected abstract void OnFadeIn(float smooth);
    protected abstract void OnFadeOut(float smooth);
}
