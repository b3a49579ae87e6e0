/*
 * Mirrors the inventory's equipped item as a model held by the third-person body. Inventory events
 * look the item up in weaponDictionary, show its model and play its select state; the entry stays
 * in held until the item is hidden, tossed or replaced. The rig's IKPass reads held in each pass
 * to put the hands on the model. Showing an item first hides all models and clears held, so that
 * the previous one doesn't stay visible.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Shows the equipped item in the hands of the third-person body.</summary>
public class RemoteBodyWeapon : Component
{
    /// <summary>An item's third-person model and hand targets.</summary>
    public class WeaponSettings
    {
        public SceneObject weapon = null!;
        public AnimatorState selectState = AnimatorState.none;
        public Transform? leftHandTarget, rightHandTarget;

        public SceneObject GetWeapon() => weapon;
        public void SetWeapon(SceneObject value) => weapon = value;
        public AnimatorState GetSelectState() => selectState;
        public void SetSelectState(AnimatorState value) => selectState = value;
        public Transform? GetLeftHandTarget() => leftHandTarget;
        public void SetLeftHandTarget(Transform? value) => leftHandTarget = value;
        public Transform? GetRightHandTarget() => rightHandTarget;
        public void SetRightHandTarget(Transform? value) => rightHandTarget = value;
    }

    /// <summary>
    /// Stores the arrays of keys and values that SerializableDictionary reads and writes through
    /// these overrides.
    /// </summary>
    public class WeaponDictionary : SerializableDictionary<EquippableItem, WeaponSettings>
    {
        private EquippableItem[]? keys;
        private WeaponSettings[]? values;
        protected override EquippableItem[]? GetKeys() => keys;
        protected override WeaponSettings[]? GetValues() => values;
        protected override void SetKeys(EquippableItem[]? keys) => this.keys = keys;
        protected override void SetValues(WeaponSettings[]? values) => this.values = values;
    }

    public InventorySystem inventorySystem = null!;
    public WeaponDictionary weaponDictionary = new();
    [NotCloned] private Animator animator = null!;
    [NotCloned] private HumanoidRig? rig;
    /// <summary>The item on display, which may still be being equipped.</summary>
    [NotCloned] private WeaponSettings? held;

    protected override void Awake()
    {
        (animator, rig) = (GetComponent<Animator>()!, GetComponent<HumanoidRig>());
        DiactivateAllWeapons();
    }
    protected override void OnEnable()
    {
        inventorySystem.OnEquipStartedCallback += AcivateWeapon;
        // By now the start of equipping has usually shown the item; ShowIfMissing then does
        // nothing, as showing it again would replay the select state.
        inventorySystem.OnEquipPerformedCallback += ShowIfMissing;
        inventorySystem.OnHideCallback += DiactivateAllWeapons;
        inventorySystem.OnTossItemCallback += DiacivateWeapon;
        if (rig is not null) rig.IKPass += SetHandTargets;
        DiactivateAllWeapons(); // the inventory may have dropped one meanwhile
        // An item equipped while this component was disabled raised no event here, so it is
        // fetched from the inventory.
        if (inventorySystem.IsEquipped()) AcivateWeapon(inventorySystem.GetEquippedItem()!);
    }
    protected override void OnDisable()
    {
        inventorySystem.OnEquipStartedCallback -= AcivateWeapon;
        inventorySystem.OnEquipPerformedCallback -= ShowIfMissing;
        inventorySystem.OnHideCallback -= DiactivateAllWeapons;
        inventorySystem.OnTossItemCallback -= DiacivateWeapon;
        if (rig is not null) rig.IKPass -= SetHandTargets;
    }

    private void AcivateWeapon(EquippableItem item)
    {
        DiactivateAllWeapons();
        // An item without an entry leaves held null: no model appears, and SetHandTargets sets no
        // goals.
        if (!weaponDictionary.TryGetValue(item, out held)) return;
        held.weapon.SetActive(true);
        if (!string.IsNullOrEmpty(held.selectState.GetName())) animator.CrossFadeInFixedTime(held.selectState);
    }
    /// <summary>Shows an item that was equipped before the body was enabled.</summary>
    private void ShowIfMissing(EquippableItem item) { if (held is null) AcivateWeapon(item); }
    private void DiacivateWeapon(InventoryItem item)
    {
        // Tossing an item other than the one on display must not empty the hands, hence the
        // comparison with held.
        if (item is EquippableItem tossed && weaponDictionary.TryGetValue(tossed, out WeaponSettings? settings) && settings == held) DiactivateAllWeapons();
    }
    private void DiactivateAllWeapons()
    {
        // Each entry needs a model, as a null one would end the loop with an exception.
        foreach (WeaponSettings settings in weaponDictionary.Values) settings.weapon.SetActive(false);
        held = null;
    }

    private void SetHandTargets(int layer)
    {
        // Goals last for one frame, so they are set in each pass. SetIKTarget replaces the whole
        // goal: if another listener sets the same hand, the one that runs last wins.
        if (held is null) return;
        if (held.leftHandTarget.IsAlive()) rig!.SetIKTarget(IKGoal.LeftHand, held.leftHandTarget, 1);
        if (held.rightHandTarget.IsAlive()) rig!.SetIKTarget(IKGoal.RightHand, held.rightHandTarget, 1);
    }
}
