namespace VantorFPSRuntime.WeaponModules;

/// <summary>What one pull of the trigger does; several together say what a weapon can.</summary>
[Flags]
public enum FireMode
{
    Mute = 0, Single = 1,
    /// <summary>A burst.</summary>
    Queue = 2,
    /// <summary>For as long as the trigger is held.</summary>
    Free = 4,
    All = -1,
}

// What a designer sets. Rates are rounds a minute.
public abstract partial class WeaponShootingSystem
{
    /// <summary>All that the shooter can choose.</summary>
    public FireMode fireMode = FireMode.Single | FireMode.Free;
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
    public static float ConvertRPMToDelay(float rpm) => 60 / rpm;
    public static WaitSeconds ConvertRPMToInstruction(float rpm) => new(ConvertRPMToDelay(rpm));

    /// <summary>Puts a muzzle point where the eye is.</summary>
    public Transform CreateFirePoint()
    {
        Transform point = new SceneObject($"Fire point [{name}]", transform).transform;
        point.SetLocalPose(Camera.main?.transform.localPosition ?? Vector3.Zero, transform.localRotation);
        return point;
    }
}
