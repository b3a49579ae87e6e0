using VantorFPSRuntime.CoreModules;

namespace Tolerance.Game;

/// <summary>A switch on the range that is thrown by a bullet. Of those of a kind one is on, as its lamp tells.</summary>
public abstract class RangePanel : Component, ICollisionEnter
{
    /// <summary>Panels that do something anew with each hit have none.</summary>
    public SceneObject? lamp;

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.tag == TNC.Bullet) Throw(ShootingRangeManager.instance);
    }

    protected abstract void Throw(ShootingRangeManager range);
}

/// <summary>Has the range's targets move in another way.</summary>
public sealed class TargetModeControl : RangePanel
{
    public TargetType changeTargetsToType;

    protected override void Throw(ShootingRangeManager range)
    {
        if (range.UpdateTargetModeControlPanelGraphic(this)) range.ChangeTargetsType(changeTargetsToType);
    }
}

/// <summary>Brings the target on the rail to a place.</summary>
public sealed class TargetDistanceControl : RangePanel
{
    public Transform moveTargetToPos = null!;

    protected override void Throw(ShootingRangeManager range)
    {
        if (range.UpdateDistanceTargetControlPanelGraphic(this)) range.MoveDistanceTarget(moveTargetToPos);
    }
}

/// <summary>Puts up other things to shoot to pieces: once for a burst or a load of shot.</summary>
public sealed class TargetSpawnControl : RangePanel
{
    private const float RestSeconds = 0.6f;
    [NotCloned] private float restsUntil;

    protected override void Throw(ShootingRangeManager range)
    {
        if (Time.time < restsUntil) return;
        restsUntil = Time.time + RestSeconds;
        AudioManager.instance.PlayFireSelector();
        range.SpawnRandomFractureObject();
    }
}
