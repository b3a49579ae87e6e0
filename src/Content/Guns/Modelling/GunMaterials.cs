using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>The materials that gun parts are modelled with.</summary>
public static class GunMaterials
{
    public static readonly Substance
        Anodised = new(0xFF4A4948, 0.85f, 0.40f),
        Slate = new(0xFF5C6166, 0.8f, 0.42f),
        Bronze = new(0xFF6E5C46, 0.85f, 0.4f),
        Sand = new(0xFF8C7A5C, 0.35f, 0.5f),
        SandPolymer = new(0xFF84735A, 0, 0.58f, Grain.Fine, 1.6f),
        Stainless = new(0xFF6C6E72, 1, 0.4f, Grain.Brushed, 0.5f),
        Parkerised = new(0xFF454443, 0.8f, 0.52f, Depth: 1.6f),
        Enamel = new(0xFF3B3D40, 0.35f, 0.42f, Depth: 0.8f),
        Blued = new(0xFF3E3F42, 0.95f, 0.28f, Depth: 0.3f),
        Carrier = new(0xFF4B4D51, 0.95f, 0.45f, Depth: 0.5f, Paintable: false), // bolts, seen through their ports
        Bright = new(0xFF8F9296, 1, 0.32f, Grain.Brushed, 0.5f, Paintable: false),
        Hardware = new(0xFF5B5D61, 0.95f, 0.42f, Depth: 0.5f, Paintable: false),
        Polymer = new(0xFF2A2B2E, 0, 0.55f, Grain.Fine, 1.6f),
        Stippled = new(0xFF2B2C2F, 0, 0.62f, Grain.Pebble, 1.2f),
        Earth = new(0xFF625A49, 0, 0.56f, Grain.Fine, 1.6f),
        EarthStippled = new(0xFF5C5443, 0, 0.64f, Grain.Pebble, 1.2f),
        Cloth = new(0xFF454639, 0, 0.88f, Grain.Canvas, 1),
        Olive = new(0xFF42443A, 0, 0.6f, Grain.Fine, 1.6f),
        Rubber = new(0xFF131314, 0, 0.75f, Grain.Fine, 2, Paintable: false),
        Walnut = new(0xFF58321D, 0, 0.38f, Grain.Oiled, Depth: 0),
        WalnutGrip = Walnut with { Depth = 1.27f }, // for wood, Depth is the grain direction
        WalnutChecker = new(0xFF432819, 0, 0.5f, Grain.Checker, 1.6f),
        Laminate = new(0xFF663A21, 0, 0.32f, Grain.Birch, Depth: 0),
        Plum = new(0xFF3A2529, 0, 0.42f, Grain.Fine, 1.2f),
        Amber = new(0xFF5C2E1C, 0, 0.26f, Grain.Birch, 1.3f),
        Ivory = new(0xFFD9CDB4, 0, 0.38f, Grain.Fine, 0.5f),
        Lime = new(0xFF7BE04A, 0, 0.25f, Grain.None, Paintable: false),
        Brass = new(0xFFC79A45, 1, 0.28f, Depth: 0.3f, Paintable: false),
        Copper = new(0xFFB06A40, 1, 0.3f, Depth: 0.3f, Paintable: false),
        Engraved = new(0xFF9EA2A8, 0, 0.6f, Grain.None, Paintable: false),
        Etched = new(0xFF3A352C, 0, 0.6f, Grain.None, Paintable: false), // on light metal, where white can't be read
        Fibre = new(0xFFE0402C, 0, 0.25f, Grain.None, Paintable: false),
        Lamp = new(0xFFF6EFC0, 0, 0.2f, Grain.None, Paintable: false),
        White = new(0xFFD8D8D4, 0, 0.6f, Grain.None, Paintable: false),
        Hull = new(0xFF8E1B16, 0, 0.36f, Depth: 0.4f, Paintable: false), // of shotgun shells
        Red = new(0xFFB02018, 0, 0.5f, Grain.None, Paintable: false);
}
