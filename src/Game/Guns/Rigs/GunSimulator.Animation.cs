using System.Collections;

namespace Tolerance.Game.Guns;

// The rig's own short animations, played when the gun is worked by hand.
public partial class GunSimulator
{
    /// <summary>Has one clip for each trigger, of the same name. It is on only while one plays.</summary>
    public Animator anim = null!;
    [NotCloned] private Routine? animCorou;

    /// <summary>Plays an animation once, unless another is still playing.</summary>
    public void TriggerAnim(string trigger)
    {
        Log.Info($"[GunAnim] TriggerAnim called - Trigger: {trigger}, Loop: False, Anim Enabled: {anim.enabled}");
        if (anim.enabled) { Log.Info($"[GunAnim] TriggerAnim blocked - Animator already enabled. Trigger: {trigger}"); return; }
        ToggleAnim(true);
        Log.Info($"[GunAnim] Animator enabled - Setting trigger: {trigger}");
        anim.SetTrigger(trigger);
        float length = anim.GetClipLength(trigger);
        Log.Info($"[GunAnim] Non-loop animation - Trigger: {trigger}, Anim Length: {length}");
        animCorou = StartRoutine(SwitchOffAfter(length));
    }

    private IEnumerator SwitchOffAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        ToggleAnim(false);
    }

    /// <summary>Clears a trigger. What is playing plays on, but no longer switches the animator off.</summary>
    public void ResetAnimTrigger(string trigger)
    {
        anim.ResetTrigger(Animator.StringToHash(trigger));
        animCorou?.Stop();
    }

    /// <summary>Clears all triggers and puts what a clip has moved back at rest.</summary>
    public void ToDefault() => anim.Rebind();

    public void ToggleAnim(bool on)
    {
        if (!on) ToDefault(); // or a piece would stay where it is cut off
        anim.enabled = on;
    }
}
