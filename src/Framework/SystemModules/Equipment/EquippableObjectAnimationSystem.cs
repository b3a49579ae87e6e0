namespace VantorFPSRuntime.SystemModules;

public interface IEquippableAnimation { void PlayPullAnimation(); void PlayPushAnimation(); }

/// <summary>
/// Draws an item and puts it away. The inventory switches off what is listed here meanwhile, so that nobody fires a weapon that is only half
/// in his hand.
/// </summary>
public abstract class EquippableObjectAnimationSystem : Component, IEquippableAnimation
{
    public Component[] behaviours = [];

    public abstract void PlayPullAnimation();
    public abstract void PlayPushAnimation();

    public void EnableBehaviours() => Switch(true);
    public void DisableBehaviours() => Switch(false);
    private void Switch(bool on) { foreach (Component? listed in behaviours) if (listed.IsAlive()) listed.enabled = on; }

    public Component[] GetAllBehaviours() => behaviours;
    public void SetBehavioursRange(Component[] value) => behaviours = value;
}
