using VantorFPSRuntime.Attributes;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules.HealthModules;

/// <summary>Someone who can be hurt, heals, dies and may come back.</summary>
public class CharacterHealth : ObjectHealth
{
    public enum DeathAnimation { AnimationOnly, RagdollOnly, Blend }

    public List<HealthEffect> healthEffect = [];
    public CharacterDeathEvent? characterDeathEvent;
    /// <summary>Without it, the dead stay dead.</summary>
    public CharacterRespawnEvent? characterRespawnEvent;
    [NotCloned] private CoroutineObject respawnDelayCoroutine = null!;

    [NotCloned] private float respawnIn;
    public List<HealthEffect> GetHealthEffect() => healthEffect;
    public void SetHealthEffect(List<HealthEffect> value) => healthEffect = value;

    protected override void Awake()
    {
        respawnDelayCoroutine = new(this);
        characterRespawnEvent?.Initialize(this);
        characterDeathEvent?.Initialize(this);
    }
    // Routines end with a deactivated object: the countdown and the effects go on where they were.
    protected override void OnEnable()
    {
        if (respawnDelayCoroutine.IsProcessing()) respawnDelayCoroutine.Start(RespawnLater, force: true);
        foreach (HealthEffect effect in healthEffect) effect.Resume();
    }

    protected override void Start()
    {
        InitializeHealthEffects();
        InitializeHealthHitAreas();
    }
    protected virtual void InitializeHealthEffects() { foreach (HealthEffect effect in healthEffect) effect.Initialization(this); }
    protected virtual void InitializeHealthHitAreas() { foreach (Hitbox area in sceneObject.GetComponentsInChildren<Hitbox>()) area.Initialize(this); }

    protected override void OnDead()
    {
        characterDeathEvent?.OnDead();
        if (characterRespawnEvent is null) return;
        respawnIn = characterRespawnEvent.delay;
        respawnDelayCoroutine.Start(RespawnLater, force: true);
    }
    protected override void OnRevive()
    {
        if (characterRespawnEvent is null) return;
        respawnDelayCoroutine.Stop();
        characterRespawnEvent.OnRevive();
    }

    private IEnumerator RespawnLater()
    {
        CharacterRespawnEvent respawn = characterRespawnEvent!;
        for (; respawnIn > 0; respawnIn -= Time.deltaTime)
        {
            respawn.OnDelayCounter(respawnIn);
            yield return null;
        }
        if (respawn.overrideTransformation) transform.SetPositionAndRotation(respawn.position, Angles.ToRotation(respawn.rotation));
        ApplyHealth(respawn.health);
    }
}

/// <summary>What happens to a character's health by itself.</summary>
public abstract class HealthEffect
{
    public abstract void Initialization(CharacterHealth characterHealth);
    /// <summary>The character has been enabled, possibly again.</summary>
    public virtual void Resume() { }
}

/// <summary>How fast somebody heals: so many points, so many seconds apart, beginning so long after the last harm.</summary>
public record struct RegenerationSettings(float rate, int value, float delay)
{
    public readonly float GetRate() => rate;
    public void SetRate(float seconds) => rate = seconds;
    public readonly int GetValue() => value;
    public void SetValue(int points) => value = points;
    public readonly float GetDelay() => delay;
    public void SetDelay(float seconds) => delay = seconds;
}

/// <summary>Heals slowly after some time without harm.</summary>
[HealthFunctionMenu("Regeneration", "Regeneration")]
public class RegenerationEffect : HealthEffect
{
    public RegenerationEffect() { }
    public RegenerationEffect(RegenerationSettings settings) => (rateTime, increasePoints, delayTime) = settings;

    public int increasePoints = 1;
    /// <summary>Seconds between two points, and from the last harm to the first of them.</summary>
    public float rateTime = 1, delayTime;
    [NotCloned] private CharacterHealth characterHealth = null!;

    [NotCloned] private CoroutineObject? healing;
    [NotCloned] private WaitSeconds delay = null!, rate = null!;

    public override void Initialization(CharacterHealth characterHealth)
    {
        (this.characterHealth, healing, delay, rate) = (characterHealth, new(characterHealth), new(delayTime), new(rateTime));
        characterHealth.OnTakeDamageCallback += _ => { if (characterHealth.IsAlive()) healing.Start(Heal, force: true); };
    }

    public override void Resume() { if (healing?.IsProcessing() == true) healing.Start(Heal, force: true); }

    private IEnumerator Heal()
    {
        yield return delay;
        while (characterHealth.IsAlive() && characterHealth.GetHealth() < characterHealth.GetMaxHealth())
        {
            characterHealth.ApplyHealth(increasePoints);
            yield return rate;
        }
    }
}

public abstract class CharacterDeathEvent
{
    public virtual void Initialize(HealthComponent health) { }
    public abstract void OnDead();
}

/// <summary>Carries out a list of actions when its character dies.</summary>
public class SwitcherEvent : CharacterDeathEvent
{
    public SceneEvent eventCallback = new();
    public override void OnDead() => eventCallback.Invoke();
}

/// <summary>How one comes back to life.</summary>
public abstract class CharacterRespawnEvent
{
    public float health = 100, delay = 3;
    /// <summary>Comes back at a certain place, not where he fell.</summary>
    public bool overrideTransformation = true;
    public Vector3 position;
    /// <summary>Degrees.</summary>
    public Vector3 rotation;
    [NotCloned] private CharacterHealth characterHealth = null!;

    public CharacterHealth GetCharacterHealth() => characterHealth;
    public float GetHealth() => health;
    public void SetHealth(float value) => health = value;
    public float GetDelay() => delay;
    public void SetDelay(float value) => delay = value;

    public virtual void Initialize(CharacterHealth health) => characterHealth = health;
    public abstract void OnRevive();
    /// <summary>In each frame until then.</summary>
    public virtual void OnDelayCounter(float remaningTime) { }
}

public class RespawnEngineEvent : CharacterRespawnEvent
{
    public SceneEvent revive = new();
    /// <summary>With the seconds that are left.</summary>
    public SceneEvent<float> wakeUpTimer = new();
    public override void OnDelayCounter(float remaningTime) => wakeUpTimer.Invoke(remaningTime);
    public override void OnRevive() => revive.Invoke();
}
