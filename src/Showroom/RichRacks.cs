/*
 * Unlocks each active rack and overwrites its slots with customised builds, going through
 * GameTables.GunIds once until slots or guns run out.
 */
using Tolerance.Game;

namespace Tolerance.Showroom;

/// <summary>Fills the racks like a veteran player's, with every gun customised. Nothing is saved.</summary>
public static class RichRacks
{
    private static readonly CamoID[] Finishes =
        [CamoID.FDE, CamoID.DEFAULT, CamoID.WOODLAND, CamoID.DEFAULT, CamoID.COPPER, CamoID.DEFAULT, CamoID.CERAMIC_COAT];

    public static void Hang()
    {
        List<GunRackData> racks = GunRackManager.instance.activeGunData;
        // Runs on across racks, so no entry of GunIds is used twice. Entry 7 gets taste 1 + 7 % 3
        // = 2 and, with seven finishes, starts again at FDE.
        int next = 0;
        foreach (GunRackData rack in racks)
        {
            rack.unlocked = true;
            for (int slot = 0; slot < rack.gunSlotDatas.Count && next < GameTables.GunIds.Count; slot++, next++)
                rack.gunSlotDatas[slot] = SampleBuilds.Make(GameTables.GunIds[next], 1 + next % 3, Finishes[next % Finishes.Length]).Save(slot);
        }
    }
}
