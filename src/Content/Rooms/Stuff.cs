using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>What rooms are made of. The depth of wood is the direction of its fibres in radians.</summary>
internal static class Stuff
{
    public static readonly Substance
        Oak = new(0xFF5F4A36, 0, 0.55f, Grain.Wood, 0),
        OakUpright = Oak with { Depth = 1.57f },
        Walnut = new(0xFF4A2F1E, 0, 0.45f, Grain.Wood, 1.57f),
        Board = new(0xFF4E524A, 0, 0.8f, Grain.Fine, 2),
        Plaster = new(0xFF6A665E, 0, 0.92f, Grain.Fine, 3),
        Rubber = new(0xFF363E44, 0, 0.7f, Grain.Fine, 2.5f),
        Steel = new(0xFF8A8D90, 1, 0.36f, Grain.Fine, 0.5f),
        BlackSteel = new(0xFF26282A, 0.7f, 0.45f),
        Card = new(0xFF5C4A36, 0, 0.9f),
        Rust = new(0xFF54362A, 0.1f, 0.6f),
        Green = new(0xFF3A4236, 0.1f, 0.55f),
        Slate = new(0xFF22282E, 0.1f, 0.55f);
}
