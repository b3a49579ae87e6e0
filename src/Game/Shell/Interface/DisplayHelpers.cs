using System.Collections;
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Keeps a picture's proportions across its parent's width.</summary>
public sealed class RawImageAspectControl : Component
{
    public RawImage? rawImage;
    private float seenWidth;

    protected override void Awake() => Fit();
    protected override void Update() => Fit();

    private void Fit()
    {
        if (rawImage?.texture is not { } texture || rawImage.transform.parent is not RectTransform outer || outer.width == seenWidth) return;
        seenWidth = outer.width;
        rawImage.rectTransform.SetSize(new Vector2(seenWidth, seenWidth * texture.height / texture.width));
    }
}

/// <summary>Hides its object after a while: each time it appears, or only the first time.</summary>
public sealed class TimedObjectDisabler : Component
{
    public bool everyEnable = true;
    public float timer = 0.5f;
    private bool done;

    protected override void OnEnable()
    {
        if (everyEnable || !done) StartRoutine(HideLater());
        done = true;
    }
    private IEnumerator HideLater()
    {
        yield return new WaitSeconds(timer);
        sceneObject.SetActive(false);
    }
}

/// <summary>Moves a picture endlessly through its frame.</summary>
public sealed class UILoopScroller : Component
{
    public RawImage? rawImage;
    public float x, y;

    protected override void Update()
    {
        if (rawImage is not null) rawImage.uvRect = rawImage.uvRect with { Min = rawImage.uvRect.Min + new Vector2(x, y) * Time.deltaTime };
    }
}

/// <summary>Takes the size of another element.</summary>
public sealed class UISizeCopier : Component
{
    public RectTransform? target;

    protected override void LateUpdate()
    {
        if (target.IsAlive() && transform is RectTransform own && own.size != target.size) own.SetSize(target.size);
    }
}

/// <summary>A background that can be tapped away.</summary>
public sealed class HighlightBGButton : Component, IPointerDown, IPointerUp
{
    private Action? clickAction;
    private bool pause;

    public void Initialize(Action action) => clickAction = action;
    public void SetPause(bool paused) => pause = paused;
    public void OnPointerDown(PointerEvent e) { }
    public void OnPointerUp(PointerEvent e) { if (!pause) clickAction?.Invoke(); }
}
