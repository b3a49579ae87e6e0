/*
 * Explodes a fixed time after its pin is pulled, then returns to the pool. PullPin starts the
 * StartTimer coroutine, which waits, hides the meshes, collects the colliders in range and calls
 * Hit for those in a distance band. Hit shakes the player, tests the line of sight and then
 * applies damage and impulse. The object stays active until the effect has finished, because
 * disabling it stops the coroutine. OnBeforePush makes the meshes visible again for the next use.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>A timed grenade. Only the first matching distance band applies, and damage needs a line of sight.</summary>
public class PhysicsGrenade : PoolObject
{
    private ParticleSystem? explosionEffect;
    public AudioClip? explosionSound;
    private Renderer[] grenadeMeshes = [];
    private float timer = 5, coverageRadius = 10;
    /// <summary>
    /// Selects what the blast reaches, while obstacleLayer selects what can block it.
    /// </summary>
    private int cullingLayer = Layers.All;
    public int obstacleLayer = Layers.All;
    private DistanceSettings[] distanceSettings = [];
    [NotCloned] private Rigidbody? grenadeRigidbody;
    [NotCloned] private CoroutineObject? timerCoroutine;
    /// <summary>
    /// Shared by all grenades and overwritten by each test, so entries are valid just within
    /// IsShielded and below the returned count.
    /// </summary>
    private static readonly RaycastHit[] hits = new RaycastHit[64];

    protected override void Awake()
    {
        base.Awake();
        (grenadeRigidbody, timerCoroutine) = (GetComponent<Rigidbody>(), new(this));
    }
    /// <summary>
    /// A fuse cut off here does not resume; PullPin has to start it again.
    /// </summary>
    protected override void OnDisable() => timerCoroutine!.Stop();

    /// <summary>Starts the fuse; false if it is already running.</summary>
    public virtual bool PullPin() => timerCoroutine?.Start(StartTimer) ?? false;

    public virtual IEnumerator StartTimer()
    {
        yield return new WaitSeconds(timer);
        if (grenadeRigidbody is not null) grenadeRigidbody.velocity = Vector3.Zero;
        transform.rotation = Quaternion.Identity;
        // Hides the renderers rather than the object, which must stay active for the rest of the
        // coroutine.
        foreach (Renderer mesh in grenadeMeshes) mesh.enabled = false;
        // One set per explosion, so a victim with several colliders is damaged once.
        var hurt = new HashSet<Transform>();
        // Walks a copy, so nothing that Hit sets off can change the list during the loop.
        foreach (Collider reached in Blast.Overlap(this, coverageRadius, cullingLayer).ToArray())
        {
            float distance = Vector3.Distance(transform.position, reached.transform.position);
            // The array order decides between overlapping bands. With 0 to 5 m listed before 0 to
            // 10 m, a target at 4 m gets the first band alone; in the reverse order it would get
            // the wider one. Distance is measured to the collider's transform, not to its surface.
            if (distanceSettings.FirstOrDefault(band => FMath.InRange(distance, band.GetDistance())) is { } band) Hit(reached, band, hurt);
        }
        AudioSource.PlayAt(explosionSound, transform.position);
        explosionEffect?.Play();
        while (Blast.IsPlaying(explosionEffect)) yield return null;
        Push();
    }

    private void Hit(Collider reached, DistanceSettings band, HashSet<Transform> hurt)
    {
        // Comes before the shield test, so cover stops damage and impulse but not the shake.
        Blast.ShakePlayer(reached, band);
        if (IsShielded(reached)) return;
        Transform victim = Blast.VictimOf(reached);
        // Reached after the shield test, so a covered collider does not use up the victim's one
        // hit and another, exposed one can still deliver it. The impulse below is applied per
        // collider.
        if (hurt.Add(victim)) victim.GetComponent<IDamageable>()?.TakeDamage(band.GetDamage());
        reached.GetComponent<Rigidbody>()?.AddExplosionForce(band.GetImpulse(),
            transform.position, coverageRadius, band.GetUpwardsModifier(), ForceMode.Impulse);
    }

    /// <summary>Line-of-sight test that ignores the grenade's and the target's own colliders.</summary>
    private bool IsShielded(Collider target)
    {
        Vector3 toTarget = target.bounds.Center - transform.position;
        // The ray ends at the centre of the target's bounds, so objects behind it do not count as
        // cover.
        int count = Physics.RaycastAll(transform.position, toTarget, toTarget.Length(), hits, obstacleLayer, TriggerQuery.Ignore);
        for (int i = 0; i < count; i++)
        {
            RaycastHit hit = hits[i];
            Transform obstacle = hit.collider.transform;
            // Parents of the target are skipped as well as children, since a body part may sit
            // below another collider of the same character.
            if (obstacle.IsChildOf(transform) || obstacle.IsChildOf(target.transform) || target.transform.IsChildOf(obstacle)) continue;
            // A collider without a rigidbody, such as a wall, shields the target; one that shares
            // the target's rigidbody does not.
            if (hit.rigidbody is null || hit.rigidbody != target.attachedRigidbody) return true;
        }
        return false;
    }

    protected override void OnBeforePush()
    {
        timerCoroutine?.Stop();
        foreach (Renderer mesh in grenadeMeshes) mesh.enabled = true;
    }

    public float GetTimer() => timer;
    public void SetTimer(float value) => timer = value;
    public float GetCoverageRadius() => coverageRadius;
    public void SetCoverageRadius(float value) => coverageRadius = value;
    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;
    public DistanceSettings[] GetDistanceSettings() => distanceSettings;
    public void SetDistanceSettings(DistanceSettings[] value) => distanceSettings = value;
    public DistanceSettings GetDistanceSetting(int index) => distanceSettings[index];
    public void SetDistanceSetting(int index, DistanceSettings value) => distanceSettings[index] = value;
    public int GetDistanceSettingsCount() => distanceSettings.Length;
    public Renderer[] GetMeshes() => grenadeMeshes;
    public void SetMeshes(Renderer[] value) => grenadeMeshes = value;
    public ParticleSystem? GetExplosionEffect() => explosionEffect;
    public void SetExplosionEffect(ParticleSystem? value) => explosionEffect = value;
    public Rigidbody? GetRigidbody() => grenadeRigidbody;
}
