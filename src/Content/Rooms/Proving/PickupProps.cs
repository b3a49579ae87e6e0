using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>Pickup models. Each is an object named "Pick-up" plus its kind, with a trigger around it. In millimetres: x forward, y up, z right.</summary>
internal static class PickupProps
{
    private static readonly Substance
        Olive = new(0xFF4A5238, 0.15f, 0.5f, Grain.Fine, 1.5f), Green = new(0xFF2F7A55, 0, 0.45f, Grain.Fine, 0.8f),
        Yellow = new(0xFFC9A640, 0, 0.6f), White = new(0xFFE4E4DC, 0, 0.5f), Red = new(0xFF9C3A2C, 0, 0.6f),
        Card = new(0xFF9A7B52, 0, 0.9f, Grain.Fine, 1.2f);

    private static readonly Lazy<Mesh> Tin = LazyMesh("Ammunition", part =>
    {
        part.Slab(Olive, Shape.Rect(-140, 0, 280, 165, 8), -75, 75, 5);
        part.Slab(Olive, Shape.Rect(-118, 20, 236, 120, 10), -77, 77, 1.5f);
        part.Slab(Olive, Shape.Rect(-145, 163, 290, 20, 5), -80, 80, 4);
        part.Slab(RoomMaterials.Steel, Shape.Rect(-152, 92, 9, 78, 3), -22, 22, 1.5f);
        part.At(0, 184, 0, () => part.Rod(RoomMaterials.Steel, 3, "-50,0 -46,16:8 46,16:8 50,0"));
        part.Marking(Yellow, "840 BALL", -96, 92, 77, 26);
        part.Marking(Yellow, "LOT 26", -96, 50, 77, 18);
    }), Box = LazyMesh("Cartridges", part =>
    {
        part.Slab(Card, Shape.Rect(-62, 0, 124, 70, 2), -45, 45, 1.2f);
        part.Slab(Red, Shape.Rect(-62.4f, 22, 124.8f, 26), -45.4f, 45.4f, 0.4f);
        part.Marking(White, "50 ROUNDS", -46, 29, 45.5f, 12);
    }), Aid = LazyMesh("Aid Kit", part =>
    {
        part.Slab(Green, Shape.Rect(-130, 0, 260, 180, 26), -48, 48, 9);
        part.Slab(RoomMaterials.BlackSteel, Shape.Rect(-131, 86, 262, 6, 3), -49, 49, 1);
        foreach (var side in new[] { -1, 1 })
        {
            // Beside each other, not stacked: the simplified mesh would mix them up.
            Shape cross = Shape.Rect(-12, 56, 24, 72, 2) + Shape.Rect(-36, 80, 72, 24, 2);
            part.Slab(White, Shape.Circle(0, 92, 56, 32) - cross, side * 48.4f - 1, side * 48.4f + 1, 0.5f);
            part.Slab(Green, cross, side * 49.2f - 1, side * 49.2f + 1, 0.4f);
        }
        foreach (var latch in new[] { -70f, 50 }) part.Slab(RoomMaterials.Steel, Shape.Rect(latch, 70, 20, 38, 3), 47, 51, 1);
        part.At(0, 178, 0, () => part.Rod(RoomMaterials.BlackSteel, 6, "-44,-2 -40,22:10 40,22:10 44,-2"));
    }), Grenade = LazyMesh("Grenade", GrenadeModel.Draw);

    private static Lazy<Mesh> LazyMesh(string name, Action<Part> draw) => new(() => Props.Draw(name, draw));

    /// <summary>Preloads the guns that lie around; safe on any thread.</summary>
    public static void PreloadGuns() =>
        Parallel.ForEach([GunID.M4, GunID.SCAR, GunID.MB590, GunID.SVD, GunID.MP5, GunID.GLOCK, GunID.GP100, GunID.COMBATKNIFE],
            static gun => Props.Assemble(gun, coarse: false));

    /// <summary>Stocks the hut's bench and rack. Positions are in metres, in the hut's space.</summary>
    public static void Lay(Transform hut, float depth)
    {
        const float bench = 1.027f;
        float z = depth - 0.50f;
        Weapon(hut, GunID.M4, new(0.30f, 0.23f, 0.90f));
        Weapon(hut, GunID.SCAR, new(0.30f, 0.23f, 1.35f));
        Weapon(hut, GunID.MB590, new(0.30f, 0.23f, 1.80f));
        Weapon(hut, GunID.SVD, new(0.30f, 0.23f, 2.25f));
        // Lying on the mat, on their left sides.
        foreach (var (gun, x, away, turn) in new[] { (GunID.MP5, 2.10f, 0.02f, 96f), (GunID.GLOCK, 2.78f, -0.03f, 70f),
            (GunID.GP100, 3.22f, 0.04f, 108f), (GunID.COMBATKNIFE, 3.72f, -0.02f, 80f) })
            Lie(hut, gun, new(x, bench, z + away), turn);
        AddPickup(hut, "Ammunition", Tin.Value, new(4.45f, bench - 0.004f, z + 0.10f), 78);
        AddPickup(hut, "Ammunition", Tin.Value, new(4.80f, bench - 0.004f, z + 0.16f), 97);
        AddPickup(hut, "Cartridges", Box.Value, new(4.12f, bench, z - 0.07f), 12);
        AddPickup(hut, "Cartridges", Box.Value, new(4.14f, bench + 0.07f, z - 0.06f), 24);
        AddPickup(hut, "Aid Kit", Aid.Value, new(1.02f, bench - 0.004f, z + 0.10f), 172);
        for (var i = 0; i < 3; i++) AddPickup(hut, "Grenade", Grenade.Value, new(1.42f + i * 0.085f, bench, z - 0.05f + i % 2 * 0.05f), i * 70);
    }

    /// <summary>Supplies in the field: a pallet with one pickup at each marker.</summary>
    public static void Scatter(LevelBuilder site, Transform spots)
    {
        const float top = 0.26f;
        string[] supplies = ["Ammunition", "Aid Kit", "Ammunition", nameof(GunID.SVD), "Grenade", "Aid Kit", nameof(GunID.MB590)];
        var pallet = RangeProps.Pallets(2);
        foreach ((Transform spot, string supply) in spots.Children.Zip(supplies))
        {
            site.Put(pallet, spot.position.X, spot.position.Y - 0.02f, spot.position.Z, Angles.FromRotation(spot.rotation).Y);
            if (Enum.TryParse(supply, out GunID gun)) Lie(spot, gun, new(0, top, 0), 80);
            else AddPickup(spot, supply, (supply switch { "Ammunition" => Tin, "Aid Kit" => Aid, _ => Grenade }).Value, new(0, top, 0), 70);
            // Ammunition is collected by walking over it, and not everybody can step onto the pallet.
            float reach = supply == "Ammunition" ? 1.6f : 1;
            spot.GetComponentInChildren<BoxCollider>(includeInactive: true)!.size = new(reach, 0.5f, reach);
        }
    }

    /// <summary>Upright in the rack, its muzzle up and its sights towards the room.</summary>
    private static void Weapon(Transform hut, GunID gun, Vector3 foot)
    {
        var root = Begin(hut, gun.ToString());
        var shown = Props.Gun(gun, root, coarse: false);
        var bounds = shown.mesh!.bounds;
        shown.transform.localPosition = new(0, -bounds.Min.Z, 0);
        shown.transform.localRotation = Angles.ToRotation(-90, 0, 0);
        (root.transform.localPosition, root.transform.localRotation) = (foot, Angles.ToRotation(0, -90, 0) * Angles.ToRotation(4, 0, 0));
        AddTrigger(root, new(0, bounds.Size.Z / 2, 0), new(0.28f, bounds.Size.Z, 0.3f));
    }

    private static void Lie(Transform hut, GunID gun, Vector3 position, float turn)
    {
        var root = Begin(hut, gun.ToString());
        var shown = Props.Gun(gun, root, coarse: false);
        var bounds = shown.mesh!.bounds;
        // Right side up.
        (shown.transform.localPosition, shown.transform.localRotation) = (new(0, -bounds.Min.X, -bounds.Center.Z), Angles.ToRotation(0, 0, 90));
        (root.transform.localPosition, root.transform.localRotation) = (position, Angles.ToRotation(0, turn, 0));
        AddTrigger(root, new(0, 0.05f, 0), new(0.25f, 0.16f, bounds.Size.Z));
    }

    private static void AddPickup(Transform hut, string name, Mesh mesh, Vector3 position, float turn)
    {
        var root = Props.Put(hut.sceneObject, "Pick-up " + name, mesh, Props.Plain).sceneObject;
        (root.transform.localPosition, root.transform.localRotation) = (position, Angles.ToRotation(0, turn, 0));
        AddTrigger(root, mesh.bounds.Center, mesh.bounds.Size + new Vector3(0.06f));
    }

    private static SceneObject Begin(Transform parent, string name) => new("Pick-up " + name, parent);

    private static void AddTrigger(SceneObject root, Vector3 middle, Vector3 size)
    {
        var reach = root.AddComponent<BoxCollider>();
        (reach.center, reach.size, reach.isTrigger) = (middle, size, true);
    }
}
