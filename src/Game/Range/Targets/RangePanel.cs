using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>A panel on the range that is activated by shooting it. Panels of one type act as radio buttons, with a lamp on the active one.</summary>
public abstract class RangePanel : Component, ICollisionEnter
{
    /// <summary>Null for panels that trigger an action instead of selecting a state.</summary>
    public SceneObject? lamp;

    public void OnCollisionEnter(Collision collision)
    {
        // A burst aimed at a target may climb up here.
        if (collision.collider.sceneObject.tag == TNC.Bullet && collision.transform.GetComponent<PhysicsBullet>() is null or { opensBurst: true })
            Activate(ShootingRangeManager.instance);
    }

    protected abstract void Activate(ShootingRangeManager range);
}

/// <summary>Changes the targets' movement type.</summary>
public sealed class TargetModeControl : RangePanel
{
    public TargetType changeTargetsToType;

    protected override void Activate(ShootingRangeManager range)
    {
        range.UpdateTargetModeControlPanelGraphic(this);
        range.ChangeTargetsType(changeTargetsToType);
    }
}

/// <summary>Moves the rail target to a distance.</summary>
public sealed class TargetDistanceControl : RangePanel
{
    public Transform moveTargetToPos = null!;

    protected override void Activate(ShootingRangeManager range)
    {
        range.UpdateDistanceTargetControlPanelGraphic(this);
        range.MoveDistanceTarget(moveTargetToPos);
    }
}

/// <summary>Spawns new breakables. The pellets of one shot count once.</summary>
public sealed class TargetSpawnControl : RangePanel
{
    [NotCloned] private int hitIn;

    protected override void Activate(ShootingRangeManager range)
    {
        if (Time.frameCount == hitIn) return;
        hitIn = Time.frameCount;
        AudioManager.instance.PlayFireSelector();
        range.SpawnRandomFractureObject();
    }
}
