namespace Tolerance.Engine.UI;

public sealed class Button : Selectable, IPointerClick
{
    /// <summary>Clicks as it is pressed, not as it is released.</summary>
    public bool clicksOnPress;
    public SceneEvent onClick { get; } = new();

    /// <summary>Binds a click: the feedback sound, then the action.</summary>
    public void OnClick(Action sound, Action action) => onClick.AddListener(() => { sound(); action(); });

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (clicksOnPress) Press();
    }
    public void OnPointerClick(PointerEvent e) { if (!clicksOnPress) Press(); }

    /// <summary>Clicks the button from code.</summary>
    public void Press() { if (IsInteractable()) onClick.Invoke(); }
}

/// <summary>An on/off control. Toggles in a group act as radio buttons.</summary>
public sealed class Toggle : Selectable, IPointerClick
{
    private bool isOn_;
    public ToggleGroup? group;
    public SceneEvent<bool> onValueChanged { get; } = new();

    public bool isOn { get => isOn_; set => Set(value, notify: true); }
    public void SetIsOnWithoutNotify(bool value) => Set(value, notify: false);

    public void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable() && !(isOn_ && group.IsAlive())) isOn = !isOn_;
    }

    private void Set(bool value, bool notify)
    {
        if (isOn_ == value) return;
        isOn_ = value;
        Refresh();
        if (value && group.IsAlive()) group.SwitchOthersOff(this);
        if (notify) onValueChanged.Invoke(value);
    }
}

/// <summary>Keeps at most one of its descendant toggles on.</summary>
public sealed class ToggleGroup : Component
{
    internal void SwitchOthersOff(Toggle chosen)
    {
        foreach (Toggle toggle in sceneObject.GetComponentsInChildren<Toggle>(includeInactive: true))
            if (toggle != chosen && toggle.group == this) toggle.isOn = false;
    }
}
