using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;

namespace Tolerance.Content.Rooms;

/// <summary>The gun racks, side by side along one wall. Each has slots that hold guns by their centres, and a lamp that is off while it is locked.</summary>
public static class RackRoom
{
    public const string Basement = "Rooms/Racks Basement", Continental = "Rooms/Racks Continental";
    public const float Spacing = 3.42f, FieldOfView = 40;
    private const int Columns = 2;
    private const float BoardMiddle = 1.55f, ViewDistance = 3.36f;
    /// <summary>Half a board's size in centimetres, without its frame.</summary>
    private const float HalfWidth = 142, HalfHeight = 85;

    /// <summary>Where the camera stands, looking straight at a rack.</summary>
    public static Vector3 CameraPosition(int rack) => new(rack * Spacing, BoardMiddle - 0.02f, -ViewDistance);

    public static SceneObject Build(bool continental)
    {
        var room = new SceneObject("Rack Room");
        var racks = GameTables.Shipped.Racks.Racks;
        Lamps.Studio(room, 1, 0.45f);
        Lamps.Sun(room, Lamps.Warm, 1.4f, new(0, 3, -2), new(0.5f, 0, 0), 5);
        for (var i = 0; i < racks.Count; i++)
        {
            var lamp = Lamps.Spot(room, "Rack Light", continental ? Lamps.Shelf : "#FFEBD6",
                17, new(i * Spacing, 2.72f, -1.2f), new(i * Spacing, 1, 0), 120, 5);
            lamp.radius = 0.15f;
        }

        // One mesh for each rack, so that it can be darkened alone, and one for the room around them.
        Mesh[] meshes = [DrawRoom(racks.Count, continental), .. Enumerable.Range(0, racks.Count).Select(i => DrawBoard(i, continental))];
        BakedLighting.Bake(meshes, room, new Vector3(0.01f, 0.011f, 0.013f), 0.05f).AddTo(room, Props.Room);
        for (var i = 0; i < racks.Count; i++)
        {
            GunRack rack = AddRack(room, i);
            Light(rack, room.transform.Find(BoardName(i))!.sceneObject.GetComponent<MeshRenderer>()!, continental);
            AddHooks(rack, continental);
        }
        return room;
    }

    private static void AddHooks(GunRack rack, bool continental)
    {
        const float reach = GunRackSlot.HookReach * 1000;
        Substance metal = continental ? RoomMaterials.Brass : RoomMaterials.BlackSteel;
        Mesh mesh = Props.Draw("Hook", part =>
        {
            part.Slab(metal, Shape.Rect(-11, -44, 22, 54, 5), 0, 4, 1);
            part.Slab(metal, Shape.Rect(-5, -9, 10, 9, 3), 0, reach + 8, 1);
            part.Slab(metal, Shape.Rect(-5, -9, 10, 26, 4), reach, reach + 8, 2);
        });
        foreach (GunRackSlot slot in rack.currentRackStyle.gunSlots)
        {
            slot.hooks = [.. Enumerable.Range(0, 2).Select(_ => Props.Put(slot.sceneObject, "Hook", mesh, Props.Plain).transform)];
            foreach (Transform hook in slot.hooks) hook.SetActive(false);
        }
    }

    /// <summary>A rack with slots but no visuals, which is all that a headless run needs.</summary>
    public static GunRack AddRack(SceneObject room, int index)
    {
        var rack = new SceneObject($"Rack {index + 1}", room.transform).AddComponent<GunRack>();
        rack.transform.localPosition = new(index * Spacing, BoardMiddle, 0);
        rack.currentRackStyle = rack.sceneObject.AddComponent<RackStyle>();
        int slots = GameTables.Shipped.Racks.Racks[index].CustomData.SlotAmt;
        for (var i = 0; i < slots; i++)
        {
            var slot = new SceneObject($"Slot {i + 1}", rack.transform).AddComponent<GunRackSlot>();
            slot.transform.localPosition = new((i % Columns - (Columns - 1) / 2f) * GunRackSlot.Size.X,
                ((slots / Columns - 1) / 2f - i / Columns) * GunRackSlot.Size.Y, -0.07f);
            slot.transform.localRotation = Angles.ToRotation(0, 90, 0);
            rack.currentRackStyle.gunSlots.Add(slot);
        }
        rack.goToGunRangeCamPos = new SceneObject("View", rack.transform).transform;
        rack.goToGunRangeCamPos.position = CameraPosition(index);
        return rack;
    }

    private static void Light(GunRack rack, MeshRenderer board, bool continental)
    {
        rack.lamp = rack.sceneObject.AddComponent<RackLamp>();
        rack.lamp.board = board;
        rack.lamp.tube = Props.Emissive(rack.sceneObject, "Tube", continental ? Lamps.Shelf : Lamps.Ceiling, 5,
            part => part.Slab(RoomMaterials.Glow, Shape.Rect(-78, HalfHeight + 14.2f, 156, 1.6f, 0.6f), 18, 21, 0.4f));
    }

    private static string BoardName(int rack) => $"Board {rack + 1}";

    private static Mesh DrawBoard(int index, bool continental)
    {
        var part = new Part(BoardName(index));
        part.At(index * Spacing * 100, BoardMiddle * 100, 0, () =>
        {
            var (field, frame, upright) = continental ? (RoomMaterials.Cloth, RoomMaterials.WalnutRail, RoomMaterials.Walnut)
                : (RoomMaterials.PegBoard, RoomMaterials.Oak, RoomMaterials.OakUpright);
            part.Slab(field, Shape.Rect(-HalfWidth, -HalfHeight, 2 * HalfWidth, 2 * HalfHeight), 0, 1.5f, 0);
            foreach (var y in new[] { -HalfHeight - 6, HalfHeight })
                part.Slab(frame, Shape.Rect(-HalfWidth - 6, y, 2 * HalfWidth + 12, 6), 0, 4, 0.4f);
            foreach (var x in new[] { -HalfWidth - 6, HalfWidth }) part.Slab(upright, Shape.Rect(x, -HalfHeight, 6, 2 * HalfHeight), 0, 4, 0.4f);
            // The hood of the lamp and its arms.
            part.Slab(continental ? RoomMaterials.Brass : RoomMaterials.BlackSteel, Shape.Poly("-82,101 82,101 80,104:1 -80,104:1"), 15, 24, 0.4f);
            foreach (var x in new[] { -60f, 60f }) part.Slab(RoomMaterials.BlackSteel, Shape.Rect(x, HalfHeight + 16.5f, 1.5f, 1.5f), 0, 16, 0.2f);
        });
        return Mesh.FromRoom(part, CameraPosition(index));
    }

    private static Mesh DrawRoom(int racks, bool continental)
    {
        var part = new Part("Room");
        // The wall goes on beyond the outer racks, as far as the widest window shows.
        const float beyond = 420;
        float left = -beyond, width = (racks - 1) * Spacing * 100 + 2 * beyond;
        part.Slab(continental ? RoomMaterials.Walnut : RoomMaterials.PaintedBrick, Shape.Rect(left, 0, width, 280), -10, 0, 0);
        part.Slab(continental ? RoomMaterials.Carpet : RoomMaterials.Concrete, Shape.Rect(left, -10, width, 400), -10, 0, 0, Face.Top);
        part.Slab(RoomMaterials.Plaster, Shape.Rect(left, -400, width, 410), 280, 290, 0, Face.Top);
        foreach (var x in new[] { left - 10, left + width })
            part.Slab(continental ? RoomMaterials.Walnut : RoomMaterials.PaintedBrick, Shape.Rect(-400, 0, 400, 280), x, x + 10, 0, Face.Front);
        // A counter runs along under the racks.
        part.Slab(continental ? RoomMaterials.WalnutRail : RoomMaterials.Oak, Shape.Rect(left, -46, width, 46), 56, 60, 0.5f, Face.Top);
        part.Slab(continental ? RoomMaterials.Walnut : RoomMaterials.Board, Shape.Rect(left, 0, width, 56), 0, 42, 0.3f);
        for (var i = 0; i <= racks; i++)
        {
            var x = (i - 0.5f) * Spacing * 100;
            if (continental) part.Slab(RoomMaterials.Walnut, Shape.Rect(x - 9, 60, 18, 220), 0, 6, 0.6f);
            else part.Slab(RoomMaterials.BlackSteel, Shape.Circle(x, -8, 3, 12), 60, 280, 0, Face.Top);
        }
        if (!continental)
            foreach (var y in new[] { 262f, 270f }) part.Slab(RoomMaterials.Steel, Shape.Circle(-10, y, 2.6f, 12), left, left + width, 0, Face.Front);
        return Mesh.FromRoom(part, new Vector3((racks - 1) * Spacing / 2, BoardMiddle, -ViewDistance));
    }
}
