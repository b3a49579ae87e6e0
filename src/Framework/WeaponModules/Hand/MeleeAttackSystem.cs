/*
 * Announces swings on input and deals damage while the weapon's detection is on. Input only raises
 * OnAttackCallback; the animation calls StartDetection and StopDetection, and contacts reported by
 * meleeWeapon in between go through Strike. Quick use follows another path: the key asks the
 * inventory to bring the weapon up, OnEnable starts QuickAttack, and the coroutine ends the quick
 * use after animationTime.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Swings a melee weapon. Two animation events open and close the damage window.</summary>
public class MeleeAttackSystem : Component
{
    public MeleeWeapon meleeWeapon = null!;
    /// <summary>Seconds per swing.</summary>
    public float animationTime = 1;
    /// <summary>Enables a quick-melee key that works whatever is equipped.</summary>
    public bool inactiveAccess;
    public string inputActionName = "";
    [NotCloned] private InventorySystem inventorySystem = null!;
    [NotCloned] private EquippableItem weaponItem = null!;
    [NotCloned] private InputAction? quickAction;
    [NotCloned] private CoroutineObject coroutineObject = null!;
    [NotCloned] private float? lastAttackTime;

    public event Action? OnAttackCallback;

    protected override void Awake()
    {
        coroutineObject = new(this);
        meleeWeapon.OnTriggerEnterCallback += TriggerDetection;
        meleeWeapon.OnCollisionEnterCallback += CollisionDetection;
        // The damage window starts closed, so touching something before the first swing does no
        // harm.
        StopDetection();
        (inventorySystem, weaponItem) = (GetComponentInParent<InventorySystem>(includeInactive: true)!, GetComponent<EquippableObjectIdentifier>()!.item);
        // Kept from Awake to OnDestroy, so that the key also works while the weapon is put away.
        if (inactiveAccess && (quickAction = InputReceiver.Asset.FindAction(inputActionName)) is not null) quickAction.performed += OnInactiveAction;
    }
    protected override void OnDestroy() { if (quickAction is not null) quickAction.performed -= OnInactiveAction; }

    protected override void OnEnable()
    {
        InputReceiver.AttackAction.performed += OnAttackCallbackAction;
        if (inventorySystem.IsInQuickUse(weaponItem)) coroutineObject.Start(QuickAttack);
    }
    protected override void OnDisable()
    {
        InputReceiver.AttackAction.performed -= OnAttackCallbackAction;
        // A swing cut off by disabling may never reach its closing event, so the window is closed
        // here.
        StopDetection();
        coroutineObject.Stop();
    }

    public void StartDetection() => meleeWeapon.enabled = true;
    public void StopDetection() => meleeWeapon.enabled = false;

    protected void OnAttackCallbackAction(InputContext context)
    {
        // Before the first swing lastAttackTime is null, and a comparison with null is false, so
        // it passes. With a time of 1 and a swing at 10, a press at 10.8 is ignored and one at
        // 11.2 counts.
        if (inventorySystem.IsInQuickUse(weaponItem) || Time.time - lastAttackTime <= animationTime) return;
        lastAttackTime = Time.time;
        OnAttackCallback?.Invoke();
    }
    /// <summary>
    /// Does nothing while the weapon is in hand, where the attack key is used.
    /// </summary>
    protected void OnInactiveAction(InputContext context) { if (!sceneObject.activeInHierarchy) inventorySystem.BeginQuickUse(weaponItem); }

    protected IEnumerator QuickAttack()
    {
        OnAttackCallback?.Invoke();
        yield return new WaitSeconds(animationTime);
        inventorySystem.EndQuickUse(weaponItem);
    }

    protected void TriggerDetection(Collider other)
    {
        Vector3 direction = other.transform.position - transform.position;
        // A trigger gives no contact normal, so the push goes from the weapon towards the other
        // object's position. If the two coincide the direction is zero: damage is still dealt,
        // without a push.
        Strike(other, direction.Length() > 1e-5f ? Vector3.Normalize(direction) : default);
    }
    protected void CollisionDetection(Collision collision)
    {
        Strike(collision.collider, -collision.contact.normal);
        Decal.Spawn(meleeWeapon.decalMapping, collision.contact);
    }
    private void Strike(Collider other, Vector3 direction)
    {
        if (transform.IsChildOf(other.transform)) return; // ignore the attacker's own colliders
        DamageUtility.Apply(DamageUtility.TargetOf(other), meleeWeapon.GetDamage());
        // Objects without a rigidbody take the damage but no push.
        if (meleeWeapon.impulse > 0) other.attachedRigidbody?.AddForce(direction * meleeWeapon.impulse, ForceMode.Impulse);
    }
}
