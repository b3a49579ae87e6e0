using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>What rooms are made of. The depth of wood is the direction of its fibres in radians.</summary>
internal static class Stuff
{
    public static readonly Substance
        Oak = new(0xFF54412F, 0, 0.6f, Grain.Wood, 0),
        OakUpright = Oak with { Depth = 1.57f },
        Board = new(0xFF3C4340, 0, 0.8f, Grain.Fine, 2),
        Plaster = new(0xFF57544E, 0, 0.92f, Grain.Fine, 3),
        Rubber = new(0xFF23282A, 0, 0.86f, Grain.Fine, 2.5f),
        Steel = new(0xFF6A6D70, 1, 0.36f, Grain.Brushed, 0.6f),
        BlackSteel = new(0xFF26282A, 0.7f, 0.45f),
        Card = new(0xFF7A5A3A, 0, 0.9f),
        Rust = new(0xFF6B3018, 0.1f, 0.6f),
        Green = new(0xFF34432C, 0.1f, 0.55f),
        Blue = new(0xFF1F2F42, 0.1f, 0.55f);
}
