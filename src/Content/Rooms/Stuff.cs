using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>What rooms are made of. The depth of wood is the direction of its fibres in radians.</summary>
internal static class Stuff
{
    public static readonly Substance
        Oak = new(0xFF5F4A36, 0, 0.55f, Grain.Wood, 0),
        OakUpright = Oak with { Depth = 1.57f },
        Walnut = new(0xFF5A4434, 0, 0.42f, Grain.Wood, 1.57f),
        WalnutRail = Walnut with { Depth = 0 },
        Board = new(0xFF4E524A, 0, 0.8f, Grain.Fine, 2),
        PegBoard = new(0xFF565C58, 0, 0.7f, Grain.Holes),
        Cloth = new(0xFF3A3C3F, 0, 0.95f, Grain.Cloth),
        Carpet = new(0xFF33453A, 0, 1, Grain.Cloth),
        PaintedBrick = new(0xFF6A665E, 0, 0.85f, Grain.Brick),
        Concrete = new(0xFF74777A, 0, 0.8f, Grain.Concrete),
        Plaster = new(0xFF6A665E, 0, 0.92f, Grain.Concrete),
        Sand = new(0xFF8E7A5C, 0, 0.95f, Grain.Concrete),
        Baffle = new(0xFF2E3336, 0, 0.95f, Grain.Cloth),
        Rubber = new(0xFF363E44, 0, 0.7f, Grain.Fine, 2.5f),
        Steel = new(0xFF8A8D90, 1, 0.36f, Grain.Fine, 0.5f),
        BlackSteel = new(0xFF26282A, 0.7f, 0.45f),
        Brass = new(0xFFB58A45, 1, 0.35f),
        LineYellow = new(0xFFC9A93C, 0, 0.7f, Grain.Concrete),
        Card = new(0xFF5C4A36, 0, 0.9f),
        Rust = new(0xFF54362A, 0.1f, 0.6f),
        Green = new(0xFF3A4236, 0.1f, 0.55f),
        Slate = new(0xFF22282E, 0.1f, 0.55f),
        Glow = new(0xFFFFFFFF, 0, 1);
}
