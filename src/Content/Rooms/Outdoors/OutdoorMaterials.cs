using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Materials of outdoor props, with their colours in full daylight.</summary>
internal static class OutdoorMaterials
{
    public static readonly Substance
        GreyWood = new(0xFF9A8C7A, 0, 0.9f, Grain.Timber, 0),
        GreyPost = GreyWood with { Depth = 1.57f },
        NewWood = new(0xFFAE9268, 0, 0.85f, Grain.Timber, 0),
        NewPost = NewWood with { Depth = 1.57f },
        Plywood = new(0xFF9C845F, 0, 0.85f, Grain.Timber, 1.57f),
        RedBoards = new(0xFF7E3B2E, 0, 0.9f, Grain.Boards),
        GreyBoards = new(0xFF8C8272, 0, 0.9f, Grain.Boards),
        WhitePaint = new(0xFFD8D4C8, 0, 0.8f, Grain.Fine),
        Sheet = new(0xFF9AA0A2, 0, 0.6f, Grain.Ribs),
        RustySheet = new(0xFF8F6A52, 0, 0.8f, Grain.Ribs),
        GreenSheet = new(0xFF5F7468, 0, 0.7f, Grain.Ribs),
        BlueSheet = new(0xFF4C6E8A, 0, 0.6f, Grain.Ribs),
        OrangeSheet = new(0xFFB55B32, 0, 0.6f, Grain.Ribs),
        Straw = new(0xFFC9A860, 0, 1, Grain.Turf),
        Concrete = new(0xFFA09D94, 0, 0.9f, Grain.Concrete),
        DarkConcrete = new(0xFF6E6E6C, 0, 0.9f, Grain.Concrete),
        Gravel = new(0xFFA39A8A, 0, 1, Grain.Gravel),
        Rock = new(0xFFA0937E, 0, 1, Grain.Concrete),
        Brick = new(0xFF8A5A46, 0, 0.9f, Grain.Brick),
        PaleBrick = new(0xFFA08E76, 0, 0.9f, Grain.Brick),
        Rubber = new(0xFF47494B, 0, 0.95f, Grain.Fine),
        Rust = new(0xFF7A4B34, 0, 0.9f, Grain.Concrete),
        DarkSteel = new(0xFF45494C, 0, 0.6f, Grain.Fine),
        Steel = new(0xFF8C9194, 0, 0.5f, Grain.Fine),
        GreenPaint = new(0xFF4F6A50, 0, 0.6f, Grain.Fine),
        BluePaint = new(0xFF44698A, 0, 0.6f, Grain.Fine),
        RedPaint = new(0xFF9C3A2C, 0, 0.6f, Grain.Fine),
        YellowPaint = new(0xFFD0A03A, 0, 0.6f, Grain.Fine),
        TealPaint = new(0xFF5E8C8A, 0, 0.45f, Grain.Fine),
        Chrome = new(0xFFC4C8CA, 0, 0.3f, Grain.Fine),
        DarkGlass = new(0xFF2A3438, 0, 0.2f, Grain.None, 0),
        Dark = new(0xFF1C1D1E, 0, 1, Grain.None),
        TargetWhite = new(0xFFD9DCDB, 0, 0.6f, Grain.Fine),
        TargetOrange = new(0xFFD2603A, 0, 0.6f, Grain.Fine);
}
