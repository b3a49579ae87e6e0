using Tolerance.Game.Guns;

namespace Tolerance.Game;

// Flashlights, lasers and launchers on the gun's rails, or built into its handguard.
public partial class ShootingSystem
{
    [NotCloned] protected readonly List<GunPartData> gunAccessoriesData = [];

    /// <summary>Assigns a button to each usable accessory.</summary>
    public void AssignActiveGunAccessoriesToButton(ToggleAccessoryButton[] buttons, GunObject gun)
    {
        gunAccessoriesData.Clear();
        foreach (PART_CATEGORY place in (PART_CATEGORY[])[PART_CATEGORY.TOP_RAIL, PART_CATEGORY.SIDE_RAIL, PART_CATEGORY.BOTTOM_RAIL, PART_CATEGORY.HANDGUARD])
            if (gun.GetCurrentActiveGunPartData(place) is { } part && (part.isAccessoryPart || part.secondaryFireMode)) gunAccessoriesData.Add(part);
        for (int i = 0; i < buttons.Length; i++)
        {
            buttons[i].Reset();
            if (i < gunAccessoriesData.Count) buttons[i].Assign(i, gunAccessoriesData[i], this);
        }
    }

    /// <summary>Fires a launcher, or puts an accessory into one of its states.</summary>
    public void ToggleGunAccessory(int _index, int _cycleIndex, bool _secondaryFire)
    {
        if (_secondaryFire) OnSecondaryFire();
        else if (gunAccessoriesData.ElementAtOrDefault(_index)?.accessoryPartCycle.ElementAtOrDefault(_cycleIndex) is { } step)
            foreach (GunAccessoryToggleState state in step.cycleState) state.accessoryObj.ToggleAccessory(state.toggleState);
    }
}
