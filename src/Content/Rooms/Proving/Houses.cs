using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>The training village: rooms to clear, with doors that turn on their hinges, stairs, a balcony and a ladder to the roof. In centimetres.</summary>
internal static class Houses
{
    private static readonly Substance
        GreyBlock = new(0xFF9B988F, 0, 0.95f, Grain.Brick),
        Ochre = new(0xFFBFA77C, 0, 0.95f, Grain.Concrete),
        Chalky = new(0xFFC2BCAE, 0, 0.95f, Grain.Concrete),
        BlueGrey = new(0xFF71828A, 0, 0.9f, Grain.Boards),
        Floorboards = new(0xFF8F7654, 0, 0.85f, Grain.Boards),
        Trim = new(0xFF4E5650, 0, 0.7f, Grain.Fine),
        Stencil = new(0xFF3B403E, 0, 0.9f, Grain.Fine),
        Cloth = new(0xFF6A6F5C, 0, 1, Grain.Cloth);

    /// <summary>Two storeys and a flat roof, eight metres by seven. Its door faces the viewer.</summary>
    public static Transform Tall(LevelBuilder site, float x, float y, float z, float degrees)
    {
        const float width = 800, depth = 700, storey = 290, wall = 22;
        var house = new StructureBuilder("Tall House");
        house.Block(DarkConcrete, ImpactMarks.Concrete, -12, -60, -12, width + 24, 64, depth + 24);
        house.Block(Concrete, ImpactMarks.Concrete, 90, -60, -72, 180, 58, 62); // the doorstep
        house.Walls(GreyBlock, Chalky, ImpactMarks.Concrete, 4, width, depth, storey + 12, wall,
            [new(130, 0, 100, 210), new(430, 90, 130, 115), new(640, 90, 90, 115)], [new(220, 90, 140, 115)], [new(120, 90, 120, 115), new(560, 0, 100, 210)],
            [new(330, 150, 160, 60)]);
        // Upstairs the front stands open to a balcony.
        house.Walls(Ochre, Chalky, ImpactMarks.Concrete, storey + 16, width, depth, 262, wall,
            [new(110, 90, 120, 110), new(470, 0, 100, 205), new(620, 90, 110, 110)], [new(120, 90, 120, 110), new(420, 90, 120, 110)],
            [new(180, 90, 160, 110), new(520, 90, 110, 110)], [new(260, 90, 130, 110)]);
        house.Visual.Block(Floorboards, 470, storey + 15, -1, 100, 1.8f, wall + 2); // the balcony door's threshold
        const float well = 123;
        house.Deck(Floorboards, ImpactMarks.Wood, storey + 16, 20, (wall, wall, width - wall * 2, 120),
            (wall + well, wall + 120, width - wall * 2 - well, depth - wall * 2 - 120), (wall, depth - wall - 93, well, 93));
        house.Stairs(Floorboards, NewWood, ImpactMarks.Wood, wall + 4, 4, 140, 115, storey + 12, 445, 17);
        // It keeps heads clear of the floor's edge.
        house.Banister(NewWood, ImpactMarks.Wood, wall + 117, 4, 140, storey + 12, 445);
        // A railing around the stairwell.
        foreach (var at in new[] { 142f, 290, 438, 586 }) house.Visual.Post(NewPost, wall + well + 4, storey + 16, at, 7, 100, 7);
        house.Visual.Block(NewWood, wall + well, storey + 112, 138, 8, 6, 452);
        house.Visual.Block(NewWood, wall + well + 2, storey + 62, 138, 4, 10, 452);
        house.AddRailing(ImpactMarks.Wood, wall + well, storey + 16, 138, 8, 100, 452);
        // The roof with its rim.
        house.Deck(DarkConcrete, ImpactMarks.Concrete, storey + 298, 20, (-10, -10, width + 20, depth + 20));
        foreach (var (rx, rz, rw, rd) in new[] { (-10f, -10f, width + 20, 16f), (-10f, depth - 6, width + 20, 16f), (-10f, 6f, 16f, depth - 12),
            (width - 6, 6f, 16f, 420f), (width - 6, 500f, 16f, depth - 506) })
            house.Block(GreyBlock, ImpactMarks.Concrete, rx, storey + 298, rz, rw, 72, rd);
        house.Ladder(DarkSteel, width + 10, 0, 462, -90, storey + 298);
        // The balcony: steel with a grating.
        house.Deck(Sheet, ImpactMarks.Metal, storey + 14, 8, (400, -130, 340, 130));
        foreach (var post in new[] { 404f, 512, 624, 730 })
            house.Post(DarkSteel, ImpactMarks.Metal, post + 3, post is 404 or 730 ? 0 : storey + 14, -124, 7, post is 404 or 730 ? storey + 118 : 104, 7);
        foreach (var rail in new[] { 52f, 104 })
        {
            house.Visual.Block(DarkSteel, 400, storey + 10 + rail, -127, 340, 5, 5);
            foreach (var side in new[] { 402f, 732 }) house.Visual.Block(DarkSteel, side, storey + 10 + rail, -127, 5, 5, 127);
        }
        house.AddRailing(ImpactMarks.Metal, 400, storey + 14, -128, 340, 106, 6);
        foreach (var side in new[] { 400f, 734 }) house.AddRailing(ImpactMarks.Metal, side, storey + 14, -128, 6, 106, 128);
        house.Block(RustySheet, ImpactMarks.Metal, 424, storey + 22, -131, 190, 84, 3);
        // A partition downstairs, with a doorway.
        house.Wall(Plywood, Plywood, ImpactMarks.Wood, 380, 4, wall, -90, depth - wall * 2, storey - 26, 9, new Opening(300, 0, 105, 208));
        house.Wall(Plywood, Plywood, ImpactMarks.Wood, 380, storey + 16, 330, 0, width - wall - 380, 258, 9, new Opening(170, 0, 105, 205));
        Frames(house, storey, width);
        house.Visual.Sign(Stencil, "A1", 282, 150, -0.4f, 54);
        foreach (var (tx, ty, tz, turn) in new[] { (560f, 4f, 590f, 0f), (335f, 4f, 645f, 0f), (640f, 4f, 250f, 20f),
            (690f, storey + 16, 610f, -10f), (430f, storey + 16, 250f, 0f), (310f, storey + 16, 640f, 30f) }) Silhouette(house, tx, ty, tz, turn);
        foreach (var (fx, fz, turn) in new[] { (620f, 440f, 20f), (310f, 545f, 4f) }) Table(house, fx, 4, fz, turn);
        Table(house, 560, storey + 16, 560, 4);
        Mattress(house, 720, storey + 16, 190);
        var stand = house.AddTo(site, x, y, z, degrees);
        foreach (var (lx, lz) in new[] { (2.7f, 3.9f), (5.9f, 2f), (5.9f, 5.2f) }) Bulb.Hang(stand, lx, 2.86f, lz, 20);
        foreach (var (lx, lz) in new[] { (2.4f, 3.4f), (5.9f, 1.8f), (5.9f, 5.2f) }) Bulb.Hang(stand, lx, 5.68f, lz, 16);
        Door(stand, 132, 4, 6, 88, BlueGrey); // outwards: inside it would bar the way to the stairs
        Door(stand, width - 660 + 2, 4, depth - 12, 84, Trim);
        Door(stand, 472, storey + 16, 6, -98, Trim, 201);
        return stand;
    }

    /// <summary>One storey below a roof of sheet metal; seven metres by five and a half.</summary>
    public static Transform Low(LevelBuilder site, float x, float y, float z, float degrees)
    {
        const float width = 720, depth = 560, wall = 20;
        var house = new StructureBuilder("Low House");
        house.Block(DarkConcrete, ImpactMarks.Concrete, -10, -60, -10, width + 20, 63, depth + 20);
        house.Walls(Chalky, Ochre, ImpactMarks.Concrete, 3, width, depth, 255, wall,
            [new(90, 90, 120, 110), new(320, 0, 100, 206), new(520, 90, 120, 110)], [new(190, 90, 120, 110)], [new(140, 90, 120, 110), new(470, 0, 100, 206)],
            [new(190, 90, 120, 110)]);
        house.Gable(RustySheet, GreyBoards, ImpactMarks.Metal, 0, 258, 0, width, 150, depth, 42);
        house.Wall(Plywood, Plywood, ImpactMarks.Wood, 270, 3, wall, -90, depth - wall * 2, 255, 9, new Opening(330, 0, 105, 206));
        // A painted band along the base.
        foreach (var (from, to) in new[] { (0f, 320f), (420, width) })
            house.Visual.Block(BlueGrey with { Grain = Grain.Concrete }, from, 3, -2, to - from, 62, 2);
        Frame(house, 90, 93, 120, 110); Frame(house, 520, 93, 120, 110); DoorFrame(house, 320, 3, 100, 206);
        house.Visual.Sign(Stencil, "B2", 237, 150, -0.4f, 46);
        house.Visual.Block(GreyWood, 300, -20, -62, 140, 18, 52);
        house.AddCollider(ImpactMarks.Wood, 300, -20, -62, 140, 18, 52);
        foreach (var (tx, tz, turn) in new[] { (570f, 470f, 0f), (150f, 470f, 12f), (640f, 200f, 60f) }) Silhouette(house, tx, 3, tz, turn);
        Table(house, 560, 3, 350, 84);
        Mattress(house, 70, 3, 420);
        var stand = house.AddTo(site, x, y, z, degrees);
        Bulb.Hang(stand, 1.4f, 2.7f, 2.8f, 18);
        Bulb.Hang(stand, 4.9f, 2.7f, 2.8f, 20);
        Door(stand, 322, 3, 6, 88, TealPaint); // outwards: inside it would pin whoever opens it to the partition
        Door(stand, 720 - 572 + 2, 3, depth - 12, 70, Trim);
        return stand;
    }

    /// <summary>Walls of plywood without a roof: two small rooms that can be rearranged.</summary>
    public static Transform PlywoodHouse(LevelBuilder site, float x, float y, float z, float degrees)
    {
        const float width = 610, depth = 488;
        var house = new StructureBuilder("Plywood House");
        house.Walls(Plywood, NewWood with { Depth = 1.57f }, ImpactMarks.Wood, 0, width, depth, 244, 9,
            [new(250, 0, 110, 208), new(138, 100, 90, 80)], [new(180, 100, 100, 70)], [new(80, 0, 110, 208), new(400, 100, 120, 70)], [new(130, 100, 100, 70)]);
        house.Wall(Plywood, Plywood, ImpactMarks.Wood, 370, 0, 9, -90, depth - 18, 244, 9, new Opening(230, 0, 110, 208));
        house.Deck(GreyBoards, ImpactMarks.Wood, 3, 8, (0.5f, 0.5f, width - 1, depth - 1)); // inside the walls, not flush
        for (var post = 0f; post <= width; post += 122) house.Visual.Post(NewPost, Math.Clamp(post, 5, width - 5), 0, -3, 9, 250, 5);
        house.Visual.Block(NewWood, 0, 240, -5, width, 10, 5);
        foreach (var beam in new[] { 90f, 244, 398 }) house.Block(NewWood, ImpactMarks.Wood, -14, 244, beam, width + 28, 14, 6);
        foreach (var (tx, tz, turn) in new[] { (130f, 380f, 0f), (500f, 300f, 30f) }) Silhouette(house, tx, 3, tz, turn);
        house.Visual.Sign(Stencil, "C3", 392, 150, -0.4f, 46);
        house.Visual.Block(Cloth, 404, 160, 8.8f, 180, 84, 1); // a blanket on a rope
        return house.AddTo(site, x, y, z, degrees);
    }

    /// <summary>What is left of a brick house: cover at three heights.</summary>
    public static Transform Ruin(LevelBuilder site, float x, float y, float z, float degrees)
    {
        var ruin = new StructureBuilder("Ruin");
        var walls = new Part("Ruin Walls");
        // The plaster is on the inside. Where the next wall begins it ends, or it would show on the outer corner.
        void Piece(float px, float pz, float turn, string outline, float plastered, params (float At, float Width, float Height)[] colliders)
        {
            ruin.Visual.Put(px, 0, pz, turn, () =>
            {
                ruin.Visual.Sheet(Brick, Shape.Poly(outline), 0, 17);
                ruin.Visual.Sheet(Chalky, Shape.Poly(outline) & Shape.Rect(-8, -20, plastered + 8, 260), 17, 8);
            });
            walls.Put(px, 0, pz, turn, () => walls.Sheet(Brick, Shape.Poly(outline), 0, 25));
            // Only bodies meet these boxes. Shots and glances pass over the broken edge.
            foreach (var (at, width, height) in colliders)
            {
                var sideways = turn != 0;
                ruin.AddCollider(ImpactMarks.Concrete, sideways ? px - 25 : px + at, 0, sideways ? pz + at : pz, sideways ? 25 : width, height,
                    sideways ? width : 25, "Wall", GameLayers.PhysicsShell);
            }
        }
        Piece(0, 0, 0, "0,-20 190,-20 190,96 168,104 150,98 128,131 96,126 84,160 52,172 40,214 0,226", 190,
            (0, 46, 218), (46, 44, 166), (90, 50, 128), (140, 50, 100));
        Piece(290, 0, 0, "0,-20 330,-20 330,232 300,226 286,206 252,210 240,88 110,88 110,140 78,146 60,118 22,108 0,90", 313,
            (0, 60, 108), (60, 50, 142), (110, 130, 88), (240, 90, 212));
        Piece(620, 25, -90, "-8,-20 420,-20 420,66 380,74 352,110 300,118 276,168 214,176 190,224 -8,232", 420,
            (0, 200, 226), (200, 84, 172), (284, 76, 114), (360, 60, 72));
        Piece(25, 25, -90, "0,-20 300,-20 300,40 262,58 230,54 190,96 120,102 84,170 0,214", 300,
            (0, 45, 200), (45, 53, 168), (98, 98, 100), (196, 104, 56));
        for (var i = 0; i < 46; i++)
        {
            float px = 40 + i * 0.618f % 1 * 560, pz = 40 + i * 0.414f % 1 * 330, size = 8 + i * 7 % 13;
            ruin.Visual.Put(px, 0, pz, i * 77, () => ruin.Visual.Block(i % 3 == 0 ? Chalky : Brick, 0, -2, 0, size * 1.7f, size * 0.8f, size));
        }
        // Close to the wall, where nobody runs through it.
        ruin.Visual.Beam(GreyWood, new(335, 8, -62), new(575, 165, -34), 16, 16);
        Transform stand = ruin.AddTo(site, x, y, z, degrees);
        var solid = new SceneObject("Walls", stand).AddComponent<MeshCollider>();
        (solid.mesh, solid.sharedMaterial) = (new(Mesh.FromRoom(walls)), ImpactMarks.Concrete);
        return stand;
    }

    private static void Frames(StructureBuilder house, float storey, float width)
    {
        Frame(house, 430, 94, 130, 115); Frame(house, 640, 94, 90, 115); DoorFrame(house, 130, 4, 100, 210);
        Frame(house, 110, storey + 106, 120, 110); Frame(house, 620, storey + 106, 110, 110); DoorFrame(house, 470, storey + 16, 100, 205);
        house.Visual.Block(DarkConcrete, -4, storey - 6, -6, width + 8, 22, 8);
    }

    /// <summary>A wooden frame and a sill around a window in the front wall.</summary>
    private static void Frame(StructureBuilder house, float x, float y, float width, float height)
    {
        house.Visual.Sheet(Trim, Shape.Rect(x - 7, y - 7, width + 14, height + 14) - Shape.Rect(x + 1, y + 1, width - 2, height - 2), -2.5f, 8);
        house.Visual.Block(Concrete, x - 12, y - 9, -9, width + 24, 6, 12);
    }

    private static void DoorFrame(StructureBuilder house, float x, float y, float width, float height) =>
        house.Visual.Sheet(Trim, Shape.Rect(x - 8, y, width + 16, height + 8) - Shape.Rect(x + 1, y - 1, width - 2, height), -2.5f, 12);

    /// <summary>A silhouette target on a stand.</summary>
    internal static void Silhouette(StructureBuilder house, float x, float y, float z, float turn)
    {
        house.Visual.Put(x, y, z, turn, () =>
        {
            house.Visual.Sheet(TargetWhite, Shape.Poly("-23,42:4 23,42:4 23,118:9 9,124:4 10,150:9 -10,150:9 -9,124:4 -23,118:9"), 0, 1.6f);
            house.Visual.Sheet(TargetOrange, Shape.Circle(0, 96, 9, 18) + Shape.Circle(0, 138, 5, 14), -0.3f, 0.3f);
            foreach (var side in new[] { -14f, 10 }) house.Visual.Block(NewPost, side, 0, 1.6f, 4, 70, 4);
            foreach (var side in new[] { -16f, 8 }) house.Visual.Block(NewWood, side, 0, -18, 8, 4, 40);
        });
        // Close around the sheet, or bullet holes would hover beside it.
        house.AddCollider(ImpactMarks.Wood, x - 23, y + 42, z - 0.4f, 46, 80, 2, "Silhouette", turn: turn);
        house.AddCollider(ImpactMarks.Wood, x - 10, y + 122, z - 0.4f, 20, 28, 2, "Head", turn: turn);
    }

    private static void Table(StructureBuilder house, float x, float y, float z, float turn)
    {
        house.Visual.Put(x, y, z, turn, () =>
        {
            house.Visual.Block(GreyWood, -65, 70, -36, 130, 5, 72);
            foreach (var leg in new[] { (-60f, -31f), (54f, -31f), (-60f, 25f), (54f, 25f) }) house.Visual.Block(GreyPost, leg.Item1, 0, leg.Item2, 6, 70, 6);
        });
        house.AddCollider(ImpactMarks.Wood, x - 65, y, z - 36, 130, 70, 72, "Legs", GameLayers.PhysicsShell, turn); // shots pass between them
        house.AddCollider(ImpactMarks.Wood, x - 65, y + 70, z - 36, 130, 5, 72, "Table", turn: turn);
    }

    private static void Mattress(StructureBuilder house, float x, float y, float z)
    {
        house.Visual.Block(Cloth, x - 45, y, z - 95, 90, 16, 190);
        house.AddCollider(ImpactMarks.Dirt, x - 45, y, z - 95, 90, 16, 190, "Mattress");
    }

    private static readonly Dictionary<(Substance, float), Mesh> Leaves = [];

    /// <summary>A hinged door leaf: rotate the object called "Door" to open it.</summary>
    private static void Door(Transform house, float x, float y, float z, float open, Substance paint, float height = 206)
    {
        if (!Leaves.TryGetValue((paint, height), out var leaf))
        {
            var part = new Part("Door");
            part.Block(paint, 0, 1, -2, 96, height - 2, 4);
            foreach (var side in new[] { -7f, 2 }) part.Block(Chrome, 82, 98, side, 3, 3, 5);
            foreach (var side in new[] { -7f, 6 }) part.Block(Chrome, 72, 98, side, 13, 3, 1.5f);
            Leaves[(paint, height)] = leaf = Mesh.FromRoom(part);
        }
        var shown = Props.Put(house.sceneObject, "Door", leaf, Props.Plain);
        shown.castShadows = false; // the sun's shadow map is too coarse for so large and flat a thing: it would stripe itself
        SceneObject door = shown.sceneObject;
        (door.transform.localPosition, door.transform.localRotation) = (new(x / 100, y / 100, z / 100), Angles.ToRotation(0, open, 0));
        var solid = door.AddComponent<BoxCollider>();
        (solid.center, solid.size, solid.sharedMaterial) = (new(0.48f, height / 200, 0), new(0.96f, height / 100, 0.05f), ImpactMarks.Wood);
    }
}
