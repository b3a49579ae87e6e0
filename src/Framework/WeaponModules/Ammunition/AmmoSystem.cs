/*
 * Keeps a bounded stock of rounds and declares the interfaces for changing and reading it. Adding
 * and removing go through two static helpers that either meet the whole request or change nothing,
 * and return which it was; the setters clamp instead. The helpers take the stock by reference, so
 * the derived reload system uses them for its reserve too.
 */
namespace VantorFPSRuntime
{
    public interface IAmmoSystem { bool AddAmmo(int count); bool RemoveAmmo(int count); }
    public interface IAmmunition { int GetAmmoCount(); }
    public interface IReloadSystem { bool IsReloading(); bool AddClip(int count); bool RemoveClip(int count); }
}

namespace VantorFPSRuntime.WeaponModules
{
    public interface IClipCount { int GetClipCount(); }

    /// <summary>An ammo counter: rounds in a magazine, or grenades carried.</summary>
    public class AmmoSystem : Component, IAmmoSystem, IAmmunition
    {
        public int ammoCount, maxAmmoCount;
        public bool unlimitedAmmo;

        public virtual int GetAmmoCount() => ammoCount;

        /// <summary>Fails unless all of them fit.</summary>
        public virtual bool AddAmmo(int count) => TryAdd(ref ammoCount, count, maxAmmoCount);
        /// <summary>
        /// Either unlimited flag reports success and leaves the count as it is.
        /// </summary>
        public virtual bool RemoveAmmo(int count) => unlimitedAmmo || WeaponUtilities.UnlimitedAmmo || TryRemove(ref ammoCount, count);

        public virtual void SetAmmoCount(int count) { if (count >= 0) ammoCount = Math.Min(count, maxAmmoCount); }
        public void SetMaxAmmoCount(int count)
        {
            maxAmmoCount = Math.Max(0, count);
            // A lower maximum discards the excess: 25 rounds with a new maximum of 20 become 20.
            ammoCount = Math.Clamp(ammoCount, 0, maxAmmoCount);
        }

        // Negative counts are rejected.
        protected static bool TryAdd(ref int stock, int count, int max)
        {
            // With 28 of 30 rounds, adding 3 fails and leaves 28, while adding 2 succeeds.
            if (count < 0 || stock + count > max) return false;
            stock += count;
            return true;
        }
        protected static bool TryRemove(ref int stock, int count)
        {
            if (count < 0 || stock < count) return false;
            stock -= count;
            return true;
        }

        public int GetMaxAmmoCount() => maxAmmoCount;
        public bool UnlimitedAmmo() => unlimitedAmmo;
        public void UnlimitedAmmo(bool value) => unlimitedAmmo = value;
    }
}
