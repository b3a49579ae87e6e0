/*
 * Turns the physics callbacks of a hitbox into two events and holds the damage, impulse and decal
 * of the weapon. A trigger contact is announced on the first stay callback that adds the collider
 * to the set, so later callbacks of the same overlap stay silent. Leaving the hitbox or
 * re-enabling the component allows it to be announced again.
 */
namespace VantorFPSRuntime.WeaponModules;

/// <summary>The hitbox of a melee weapon: reports contacts while enabled.</summary>
public class MeleeWeapon : Component, ITriggerStay, ITriggerExit, ICollisionEnter
{
    public float damage, impulse;
    public DecalMapping? decalMapping;
    /// <summary>Current overlaps, tracked in OnTriggerStay because a swing may start inside its target.</summary>
    [NotCloned] private readonly HashSet<Collider> touched = [];

    public event Action<Collider>? OnTriggerEnterCallback;
    public event Action<Collision>? OnCollisionEnterCallback;

    /// <summary>
    /// The multiplier is applied on reading; the field and SetDamage hold the unscaled value.
    /// </summary>
    public float GetDamage() => damage * WeaponUtilities.DamageMultiplier;
    public void SetDamage(float value) => damage = value;
    public float GetImpulse() => impulse;
    public void SetImpulse(float value) => impulse = value;
    public DecalMapping? GetDecalMapping() => decalMapping;
    public void SetDecalMapping(DecalMapping? value) => decalMapping = value;

    protected override void OnEnable() => touched.Clear();
    public void OnTriggerStay(Collider other) { if (touched.Add(other)) OnTriggerEnterCallback?.Invoke(other); }
    public void OnTriggerExit(Collider other) => touched.Remove(other);
    public void OnCollisionEnter(Collision collision) => OnCollisionEnterCallback?.Invoke(collision);
}
