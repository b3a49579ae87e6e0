namespace VantorFPSRuntime.SystemModules;

public interface IEquippableAnimation { void PlayPullAnimation(); void PlayPushAnimation(); }

/// <summary>
/// Plays an item's equip and holster animations. The inventory disables the listed components meanwhile, so that a half-drawn weapon can't fire.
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
