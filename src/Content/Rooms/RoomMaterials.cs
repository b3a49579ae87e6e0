using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>Materials of indoor rooms. For wood, the depth parameter is the grain's direction in radians.</summary>
internal static class RoomMaterials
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
        Panel = new(0xFF4C5356, 0, 0.95f, Grain.Cloth),
        WallDark = new(0xFF585C5A, 0, 0.7f, Grain.Concrete),
        LineGrey = new(0xFF9DA09E, 0, 0.8f, Grain.Concrete),
        Chalk = new(0xFFC9C6BA, 0, 0.85f, Grain.Fine, 0.5f),
        SteelPaint = new(0xFF5E6466, 0.2f, 0.5f),
        Hazard = new(0xFFB98F2C, 0, 0.75f, Grain.Concrete),
        Corrugated = new(0xFF6C7472, 0.1f, 0.6f),
        Girder = new(0xFF4A5A5E, 0.1f, 0.6f),
        Plywood = new(0xFFA48560, 0, 0.8f, Grain.Brushed, 1), PlywoodDark = new(0xFF86694A, 0, 0.8f, Grain.Brushed, 1),
        Stud = new(0xFF8A6B45, 0, 0.8f, Grain.Wood, 1.57f),
        LabWhite = new(0xFFD5D8D7, 0, 0.6f), LabGrey = new(0xFF9BA1A2, 0, 0.7f), LabDark = new(0xFF3B4347, 0, 0.6f), LabOrange = new(0xFFC85F35, 0, 0.6f),
        Asphalt = new(0xFF25292C, 0, 0.5f, Grain.Concrete), Night = new(0xFF363C42, 0, 0.6f, Grain.Concrete),
        Glow = new(0xFFFFFFFF, 0, 1);
}
