using VantorFPSRuntime.CoreModules;

namespace Tolerance.Game;

/// <summary>A panel on the range that is activated by shooting it. Panels of one type act as radio buttons, with a lamp on the active one.</summary>
public abstract class RangePanel : Component, ICollisionEnter
{
    /// <summary>Null for panels that trigger an action instead of selecting a state.</summary>
    public SceneObject? lamp;

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.tag == TNC.Bullet) Activate(ShootingRangeManager.instance);
    }

    protected abstract void Activate(ShootingRangeManager range);
}

/// <summary>Changes the targets' movement type.</summary>
public sealed class TargetModeControl : RangePanel
{
    public TargetType changeTargetsToType;

    protected override void Activate(ShootingRangeManager range)
    {
        if (range.UpdateTargetModeControlPanelGraphic(this)) range.ChangeTargetsType(changeTargetsToType);
    }
}

/// <summary>Moves the rail target to a distance.</summary>
public sealed class TargetDistanceControl : RangePanel
{
    public Transform moveTargetToPos = null!;

    protected override void Activate(ShootingRangeManager range)
    {
        if (range.UpdateDistanceTargetControlPanelGraphic(this)) range.MoveDistanceTarget(moveTargetToPos);
    }
}

/// <summary>Spawns new breakables. A cooldown makes a burst or a shotgun blast count once.</summary>
public sealed class TargetSpawnControl : RangePanel
{
    private const float CooldownSeconds = 0.6f;
    [NotCloned] private float readyAt;

    protected override void Activate(ShootingRangeManager range)
    {
        if (Time.time < readyAt) return;
        readyAt = Time.time + CooldownSeconds;
        AudioManager.instance.PlayFireSelector();
        range.SpawnRandomFractureObject();
    }
}
