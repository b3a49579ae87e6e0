/*
 * Varies a pooled decal each time it is enabled, so that repeated hits look and sound different.
 * Awake caches the optional audio source and renderer, and OnEnable then applies a random
 * rotation, scale and sound. While active, Update shows or hides the mark according to the surface
 * it sits on. Returning to the pool restores the original transform.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime;

/// <summary>A pooled decal with a random scale, rotation and impact sound.</summary>
public class DecalObject : PoolObject
{
    /// <summary>
    /// The values index into the rotation vector, so their order must stay X, Y, Z.
    /// </summary>
    public enum RotationAxis { X, Y, Z }

    /// <summary>
    /// Both the random values and the reset start from these, so variations do not build up over
    /// repeated use.
    /// </summary>
    private Vector3 originalScale = Vector3.One, originalRotation;
    private bool randomizeScale = true;
    /// <summary>
    /// Added to the original scale, not multiplied: with these defaults a scale of 1 becomes 1.5 to
    /// 2.
    /// </summary>
    private float minRandomScale = 0.5f, maxRandomScale = 1;
    private bool randomizeRotation = true;
    private RotationAxis rotationAxis = RotationAxis.Y;
    private float minRandomRotation = -180, maxRandomRotation = 180;
    private AudioClip[] sounds = [];
    [NotCloned] private AudioSource? audioSource;
    /// <summary>What it marks. When that shatters, the mark goes, but not its splash.</summary>
    [NotCloned] internal Collider? surface;
    [NotCloned] private DecalRenderer? mark;

    protected override void Awake()
    {
        base.Awake();
        audioSource = GetComponent<AudioSource>();
        mark = GetComponent<DecalRenderer>();
    }

    /// <summary>
    /// Runs on every activation, not just the first, which gives a reused decal a new look.
    /// </summary>
    protected override void OnEnable()
    {
        if (randomizeRotation) ApplyRandomRotation();
        if (randomizeScale) ApplyRandomScale();
        PlayRandomSound();
    }

    /// <summary>
    /// The pattern fails only for a surface that exists and is disabled, so a decal without a
    /// surface stays visible. Toggling the renderer alone leaves the rest of the object running,
    /// and the mark returns if the surface is enabled again.
    /// </summary>
    protected override void Update() { if (mark is not null) mark.enabled = surface is not { enabled: false }; }

    protected override void OnAfterPush() => ResetTransform();

    public Vector3 GetRandomRotation()
    {
        Vector3 angles = originalRotation;
        // Replaces one angle and keeps the other two. With the defaults the result is 0, a value
        // from -180 to 180, and 0.
        angles[(int)rotationAxis] = Rng.Range(minRandomRotation, maxRandomRotation);
        return angles;
    }
    protected virtual void ApplyRandomRotation() => transform.eulerAngles = GetRandomRotation();

    /// <summary>The original scale plus one random value on all axes.</summary>
    public Vector3 GetRandomScale() => originalScale + new Vector3(Rng.Range(minRandomScale, maxRandomScale));
    protected virtual void ApplyRandomScale() => transform.localScale = GetRandomScale();

    /// <summary>
    /// Does nothing without sounds or without an audio source on the object.
    /// </summary>
    public void PlayRandomSound() { if (sounds.Length > 0) audioSource?.PlayOneShot(Rng.Pick<AudioClip>(sounds)); }
    /// <summary>
    /// Rotation is restored in world space and scale in local space, matching the two Apply
    /// methods.
    /// </summary>
    public void ResetTransform() => (transform.eulerAngles, transform.localScale) = (originalRotation, originalScale);

    public Vector3 GetOriginalScale() => originalScale;
    public void SetOriginalScale(Vector3 value) => originalScale = value;
    public Vector3 GetOriginalRotation() => originalRotation;
    public void SetOriginalRotation(Vector3 value) => originalRotation = value;
    public RotationAxis GetRotationAxis() => rotationAxis;
    public void SetRotationAxis(RotationAxis value) => rotationAxis = value;
    public float GetMinRandomRotation() => minRandomRotation;
    public void SetMinRandomRotation(float value) => minRandomRotation = value;
    public float GetMaxRandomRotation() => maxRandomRotation;
    public void SetMaxRandomRotation(float value) => maxRandomRotation = value;
    public bool RandomizeRotation { get => randomizeRotation; set => randomizeRotation = value; }
    public float GetMinRandomScale() => minRandomScale;
    public void SetMinRandomScale(float value) => minRandomScale = value;
    public float GetMaxRandomScale() => maxRandomScale;
    public void SetMaxRandomScale(float value) => maxRandomScale = value;
    public bool RandomizeScale { get => randomizeScale; set => randomizeScale = value; }
    public AudioClip[] GetSounds() => sounds;
    public void SetSounds(AudioClip[] value) => sounds = value;
}
