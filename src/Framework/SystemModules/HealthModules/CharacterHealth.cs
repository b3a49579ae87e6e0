/*
 * Adds passive effects, a death event and a timed respawn to a character's health. Awake prepares
 * the two events, while Start hands the character to its effects and hitboxes. Death raises the
 * death event and then starts a countdown, which ends by moving the character if asked and
 * applying the respawn health; a revival stops the countdown. The time left is kept in a field, so
 * disabling the character pauses the countdown instead of restarting it.
 */
using VantorFPSRuntime.Attributes;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules.HealthModules;

/// <summary>A character's health, with health effects, death and respawn.</summary>
public class CharacterHealth : ObjectHealth
{
    public enum DeathAnimation { AnimationOnly, RagdollOnly, Blend }

    /// <summary>
    /// Fill this before Start, which initializes the effects it finds here.
    /// </summary>
    public List<HealthEffect> healthEffect = [];
    public CharacterDeathEvent? characterDeathEvent;
    /// <summary>Null for no respawn.</summary>
    public CharacterRespawnEvent? characterRespawnEvent;
    [NotCloned] private CoroutineObject respawnDelayCoroutine = null!;

    /// <summary>
    /// Kept outside the coroutine so that a restart continues from it: with a delay of 3, disabling
    /// after 1.2 seconds leaves 1.8 to run.
    /// </summary>
    [NotCloned] private float respawnIn;

    protected override void Awake()
    {
        // Must exist before OnEnable, which queries it.
        respawnDelayCoroutine = new(this);
        characterRespawnEvent?.Initialize(this);
        characterDeathEvent?.Initialize(this);
    }
    // Deactivation kills coroutines, so resume the respawn countdown and the effects.
    protected override void OnEnable()
    {
        if (respawnDelayCoroutine.IsProcessing()) respawnDelayCoroutine.Start(RespawnLater, force: true);
        // On the first enable this runs before Start has initialized the effects, so a Resume
        // override must cope with being called early.
        foreach (HealthEffect effect in healthEffect) effect.Resume();
    }

    protected override void Start()
    {
        InitializeHealthEffects();
        InitializeHealthHitAreas();
    }
    protected virtual void InitializeHealthEffects() { foreach (HealthEffect effect in healthEffect) effect.Initialization(this); }
    protected virtual void InitializeHealthHitAreas() { foreach (Hitbox area in sceneObject.GetComponentsInChildren<Hitbox>()) area.Initialize(this); }

    /// <summary>
    /// The death event comes first, so its listeners run before the countdown begins. Without a
    /// respawn event the method ends there and no countdown starts.
    /// </summary>
    protected override void OnDead()
    {
        characterDeathEvent?.OnDead();
        if (characterRespawnEvent is null) return;
        // Refilled on each death, before the coroutine starts, because the coroutine only counts
        // down whatever it finds here.
        respawnIn = characterRespawnEvent.delay;
        respawnDelayCoroutine.Start(RespawnLater, force: true);
    }
    protected override void OnRevive()
    {
        if (characterRespawnEvent is null) return;
        // Without this, a character revived early would still be moved and given the respawn
        // health when the countdown ran out.
        respawnDelayCoroutine.Stop();
        characterRespawnEvent.OnRevive();
    }

    private IEnumerator RespawnLater()
    {
        // Not null here, because OnDead starts the countdown only when a respawn event is set. The
        // local keeps the same event to the end, even if the field is reassigned.
        CharacterRespawnEvent respawn = characterRespawnEvent!;
        // Listeners see only values above zero, starting with the full delay. A delay of zero or
        // less skips the loop and respawns at once.
        for (; respawnIn > 0; respawnIn -= Time.deltaTime)
        {
            respawn.OnDelayCounter(respawnIn);
            yield return null;
        }
        // Moves before applying health, so whatever reacts to the health change finds the
        // character already in its new place.
        if (respawn.overrideTransformation) transform.SetPositionAndRotation(respawn.position, Angles.ToRotation(respawn.rotation));
        ApplyHealth(respawn.health);
    }

    public List<HealthEffect> GetHealthEffect() => healthEffect;
    public void SetHealthEffect(List<HealthEffect> value) => healthEffect = value;
}

/// <summary>A passive effect on a character's health.</summary>
public abstract class HealthEffect
{
    public abstract void Initialization(CharacterHealth characterHealth);
    /// <summary>Called whenever the character is enabled.</summary>
    public virtual void Resume() { }
}

/// <summary>Seconds per tick, points per tick, and the delay after the last damage.</summary>
public record struct RegenerationSettings(float rate, int value, float delay)
{
    public readonly float GetRate() => rate;
    public void SetRate(float seconds) => rate = seconds;
    public readonly int GetValue() => value;
    public void SetValue(int points) => value = points;
    public readonly float GetDelay() => delay;
    public void SetDelay(float seconds) => delay = seconds;
}

/// <summary>Regenerates health after some time without damage.</summary>
[HealthFunctionMenu("Regeneration", "Regeneration")]
public class RegenerationEffect : HealthEffect
{
    public RegenerationEffect() { }
    /// <summary>
    /// Deconstruction goes by position, so the targets must keep the record's order of rate, value,
    /// delay. Settings of (0.5, 2, 3) wait 3 seconds after damage, then apply 2 points every 0.5
    /// seconds.
    /// </summary>
    public RegenerationEffect(RegenerationSettings settings) => (rateTime, increasePoints, delayTime) = settings;

    public int increasePoints = 1;
    /// <summary>Seconds between ticks, and from the last damage to the first tick.</summary>
    public float rateTime = 1, delayTime;
    [NotCloned] private CharacterHealth characterHealth = null!;

    [NotCloned] private CoroutineObject? healing;
    /// <summary>
    /// Built once in Initialization from delayTime and rateTime, so later changes to those fields
    /// do not alter the waits.
    /// </summary>
    [NotCloned] private WaitSeconds delay = null!, rate = null!;

    public override void Initialization(CharacterHealth characterHealth)
    {
        (this.characterHealth, healing, delay, rate) = (characterHealth, new(characterHealth), new(delayTime), new(rateTime));
        // Each hit that leaves the character alive restarts the coroutine, and with it the full
        // delay. A fatal hit starts nothing.
        characterHealth.OnTakeDamageCallback += _ => { if (characterHealth.IsAlive()) healing.Start(Heal, force: true); };
    }

    /// <summary>
    /// Healing is null until Initialization has run, which makes an early call harmless. Healing
    /// that was under way begins again with its delay; finished healing stays finished.
    /// </summary>
    public override void Resume() { if (healing?.IsProcessing() == true) healing.Start(Heal, force: true); }

    private IEnumerator Heal()
    {
        yield return delay;
        // Checked again before each tick, so death or full health ends the healing until the next
        // damage starts it.
        while (characterHealth.IsAlive() && characterHealth.GetHealth() < characterHealth.GetMaxHealth())
        {
            characterHealth.ApplyHealth(increasePoints);
            yield return rate;
        }
    }
}

/// <summary>
/// Reaction to a death. Initialize is called once from the character's Awake, and OnDead on each
/// death.
/// </summary>
public abstract class CharacterDeathEvent
{
    public virtual void Initialize(HealthComponent health) { }
    public abstract void OnDead();
}

/// <summary>Invokes a scene event when the character dies.</summary>
public class SwitcherEvent : CharacterDeathEvent
{
    public SceneEvent eventCallback = new();
    public override void OnDead() => eventCallback.Invoke();
}

/// <summary>Respawn settings and callbacks.</summary>
public abstract class CharacterRespawnEvent
{
    /// <summary>
    /// Both are read at respawn time: the delay when the character dies, the health when the
    /// countdown ends.
    /// </summary>
    public float health = 100, delay = 3;
    /// <summary>Respawns at the given position instead of where the character died.</summary>
    public bool overrideTransformation = true;
    public Vector3 position;
    /// <summary>Degrees.</summary>
    public Vector3 rotation;
    /// <summary>
    /// Set by Initialize, so an override must call the base method for GetCharacterHealth to work.
    /// </summary>
    [NotCloned] private CharacterHealth characterHealth = null!;

    public CharacterHealth GetCharacterHealth() => characterHealth;
    public float GetHealth() => health;
    public void SetHealth(float value) => health = value;
    public float GetDelay() => delay;
    public void SetDelay(float value) => delay = value;

    public virtual void Initialize(CharacterHealth health) => characterHealth = health;
    public abstract void OnRevive();
    /// <summary>Called every frame of the countdown.</summary>
    public virtual void OnDelayCounter(float remaningTime) { }
}

/// <summary>
/// Forwards the countdown and the revival to scene events, so that a scene can respond without a
/// class of its own.
/// </summary>
public class RespawnEngineEvent : CharacterRespawnEvent
{
    /// <summary>
    /// Raised on a revival, whether or not the countdown had run out.
    /// </summary>
    public SceneEvent revive = new();
    /// <summary>Raised with the remaining seconds.</summary>
    public SceneEvent<float> wakeUpTimer = new();
    public override void OnDelayCounter(float remaningTime) => wakeUpTimer.Invoke(remaningTime);
    public override void OnRevive() => revive.Invoke();
}
