using VantorFPSRuntime.CoreModules;

namespace Tolerance.Game;

/// <summary>A switch on the range that is thrown by a bullet. Of those that belong together one is on, as its lamp tells.</summary>
public sealed class RangePanel : Component, ICollisionEnter
{
    /// <summary>Has the range's targets move in this way; or else brings the target on the rail to a place.</summary>
    public TargetType? changeTargetsToType;
    public Transform? moveTargetToPos;
    public SceneObject? lamp;

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.tag == TNC.Bullet) ShootingRangeManager.instance.Switch(this);
    }
}
