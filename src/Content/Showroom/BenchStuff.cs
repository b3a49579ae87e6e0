using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Showroom;

/// <summary>What the firing bench is made of, and the forms of its small things.</summary>
internal static class BenchStuff
{
    public static readonly Substance
        BackWall = new(0xFFAD9C80, 0, 0.95f, Grain.Fine, 4),
        Panel = new(0xFF6A7276, 0, 0.95f, Grain.Cloth),
        TargetWhite = new(0xFFB9BCBB, 0.1f, 0.5f, Grain.Fine, 1.5f),
        TargetOrange = new(0xFFC25A32, 0.1f, 0.5f, Grain.Fine, 1.5f),
        Brass = new(0xFFB98A3C, 1, 0.28f, Grain.Fine, 0.4f),
        Pine = new(0xFF8C7454, 0, 0.7f, Grain.Wood, 0),
        Frame = new(0xFF66503A, 0, 0.65f, Grain.Wood, 0), FrameUpright = Frame with { Depth = 1.57f };

    private static readonly Material Plain = new(Shader.lit, "as made");

    /// <summary>What a builder draws in the gunsmith's frame: x forward, y up, z to the right, in millimetres.</summary>
    public static Mesh Draw(string name, Action<Part> draw)
    {
        var part = new Part(name);
        draw(part);
        return Mesh.From(part.Pieces.Select(piece => (piece.Mesh, System.Numerics.Matrix4x4.Identity)), name);
    }

    public static SceneObject Show(Mesh mesh)
    {
        var made = new SceneObject(mesh.name);
        var renderer = made.AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (mesh, Plain);
        return made;
    }

    /// <summary>A box of boards with a frame and a brace on each side, 420 wide.</summary>
    public static void DrawCrate(Part part)
    {
        const float half = 210, board = 80;
        for (int quarter = 0; quarter < 4; quarter++)
            part.At(0, 0, 0, () =>
            {
                for (int i = 0; i < 5; i++) part.Slab(Pine, Shape.Rect(-half + 10, -half + 5 + i * board, half * 2 - 20, board, 3), half - 24, half - 12, 1.5f);
                foreach (float edge in new[] { -half, half - 52 }) part.Slab(FrameUpright, Shape.Rect(edge, -half, 52, half * 2, 2), half - 12, half, 1.5f);
                foreach (float edge in new[] { -half, half - 52 }) part.Slab(Frame, Shape.Rect(-half + 53, edge, half * 2 - 106, 52, 2), half - 12, half, 1.5f);
                part.Slab(Frame, Shape.Rect(-205, -24, 410, 48, 2).Turn(45) & Shape.Rect(-half + 53, -half + 53, half * 2 - 106, half * 2 - 106), half - 12, half, 1.5f);
            }, yaw: quarter * 90);
        foreach (int side in new[] { -1, 1 })
            for (int i = 0; i < 5; i++) part.Slab(Pine, Shape.Rect(-half, -half + i * 84, half * 2, 84, 2), side * 200 - 9, side * 200 + 9, 1, Face.Top);
    }

    public static void DrawCase(Part part) =>
        part.Lathe(Brass, "-22,0 -22,4.8:0.3 -21,4.8:0.2 -20.4,4.1 -19.6,4.1 -19,4.75 12,4.5:1 16,3.2:1 22,3.2 22,2.8 15,2.8 12,4", 14);
}
