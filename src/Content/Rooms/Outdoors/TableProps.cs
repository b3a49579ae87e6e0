using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Close-up props, as detailed as guns. In millimetres: x forward, y up, z right.</summary>
internal static class TableProps
{
    private static readonly Substance Copper = new(0xFFB06A45, 1, 0.32f), Enamel = new(0xFFD9D4C6, 0, 0.3f), EnamelRim = new(0xFF2B4A66, 0, 0.3f),
        Olive = new(0xFF3C4034, 0.1f, 0.6f, Grain.Pebble), Paper = new(0xFFCFC6AE, 0, 0.9f), Pencil = new(0xFFC98A2E, 0, 0.5f),
        Leather = new(0xFF5A3E2A, 0, 0.6f, Grain.Pebble);

    private static readonly Lazy<Mesh> Round = LazyMesh("Round", part =>
    {
        part.Lathe(RoomMaterials.Brass, "0,0 0,4.8:0.3 1,4.8:0.2 1.6,4.1 2.4,4.1 3,4.75 34,4.5:1 38,3.2:1 44,3.2 44,0", 14);
        part.Lathe(Copper, "44,0 44,2.9 50,2.8:3 57,1.4:1 59,0", 14);
    }), Mug = LazyMesh("Mug", part =>
    {
        part.At(0, 0, 0, () =>
        {
            part.Lathe(Enamel, "0,0 0,38:3 80,41 80,38.5 3,36 3,0", 28);
            part.Lathe(EnamelRim, "79,39 79,41.5 81.5,41.5:1 81.5,38.5 79,38.5", 28);
        }, turn: 90);
        part.At(0, 0, 38, () => part.Rod(Enamel, 3.6f, "0,66 26,62:10 26,26:10 0,18"), yaw: -90);
    }), Glasses = LazyMesh("Field Glasses", part =>
    {
        foreach (var side in new[] { -1, 1 })
            part.At(0, 26, side * 34, () =>
            {
                part.Lathe(Olive, "-62,0 -62,17:2 -44,18 -40,22 -6,24 4,27 58,29:2 62,27 60,24 56,24 56,0", 26);
                part.Lathe(RoomMaterials.BlackSteel, "-66,0 -66,18.5:2 -54,18.5 -54,0", 24);
            });
        part.Slab(Olive, Shape.Rect(-30, 18, 62, 16, 4), -20, 20, 2);
        part.At(-34, 30, 0, () => part.Lathe(RoomMaterials.BlackSteel, "0,0 0,8:1 26,8:1 26,0", 18));
    }), Book = LazyMesh("Score Book", part =>
    {
        part.Slab(Leather, Shape.Rect(-75, -52, 150, 104, 4), 0, 3, 0.8f, Face.Top);
        part.Slab(Paper, Shape.Rect(-72, -49, 144, 98, 2), 3, 13, 0.4f, Face.Top);
        part.At(10, 16, 0, () => part.Lathe(Pencil, "-78,0 -78,3 60,3 72,0.6 74,0", 6), yaw: 24);
    });

    /// <summary>Places an ammunition can, a few loose rounds and one personal item on a surface.</summary>
    /// <param name="choice">0 a mug, 1 field glasses, 2 a score book; 3 a second can.</param>
    public static void Place(LevelBuilder site, Vector3 at, float turn, int choice)
    {
        var here = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(0, turn, 0)) * Matrix4x4.CreateTranslation(at);
        Put(SetDressing.AmmoCanMesh.Value, 0, 0, 8);
        if (choice == 3) Put(SetDressing.AmmoCanMesh.Value, 0.23f, 0.06f, -11);
        else Put((choice switch { 0 => Mug, 1 => Glasses, _ => Book }).Value, 0.27f, -0.06f, choice == 0 ? 40 : -25);
        for (var i = 0; i < 6; i++)
        {
            // Some stand, some have fallen over.
            var stands = i % 3 != 0;
            var lying = Angles.ToRotation(stands ? -90 : 0, i * 67, 0);
            Put(Round.Value, 0.12f + i % 3 * 0.024f + i * 0.004f, -0.11f - i / 3 * 0.03f, 0, stands ? 0 : 0.0048f, lying);
        }

        void Put(Mesh mesh, float x, float z, float degrees, float lift = 0, Quaternion? pose = null)
        {
            var shown = site.Show(mesh, Props.Plain);
            shown.castShadows = true;
            Matrix4x4.Decompose(Matrix4x4.CreateFromQuaternion(pose ?? Angles.ToRotation(0, degrees, 0)) * Matrix4x4.CreateTranslation(x, lift, z) * here,
                out _, out var rotation, out var position);
            (shown.transform.localPosition, shown.transform.localRotation) = (position, rotation);
        }
    }

    private static Lazy<Mesh> LazyMesh(string name, Action<Part> draw) => new(() => Props.Draw(name, draw));
}
