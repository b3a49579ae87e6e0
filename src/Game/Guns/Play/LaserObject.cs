using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>
/// A laser's beam and dot. In first person the beam meets the line of sight at its far end. During reloads and the alternate aim it follows the gun's axis
/// instead. In the simulator it is a plain line.
/// </summary>
public sealed class LaserObject : Component
{
    private static readonly int HitMask = ~(1 << GameLayers.PhysicsShell);

    public LineRenderer laserLine = null!;
    public SceneObject laserDot = null!;
    public float laserLength = 80;
    /// <summary>Lifts the dot off the surface, towards the gun.</summary>
    public float dotOffSetDistance = -0.004f;
    /// <summary>Min and max scale of the dot, which grows with distance.</summary>
    public Vector2 dotMinMaxSize = new(0.03f, 1);
    [NotCloned] private GunObject? gunRef;

    protected override void OnEnable()
    {
        gunRef ??= GetComponentInParent<GunObject>();
        UpdateLaser();
    }

    // Runs after the gun has been posed for this frame.
    protected override void LateUpdate() => UpdateLaser();

    private void UpdateLaser()
    {
        bool isPlain = gunRef.IsAlive() && GunSimulatorManager.current?.simGun == gunRef;
        laserLine.useWorldSpace = !isPlain;
        if (isPlain)
        {
            laserLine.SetPosition(0, Vector3.Zero);
            laserLine.SetPosition(1, new(0, 0, laserLength));
            laserDot.SetActive(false);
            return;
        }
        Vector3 start = transform.position, direction = transform.forward;
        Camera? camera = Camera.main;
        if (ShootingRangeManager.current?.fpsController is { isReloading: false, isZooming2: false } shooter && shooter.equippedGun == gunRef)
        {
            camera = shooter.fpsMainCam;
            direction = Vector3.Normalize(camera.transform.TransformPoint(new(0, 0, laserLength)) - start);
        }
        bool strikes = Physics.Raycast(start, direction, laserLength, out RaycastHit hit, HitMask, TriggerQuery.Ignore);
        laserLine.SetPosition(0, start);
        laserLine.SetPosition(1, strikes ? hit.point : start + direction * laserLength);
        laserDot.SetActive(strikes && camera.IsAlive());
        if (!laserDot.activeSelf) return;
        laserDot.transform.SetPositionAndRotation(hit.point + direction * dotOffSetDistance, camera!.transform.rotation);
        laserDot.transform.localScale = new(Math.Clamp(hit.distance / laserLength, dotMinMaxSize.X, dotMinMaxSize.Y));
    }
}
