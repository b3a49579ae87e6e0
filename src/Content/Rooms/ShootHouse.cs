using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>A roofless plywood house in a dark hall. From the street, its door and windows show lit rooms with criminals and hostages.</summary>
public static class ShootHouse
{
    public const string Address = "Rooms/Shoot House";
    private const float Front = 560, Middle = 980, End = 1400, Wall = 270, W = 640, HallWidth = 900, HallHeight = 620;

    private static readonly float[] WallLamps = [-560, -246, 246, 560];

    public static SceneObject Build()
    {
        var room = new SceneObject("Shoot House");
        AddMarkers(room);
        AddLamps(room);
        RoomBuilder.Build(room, new Vector3(0.002f, 0.003f, 0.004f), 0.14f, mirrored: false,
            ("Hall", DrawHall, ImpactMarks.Concrete),
            ("House", DrawHouse, ImpactMarks.Wood),
            ("Furniture", DrawFurniture, ImpactMarks.Wood));
        Dress(room);
        return room;
    }

    private static void AddMarkers(SceneObject room)
    {
        RoomBuilder.AddMarker(room, "Player Start", 0, 0, 0.8f);
        foreach (var (i, x, z) in new[] { (1, -2.6f, 1f), (2, 0, 0.8f), (3, 2.6f, 1) }) RoomBuilder.AddMarker(room, $"Trail {i}", x, 0, z);
        (float X, float Z, float Turn)[] spots =
        [
            (-4.75f, 6.4f, 4), (-3.72f, 6.6f, -2), (-0.02f, 6.6f, 0), (0, 10.6f, 0), (3.78f, 6.4f, 2), (4.85f, 6.7f, -4), (-1.9f, 6.2f, 0), (3.1f, 4.5f, -8),
            (-2.9f, 4.6f, 8), (1.9f, 6.3f, 0),
        ];
        RoomBuilder.AddMarker(room, "Captor Spot", 0.56f, 0, 6.95f, -3); // half hidden by the figure in the doorway
        for (var i = 0; i < spots.Length; i++) RoomBuilder.AddMarker(room, $"Target Spot {i + 1}", spots[i].X, 0, spots[i].Z, spots[i].Turn);
    }

    private static void AddLamps(SceneObject room)
    {
        // Each room has a tone of its own: a warm parlour, a cool kitchen, a corridor with a bare bulb.
        Bulb(-3.9f, 2.35f, 7.6f, "#FFDDB4", 13);
        Bulb(3.9f, 2.45f, 7.6f, "#DCEBFF", 11);
        Bulb(0, 2.5f, 7.8f, "#FFE8C8", 8);
        Bulb(0, 2.4f, 11.8f, "#FFC890", 12);
        foreach (var x in new[] { -4.6f, 0, 4.6f }) Lamps.Spot(room, "Yard Lamp", "#FFEFD8", 90, new(x, 5.6f, 1.2f), new(x * 0.9f, 0.4f, 4.6f), 80, 11);
        // Shaded lamps on the edge of the wall draw pools of light on it.
        foreach (var x in WallLamps)
        {
            Lamps.Spot(room, "Wall Lamp", "#FFE2B8", 17, new(x / 100, 3.1f, 4.92f), new(x / 100, 0.7f, 5.55f), 112, 5);
            Props.Emissive(room, "Wall Lamp", "#FFE2B8", 7, part => part.UprightLathe(RoomMaterials.Glow, x, 303, 492, "0,0 0,9 2,9 2,0", 16));
        }
        Lamps.Spot(room, "Porch Lamp", "#FFD2A0", 14, new(0, 2.45f, 5.1f), new(0, 0, 5), 120, 5);
        Lamps.Spot(room, "Yard Fill", "#D5E2F2", 16, new(0, 4.8f, -1), new(0, 0, 2.5f), 100, 8);
        foreach (var (x, z) in new[] { (-3.7f, -2f), (0, -2), (3.7f, -2), (-7.8f, -0.6f), (7.8f, -0.6f), (-7.8f, 3.6f), (7.8f, 3.6f) })
        {
            Lamps.Spot(room, "Hanging Lamp", Lamps.Shelf, 17, new(x, 3.1f, z), new(x, 0, z - 0.2f), 130, 7);
            Props.Emissive(room, "Hanging Lamp", Lamps.Shelf, 5, part => part.UprightLathe(RoomMaterials.Glow, x * 100, 316, z * 100, "0,0 0,13 3,13 3,0", 18));
        }
        Lamps.Sun(room, "#E6EEF8", 0.9f, new(-0.8f, 3, -1), new(0, 0, 0.5f), 20).lightLayers = 1;
        Lamps.Studio(room, 1.4f, 0.15f);

        Props.Emissive(room, "Cabin", "#FFDDB0", 0.55f, part => part.Block(RoomMaterials.Glow, -310, 420, 1530, 620, 110, 1));

        void Bulb(float x, float y, float z, string color, float strength)
        {
            Lamps.Point(room, "Bulb", color, strength, new(x, y, z), 0.12f, 8);
            Props.Emissive(room, "Bulb", color, 12, part =>
                part.UprightLathe(RoomMaterials.Glow, x * 100, y * 100 + 4, z * 100, "0,0 1,4 4,6:2 8,5:2 12,2 12,0", 14));
        }
    }

    /// <summary>Wear from past exercises, and a notice.</summary>
    private static void Dress(SceneObject room)
    {
        const float Wood = Front / 100 - 0.004f;
        foreach (var (x, y, width, height, count) in new[] { (-2.5f, 1.5f, 0.5f, 1.1f, 15), (2.45f, 1.45f, 0.45f, 1.0f, 13),
            (-5.2f, 0.42f, 1.2f, 0.6f, 8), (-3.9f, 2.35f, 2.2f, 0.4f, 10), (3.9f, 2.32f, 2.2f, 0.4f, 9), (1.0f, 0.9f, 0.6f, 1.4f, 7),
            (4.6f, 0.3f, 1.6f, 0.4f, 8) })
            SetDressing.Holes(room, SpriteShape.HoleWood, "#C8A274", 0.055f, x, y, Wood, width, height, count, count);
        SetDressing.Cases(room, 0, 0.002f, 2.4f, 3.4f, 2, 70, 4);
        var notice = new TargetArtwork(300, 400, "#E4E0D2", 320).Fill("#D8602F", "-150,330 150,330 150,400 -150,400").Write("#F4F1E6", "LOOK FIRST", 0, 365, 30)
            .Disc("#D8602F", -70, 250, 34).Write("#F4F1E6", "1", -70, 250, 36).Write("#2B3033", "HANDS", 50, 250, 30).Disc("#D8602F", -70, 160, 34)
                .Write("#F4F1E6", "2", -70, 160, 36).Write("#2B3033", "GUN", 50, 160, 30)
            .Disc("#D8602F", -70, 70, 34).Write("#F4F1E6", "3", -70, 70, 36).Write("#2B3033", "SHOOT", 50, 70, 30);
        TargetParts.Cutout(room, "Notice", notice, Shape.Rect(-150, 0, 300, 400), 2, TargetParts.Plywood, 0.1f)
            .transform.localPosition = new(-0.83f, 1.36f, Front / 100 - 0.006f);
    }

    private static void DrawHall(Part part)
    {
        part.Floor(RoomMaterials.Concrete, Shape.Rect(-HallWidth, -300, 2 * HallWidth, 2000), 0);
        foreach (var side in new[] { -1, 1 }) part.Block(RoomMaterials.Night, side < 0 ? -HallWidth - 10 : HallWidth, 0, -300, 10, HallHeight, 2000);
        part.Block(RoomMaterials.Night, -HallWidth, 0, 1700, 2 * HallWidth, HallHeight, 10);
        part.Block(RoomMaterials.Night, -HallWidth, 0, -310, 2 * HallWidth, HallHeight, 10);
        part.Block(RoomMaterials.Baffle, -HallWidth, HallHeight, -300, 2 * HallWidth, 10, 2000);
        for (var z = 100f; z < 1700; z += 320)
        {
            part.Block(RoomMaterials.Girder, -HallWidth, HallHeight - 30, z, 2 * HallWidth, 30, 12);
            foreach (var x in new[] { -460f, 0, 460 }) part.Post(RoomMaterials.BlackSteel, x, HallHeight - 62, z + 40, 26, 12, 26);
        }
        // The briefing area and equipment behind the player.
        part.Put(0, 0, -300, 0, () => part.Whiteboard(320, 130));
        part.Put(-370, 0, -300, 0, () => part.Lockers(8, RoomMaterials.SteelPaint, RoomMaterials.Rust, 5));
        part.Put(360, 0, -300, 0, () => part.Cupboard(RoomMaterials.Green, RoomMaterials.Oak, 320));
        part.Put(650, 0, -300, 0, () => part.Door(RoomMaterials.Green, RoomMaterials.BlackSteel));
        part.Put(740, 0, -300, 0, () => part.Extinguisher());
        foreach (var x in new[] { -130f, 130 }) part.Put(x, 0, -190, 180, () => part.Bench(RoomMaterials.Oak, 220));
        foreach (var side in new[] { -1, 1 })
        {
            part.Put(side * HallWidth, 0, -60, side * -90, () => part.Shelves(RoomMaterials.Girder, 380, 13 + side * 6));
            part.Put(side * (HallWidth - 70), 0, 330, 0,
                () => { for (var i = 0; i < 14; i++) part.Post(i % 3 == 0
                    ? RoomMaterials.PlywoodDark : RoomMaterials.Plywood, i * 5 % 7, i * 3.4f, i * 3 % 5, 122, 3, 240); });
        }
        // The instructors' cabin, with lit windows.
        part.Sheet(RoomMaterials.SteelPaint, Shape.Rect(-330, 380, 660, 200) - Shape.Rect(-300, 430, 180, 90) - Shape.Rect(-90, 430, 180, 90)
            - Shape.Rect(120, 430, 180, 90), 1500, 8);
        part.Block(RoomMaterials.SteelPaint, -330, 372, 1500, 660, 8, 200);
        // The instructors' catwalk over the house.
        part.Block(RoomMaterials.BlackSteel, -HallWidth, 360, 1010, 2 * HallWidth, 8, 90);
        foreach (var y in new[] { 410f, 460 }) part.Block(RoomMaterials.Hazard, -HallWidth, y, 1010, 2 * HallWidth, 4, 4);
        for (var x = -HallWidth + 60; x < HallWidth; x += 150) part.Block(RoomMaterials.Hazard, x, 368, 1010, 4, 94, 4);
        part.Block(RoomMaterials.LineYellow, -HallWidth + 60, 0, 150, 2 * HallWidth - 120, 0.4f, 7);
    }

    // No two sheets have the same tone.
    private static readonly Substance[] Sheets =
        [RoomMaterials.Plywood, RoomMaterials.Plywood with { Rgb = 0xFFA98A5E }, RoomMaterials.Plywood with { Rgb = 0xFF92734C }];

    private static void DrawHouse(Part part)
    {
        // The front: a door, a wide and a narrow window to either side.
        var front = Shape.Rect(-W, 0, 2 * W, Wall) - Shape.Rect(-58, -1, 116, 214) - Shape.Rect(-520, 78, 250, 128) - Shape.Rect(-222, 96, 84, 100)
            - Shape.Rect(262, 78, 250, 128) - Shape.Rect(138, 96, 84, 100);
        Boards(front, Front, RoomMaterials.Plywood);
        Frame(-58, 0, 116, 214, Front);
        Frame(-520, 78, 250, 128, Front);
        Frame(-222, 96, 84, 100, Front);
        Frame(262, 78, 250, 128, Front);
        Frame(138, 96, 84, 100, Front);
        var middle = Shape.Rect(-W, 0, 2 * W, Wall) - Shape.Rect(-62, -1, 124, 214) - Shape.Rect(300, 84, 150, 110);
        Boards(middle, Middle, RoomMaterials.Plywood);
        Frame(-62, 0, 124, 214, Middle);
        Boards(Shape.Rect(-W, 0, 2 * W, Wall), End, RoomMaterials.PlywoodDark);
        foreach (var x in new[] { -W, -118f, 118, W })
        {
            part.SideSheet(x is -118 or 118
                ? RoomMaterials.Plywood : RoomMaterials.PlywoodDark, Shape.Rect(Front + 2, 0, Middle - Front - 2, Wall), x + 0.9f, 1.8f);
            part.SideSheet(RoomMaterials.PlywoodDark, Shape.Rect(Middle + 2, 0, End - Middle, Wall), x + 0.9f, 1.8f);
        }
        foreach (var z in new[] { Front, Middle, End }) part.Block(RoomMaterials.Stud, -W - 4, Wall, z - 4, 2 * W + 8, 5, 11);
        foreach (var x in new[] { -W, -118f, 118, W }) part.Block(RoomMaterials.Stud, x - 5, Wall, Front, 10, 5, End - Front);
        // Numbers and marks sprayed on with a stencil.
        part.Sign(RoomMaterials.Asphalt, "7", 84, 150, Front - 0.4f, 26);
        part.Sign(RoomMaterials.LabOrange, "A", -606, 214, Front - 0.4f, 34);
        part.Sign(RoomMaterials.LabOrange, "B", 580, 214, Front - 0.4f, 34);
        // Patches over old bullet holes.
        foreach (var (x, y, w, h) in new[] { (-250f, 24f, 44f, 36f), (250, 30, 38, 46), (-560, 20, 40, 40), (92, 226, 34, 26), (540, 140, 30, 34),
            (-90, 60, 26, 30) })
            part.Block(RoomMaterials.PlywoodDark, x, y, Front - 0.9f, w, h, 0.9f);

        void Boards(Shape wall, float z, Substance material)
        {
            // Standard sheets, 122 cm wide, with hairline gaps.
            var number = 0;
            for (var x = -W; x < W; x += 122)
            {
                var sheet = material == RoomMaterials.Plywood ? Sheets[number++ * 5 % 3] : material;
                if (z != Front)
                {
                    part.Sheet(sheet, wall & Shape.Rect(x + 0.4f, 0, 121.2f, Wall), z, 1.8f);
                    continue;
                }
                // Veneer is cut in strips, none quite like the next. Nothing lies behind them: coarse meshes would let it show through.
                for (float at = x + 0.4f, step; at < x + 121; at += step)
                {
                    step = MathF.Min(7 + (int)(at * 7.3f + 9000) % 15, x + 121.6f - at);
                    var tone = ((int)(at * 13.7f + 18000) % 7 - 3) * 0.035f;
                    var strip = wall & Shape.Rect(at, 0, step, Wall);
                    part.Sheet(sheet with { Rgb = Tone(sheet.Rgb, 1 + tone) }, strip, z - 0.15f, 1.95f);
                }
                foreach (var row in new[] { 6f, 92, 178, 262 })
                    foreach (var nail in new[] { x + 4, x + 117 })
                        part.Sheet(RoomMaterials.BlackSteel, wall & Shape.Rect(nail, row, 1.2f, 1.2f), z - 0.25f, 0.1f);
            }
            part.Sheet(RoomMaterials.Stud, wall & Shape.Rect(-W, 0, 2 * W, Wall), z + 1.9f, 0.5f);
        }
        static uint Tone(uint rgb, float by)
        {
            uint Part(int shift) => (uint)Math.Clamp((rgb >> shift & 255) * by, 0, 255) << shift;
            return 0xFF000000 | Part(16) | Part(8) | Part(0);
        }
        void Frame(float x, float y, float w, float h, float z)
        {
            // Reaches into the opening, whose edges would flicker in the same plane.
            part.Block(RoomMaterials.Stud, x - 8, y + h - 1, z - 2.5f, w + 16, 10, 12);
            part.Block(RoomMaterials.Stud, x - 8, y, z - 2.5f, 9, h, 12);
            part.Block(RoomMaterials.Stud, x + w - 1, y, z - 2.5f, 9, h, 12);
            if (y > 0) part.Block(RoomMaterials.Stud, x - 12, y - 8, z - 8, w + 24, 9, 18);
        }
    }

    private static void DrawFurniture(Part part)
    {
        // The parlour: a sofa, a floor lamp, pictures.
        part.Put(-380, 0, 850, 0, () =>
        {
            part.Post(RoomMaterials.Rust, 0, 14, 0, 190, 30, 80);
            part.Post(RoomMaterials.Rust, 0, 44, 32, 190, 42, 18);
            foreach (var x in new[] { -102f, 102 }) part.Post(RoomMaterials.Rust, x, 14, 0, 20, 46, 82);
            foreach (var x in new[] { -46f, 46 }) part.Post(RoomMaterials.Cloth, x, 44, -6, 86, 10, 62);
        });
        part.Block(RoomMaterials.Carpet, -520, 0, 640, 300, 0.8f, 190);
        foreach (var (x, y, w, h, material) in new[] { (-470f, 150f, 70f, 50f, RoomMaterials.Green), (-370, 160, 44, 56, RoomMaterials.Slate),
            (-300, 146, 60, 44, RoomMaterials.Card) })
        {
            part.Block(RoomMaterials.Oak, x - 4, y - 4, Middle - 2, w + 8, h + 8, 1);
            part.Block(material, x, y, Middle - 3, w, h, 1);
        }
        part.UprightLathe(RoomMaterials.BlackSteel, -580, 0, 900, "0,0 0,16 2,16 3,1.5 150,1.5 150,0", 12);
        part.UprightLathe(RoomMaterials.Chalk, -580, 146, 900, "0,0 0,22 30,15 30,0", 16);
        // The kitchen: cupboards, a table with a chair turned over.
        for (var i = 0; i < 4; i++)
        {
            part.Block(RoomMaterials.LabWhite, 452 + i * 46, 8, Middle - 62, 45, 80, 60);
            part.Block(RoomMaterials.LabWhite, 452 + i * 46, 150, Middle - 36, 45, 66, 34);
        }
        part.Block(RoomMaterials.Slate, 450, 88, Middle - 64, 188, 4, 62);
        part.Put(330, 0, 730, 14, () =>
        {
            part.Post(RoomMaterials.Oak, 0, 72, 0, 130, 4, 76);
            foreach (var x in new[] { -58f, 58 }) foreach (var z in new[] { -32f, 32 }) part.Post(RoomMaterials.Oak, x, 0, z, 6, 72, 6);
        });
        part.Block(RoomMaterials.LabGrey, 130, 0, Middle - 66, 66, 176, 62);
        part.Block(RoomMaterials.LabDark, 190, 60, Middle - 68, 2, 80, 2);
        foreach (var x in WallLamps)
        {
            part.UprightLathe(RoomMaterials.Green, x, 304, 492, "0,9 0,17 12,6:4 20,5 20,0", 18);
            part.Block(RoomMaterials.BlackSteel, x - 1.5f, 322, 490, 3, 3, 72);
            part.Block(RoomMaterials.BlackSteel, x - 1.5f, 274, 559, 3, 50, 3);
        }
        // Before the door: a step, a roof on two struts, a door that was kicked in.
        part.Block(RoomMaterials.Stud, -84, 0, 510, 168, 9, 50);
        part.At(0, 232, -505, () => part.Block(RoomMaterials.LabOrange, -92, 0, -56, 184, 3, 62), roll: 12);
        foreach (var x in new[] { -84f, 80 }) part.At(x, 188, -558, () => part.Block(RoomMaterials.Stud, 0, 0, -1, 5, 58, 5), roll: 48);
        part.Put(58, 0, 574, 76, () => { part.Block(RoomMaterials.Green, 0, 2, 0, 112, 208, 4); part.Block(RoomMaterials.Brass, 98, 100, -4, 4, 4, 4); });
        // Curtains and flower boxes make it a home.
        foreach (var (x, w, material) in new[] { (-518f, 26f, RoomMaterials.Chalk), (-298, 26, RoomMaterials.Chalk), (264, 26, RoomMaterials.Chalk),
            (484, 26, RoomMaterials.Chalk) })
            for (var i = 0; i < 4; i++) part.Block(material, x + i * w / 4, 84, 572 + i % 2 * 3, w / 4, 118, 2);
        foreach (var x in new[] { -470f, 312 })
        {
            part.Block(RoomMaterials.Stud, x, 52, 536, 150, 17, 18);
            for (var i = 0; i < 9; i++)
                part.UprightLathe(i % 3 == 0
                    ? RoomMaterials.LabOrange : RoomMaterials.Carpet, x + 12 + i * 16, 67, 545 + i % 2 * 4, "0,0 2,6 7,8 12,5 14,0", 6);
        }
        // A car sawn from boards.
        part.Put(-430, 0, 420, 10, () =>
        {
            var car = Shape.Poly("-150,26:8 150,26:8 156,66:14 92,76:8 52,118:14 -62,118:14 -104,78:8 -152,68:14")
                - Shape.Poly("-50,82:4 -4,82:4 -4,108:4 -44,108:4 -68,82:4") - Shape.Poly("6,82:4 72,82:4 44,108:4 6,108:4");
            part.Sheet(RoomMaterials.Green, car, -2, 2);
            part.Sheet(RoomMaterials.Green, car, 74, 2);
            part.Block(RoomMaterials.Plywood, -150, 62, 0, 300, 3, 74);
            part.Block(RoomMaterials.Plywood, -60, 115, 0, 110, 3, 74);
            foreach (var x in new[] { -92f, 94 })
                foreach (var z in new[] { -6f, 78 }) part.At(x, 27, -z, () => part.Slab(RoomMaterials.Asphalt, Shape.Circle(0, 0, 27, 24), -4, 4, 0));
            part.Block(RoomMaterials.Chalk, 140, 50, -2.6f, 12, 9, 0.5f);
        });
        // The yard: barriers, tyres, a drum, sandbags.
        foreach (var (x, z, turn) in new[] { (330f, 400f, -10f) })
            part.Put(x, 0, z, turn, () =>
            {
                part.Post(RoomMaterials.Plywood, 0, 0, 0, 170, 104, 2);
                foreach (var stud in new[] { -82f, 0, 82 })
                    { part.Post(RoomMaterials.Stud, stud, 0, 5, 7, 108, 7); part.Post(RoomMaterials.Stud, stud, 0, 26, 7, 6, 50); }
                part.Post(RoomMaterials.LabOrange, 0, 84, -1.2f, 170, 8, 0.3f);
            });
        for (var i = 0; i < 4; i++)
            part.UprightLathe(RoomMaterials.Asphalt, 610 + i % 2 * 3, i * 19, 470, "0,14 0,26:5 1,30:3 17,30:3 18,26:5 18,14 16,14 9,24 2,14 0,14", 20);
        for (var i = 0; i < 3; i++)
            part.UprightLathe(RoomMaterials.Asphalt, 548 + i * 2, i * 19, 508, "0,14 0,26:5 1,30:3 17,30:3 18,26:5 18,14 16,14 9,24 2,14 0,14", 20);
        foreach (var (x, z, material) in new[] { (-610f, 470f, RoomMaterials.Rust), (-560, 512, RoomMaterials.Slate) })
            part.UprightLathe(material, x, 0, z, "0,0 0,29 3,30 28,29 30,30.5 32,29 56,29 58,30.5 60,29 84,29 87,30 87,27 85,27 85,0", 20);
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 5 - row; i++)
                part.Put(-232 + i * 46 + row * 23, row * 13, 520 + row % 2 * 3, i * 5 % 9 - 4,
                    () => part.Slab(RoomMaterials.Sand, Shape.Rect(-22, 0, 44, 13.5f, 5), -13, 13, 4));
    }
}
