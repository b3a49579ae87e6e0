/*
 * Adds named accessors to the generic receivers, which themselves hold just a source and an
 * element. Each extension block applies by the receiver's type arguments or by its concrete class,
 * so a receiver offers the names that suit its source. The accessors keep no state: they read and
 * write the receiver's own fields, and the next LateUpdate uses a new source.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>Named accessors for each receiver's source and element.</summary>
public static class ReceiverAccessors
{
    /// <summary>
    /// The element is found in the receiver's Awake, so these three getters return null before
    /// that.
    /// </summary>
    extension<TSource>(Receiver<TSource, Text> readout) where TSource : Component { public Text GetTextComponent() => readout.element; }
    extension<TSource>(Receiver<TSource, Image> readout) where TSource : Component { public Image GetImageComponent() => readout.element; }
    extension<TSource>(Receiver<TSource, Slider> readout) where TSource : Component { public Slider GetSliderComponent() => readout.element; }

    extension<TElement>(Receiver<AmmoSystem, TElement> readout) where TElement : Component
    {
        public AmmoSystem? GetAmmoSystem() => readout.source;
        // Null is accepted: LateUpdate then skips Show, and the element keeps its last content.
        public void SetAmmoSystem(AmmoSystem? value) => readout.source = value;
    }
    extension(Receiver<WeaponReloadSystem, Text> readout)
    {
        public WeaponReloadSystem? GetReloadSystem() => readout.source;
        public void SetReloadSystem(WeaponReloadSystem? value) => readout.source = value;
    }
    extension(ClipSliderDrawer readout)
    {
        public WeaponReloadSystem? GetWeaponReloadSystem() => readout.source;
        public void SetWeaponReloadSystem(WeaponReloadSystem? value) => readout.source = value;
    }
    extension(FireModeReceiver readout)
    {
        public WeaponShootingSystem? GetShootingSystem() => readout.source;
        public void SetShootingSystem(WeaponShootingSystem? value) => readout.source = value;
    }
    /// <summary>
    /// Open in the element type, so one block serves the name, type and image receivers. The
    /// Component constraint repeats the one on Receiver, without which the type would not compile.
    /// </summary>
    extension<TElement>(Receiver<EquippableObjectIdentifier, TElement> readout) where TElement : Component
    {
        public EquippableObjectIdentifier? GetEquippableObjectIdentifier() => readout.source;
    }
    /// <summary>
    /// Covers both the health bar and the health number, whose elements differ. The search below
    /// tries parents first and turns to children only if they have no match.
    /// </summary>
    extension<TElement>(Receiver<ObjectHealth, TElement> readout) where TElement : Component
    {
        public ObjectHealth? GetHealthReference() => readout.source;
        public void SetHealthReference(ObjectHealth? value) => readout.source = value;

        /// <summary>If no source is set, finds a health component in the parents or children.</summary>
        public void FindHealthComponent() => readout.source ??=
            readout.GetComponentInParent<ObjectHealth>(includeInactive: true) ?? readout.GetComponentInChildren<ObjectHealth>(includeInactive: true);
    }
}
