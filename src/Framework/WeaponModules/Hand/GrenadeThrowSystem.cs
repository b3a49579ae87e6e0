/*
 * Throws a grenade in two separate steps: input starts the throw and its events, and the animation
 * later calls Throw, which spends the ammo and launches a pooled grenade. There are two ways in.
 * With the item equipped, the attack key starts the throw; with quick use, the inventory is asked
 * to bring the item up, and OnEnable then starts the throw without further input. WaitForAnimation
 * ends the quick use after animationTime.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Throws grenades. An animation event releases each one.</summary>
public class GrenadeThrowSystem : Component
{
    /// <summary>Whether the throw starts on key press or on release.</summary>
    public enum InputCallback { Pressed, Released }

    public InputCallback inputCallback;
    /// <summary>The spawn point, and the transform whose forward is the throw direction.</summary>
    public Transform throwPoint = null!, throwDirection = null!;
    /// <summary>
    /// The time is how long the throw keeps a quick use open; it doesn't decide when the grenade
    /// leaves the hand.
    /// </summary>
    public float animationTime, force;
    public PhysicsGrenade grenade = null!;
    /// <summary>Enables a quick-throw key that works whatever is equipped.</summary>
    public bool inactiveAccess;
    public string inputActionName = "";
    [NotCloned] private AmmoSystem ammoSystem = null!;
    [NotCloned] private InventorySystem inventorySystem = null!;
    [NotCloned] private EquippableItem weaponItem = null!;
    [NotCloned] private InputAction? quickAction;
    [NotCloned] private CoroutineObject throwCoroutine = null!;

    public event Action? OnThrowStarted, OnAnimationTimeStartedCallback;
    public event Action<PhysicsGrenade>? OnThrowCallback;

    protected override void Awake()
    {
        (ammoSystem, throwCoroutine) = (GetComponent<AmmoSystem>()!, new(this));
        (inventorySystem, weaponItem) = (GetComponentInParent<InventorySystem>(includeInactive: true)!, GetComponent<EquippableObjectIdentifier>()!.item);
        // Subscribed here and not in OnEnable, because the key has to work while this object is
        // inactive. OnDestroy therefore removes it, not OnDisable.
        if (inactiveAccess && (quickAction = InputReceiver.Asset.FindAction(inputActionName)) is not null) quickAction.performed += OnInactiveAction;
    }
    protected override void OnDestroy() { if (quickAction is not null) quickAction.performed -= OnInactiveAction; }

    protected override void OnEnable()
    {
        RegisterInputCallbacks();
        // In a normal equip nothing starts yet, and the throw waits for the attack key.
        if (!inventorySystem.IsInQuickUse(weaponItem)) return;
        OnThrowStarted?.Invoke();
        throwCoroutine.Start(WaitForAnimation);
    }
    protected override void OnDisable()
    {
        UnregisterInputCallbacks();
        throwCoroutine.Stop();
    }

    protected void RegisterInputCallbacks()
    {
        InputReceiver.AttackAction.started += OnThrowAction;
        InputReceiver.AttackAction.performed += OnThrowAction;
        InputReceiver.AttackAction.canceled += OnThrowAction;
    }
    protected void UnregisterInputCallbacks()
    {
        InputReceiver.AttackAction.started -= OnThrowAction;
        InputReceiver.AttackAction.performed -= OnThrowAction;
        InputReceiver.AttackAction.canceled -= OnThrowAction;
    }

    /// <summary>
    /// Only looks at the count; the grenade is taken in Throw, so a throw that is cut short before
    /// then costs nothing.
    /// </summary>
    private bool HasGrenade => ammoSystem.GetAmmoCount() > 0;

    protected void OnThrowAction(InputContext context)
    {
        // A quick use already runs its throw from OnEnable, so the attack key must not start
        // another.
        if (inventorySystem.IsInQuickUse(weaponItem) || !HasGrenade) return;
        // Raised as the key goes down in both input modes, so with Released the wind-up can be
        // held until the key is let go.
        if (context.started) OnThrowStarted?.Invoke();
        if (inputCallback == InputCallback.Pressed ? context.performed : context.canceled) throwCoroutine.Start(WaitForAnimation);
    }
    protected void OnInactiveAction(InputContext context)
    {
        if (!HasGrenade || inventorySystem.IsInQuickUse(weaponItem)) return;
        // An inactive object is brought up through the inventory and continues in OnEnable. If it
        // is already in hand, the throw starts directly, and OnThrowStarted is raised only if the
        // coroutine accepted the start.
        if (!sceneObject.activeInHierarchy) inventorySystem.BeginQuickUse(weaponItem);
        else if (throwCoroutine.Start(WaitForAnimation)) OnThrowStarted?.Invoke();
    }

    protected IEnumerator WaitForAnimation()
    {
        OnAnimationTimeStartedCallback?.Invoke();
        yield return new WaitSeconds(animationTime);
        inventorySystem.EndQuickUse(weaponItem);
    }

    /// <summary>Animation event.</summary>
    public void Throw()
    {
        // Checked again at release, because the ammo may have changed since the key was pressed.
        if (!ammoSystem.RemoveAmmo(1)) return;
        PoolManager? pool = Singleton<PoolManager>.GetRuntimeInstance();
        if (pool?.CreateOrPop<PhysicsGrenade>(grenade, throwPoint.position, throwPoint.rotation) is not { } thrown) return;
        thrown.PullPin();
        // An impulse is divided by the mass, so a heavier grenade leaves more slowly for the same
        // force.
        thrown.GetRigidbody()?.AddForce(throwDirection.forward * force, ForceMode.Impulse);
        OnThrowCallback?.Invoke(thrown);
    }

    public Transform GetThrowDirection() => throwPoint;
    public void SetThrowDirection(Transform value) => throwPoint = value;
    public float GetForce() => force;
    public void SetForce(float value) => force = value;
    public PhysicsGrenade GetGrenade() => grenade;
    public void SetGrenade(PhysicsGrenade value) => grenade = value;
}
