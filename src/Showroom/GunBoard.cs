using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>Hangs guns on a board in rows, at their true size.</summary>
internal static class GunBoard
{
    private const float Width = 3.9f, RowGap = 0.085f, GunGap = 0.07f;

    /// <summary>Every gun in its default build, packed into rows around the board's middle.</summary>
    public static List<GunDisplay> Fill(Transform board)
    {
        var rows = new List<List<GunDisplay>>();
        float left = 0;
        // The longest first, so that short ones fill the ends of their rows.
        foreach (GunDisplay gun in GameTables.GunIds.Select(id => Hang(id, board)).OrderByDescending(gun => gun.bounds.Size.Z))
        {
            List<GunDisplay>? row = rows.Find(r => r.Sum(g => g.bounds.Size.Z + GunGap) + gun.bounds.Size.Z <= Width);
            if (row is null) rows.Add(row = []);
            row.Add(gun);
        }
        float height = rows.Sum(row => row.Max(gun => gun.bounds.Size.Y) + RowGap) - RowGap, top = height / 2;
        foreach (List<GunDisplay> row in rows)
        {
            float tall = row.Max(gun => gun.bounds.Size.Y), used = row.Sum(gun => gun.bounds.Size.Z);
            float gap = (Width - used) / (row.Count + 1);
            left = -Width / 2 + gap;
            foreach (GunDisplay gun in row)
            {
                // Seen from the front, the muzzle points to the right.
                gun.transform.localPosition = new(left - gun.bounds.Min.Z, top - tall / 2 - gun.bounds.Center.Y, 0);
                left += gun.bounds.Size.Z + gap;
            }
            top -= tall + RowGap;
        }
        return [.. rows.SelectMany(row => row)];
    }

    private static GunDisplay Hang(GunID id, Transform board)
    {
        GunDisplay gun = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[id], board);
        gun.transform.localRotation = Angles.ToRotation(0, 90, 0);
        return gun;
    }
}
