/*
 * Holds the settings of a weapon and the conversion from fire rate to delay. The firing loops turn
 * a rate into a wait once, when they start, so a new rate counts from the next time a mode is
 * activated, while queueCount is read at the start of each burst.
 */
namespace VantorFPSRuntime.WeaponModules;

/// <summary>Fire modes; combined, the set that a weapon supports.</summary>
[Flags]
public enum FireMode
{
    /// <summary>
    /// Each mode has its own bit, so 5 supports Single and Free. Mute has no bit and can't be
    /// reached by cycling.
    /// </summary>
    Mute = 0, Single = 1,
    /// <summary>Burst fire.</summary>
    Queue = 2,
    /// <summary>Full auto.</summary>
    Free = 4,
    /// <summary>
    /// All bits set, so a test against any mode's bit succeeds.
    /// </summary>
    All = -1,
}

// Settings. Fire rates are in rounds per minute.
public abstract partial class WeaponShootingSystem
{
    /// <summary>The modes that the player can select.</summary>
    public FireMode fireMode = FireMode.Single | FireMode.Free;
    /// <summary>
    /// Parsed by name in Awake and again on each enabling. A name that doesn't parse leaves the
    /// mode at Mute in Awake and starts no loop.
    /// </summary>
    public string startFireMode = nameof(FireMode.Free);
    /// <summary>The muzzle.</summary>
    public Transform firePoint = null!;
    public float singleRPM = 700;
    public float freeRPM = 700;
    public float queueRPM = 700;
    /// <summary>Shots in a burst.</summary>
    public int queueCount = 3;
    public RecoilMapping? recoilMapping;
    public FireSounds fireSounds = new();
    public FireSounds dryFireSounds = new();
    public ParticleSystem[] particleEffects = [];

    public FireMode GetFireMode() => fireMode;
    public void SetFireMode(FireMode value) => fireMode = value;
    public Transform GetFirePoint() => firePoint;
    public void SetFirePoint(Transform value) => firePoint = value;
    public float GetSingleFireRate() => singleRPM;
    public void SetSingleFireRate(float value) => singleRPM = value;
    public float GetFreeFireRate() => freeRPM;
    public void SetFreeFireRate(float value) => freeRPM = value;
    public float GetQueueFireRate() => queueRPM;
    public void SetQueueFireRate(float value) => queueRPM = value;
    public int GetQueueCount() => queueCount;
    public void SetQueueCount(int value) => queueCount = value;
    public FireSounds GetFireSounds() => fireSounds;
    public void SetFireSounds(FireSounds value) => fireSounds = value;
    public FireSounds GetDryFireSounds() => dryFireSounds;
    public void SetDryFireSounds(FireSounds value) => dryFireSounds = value;
    public ParticleSystem[] GetParticleEffects() => particleEffects;
    public void SetParticleEffects(ParticleSystem[] value) => particleEffects = value;

    public static IEnumerable<string> GetFireModes() => [nameof(FireMode.Mute), nameof(FireMode.Single), nameof(FireMode.Queue), nameof(FireMode.Free)];
    /// <summary>
    /// 600 rounds per minute give 0.1 seconds between shots; a rate of 0 gives infinity.
    /// </summary>
    public static float ConvertRPMToDelay(float rpm) => 60 / rpm;
    public static WaitSeconds ConvertRPMToInstruction(float rpm) => new(ConvertRPMToDelay(rpm));

    /// <summary>Creates a fire point at the camera's local position.</summary>
    public Transform CreateFirePoint()
    {
        Transform point = new SceneObject($"Fire point [{name}]", transform).transform;
        // Without a main camera the point sits at the weapon's own origin.
        point.SetLocalPose(Camera.main?.transform.localPosition ?? Vector3.Zero, transform.localRotation);
        return point;
    }
}
