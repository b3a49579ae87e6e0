using Tolerance.Content.Proving;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Playthrough;

/// <summary>Gives weapons to the player on the proving ground.</summary>
public static class Armoury
{
    /// <summary>Replaces the whole inventory with a stock gun.</summary>
    public static void Hand(GunID gun)
    {
        WeaponInventorySystem hands = SceneObject.FindAll<WeaponInventorySystem>()[0];
        var store = new SceneObject("Armoury");
        store.SetActive(false);
        GunItem item = GunItem.Of(GunBuild.Default(gun), store.transform);
        hands.HideItemForce();
        foreach (InventoryItem old in hands.Items.ToList()) hands.RemoveItem(old);
        hands.AddItem(item);
        hands.UseItem(item);
    }
}
