using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens;

/// <summary>Loads the game's icons and sets up the inline sprites for text.</summary>
public static class Icons
{
    public static readonly Color Cash = Color.Hex(0x8FD8A0u), Gold = Color.Hex(0xF6C945u), Ticket = Color.Hex(0xFF9256u), Medal = Color.Hex(0xB9C8F5u);
    /// <summary>Darker currency colours for light backgrounds.</summary>
    public static readonly Color CashOnBone = Color.Hex(0x1D6B35u), GoldOnBone = Color.Hex(0x8A6200u),
        TicketOnBone = Color.Hex(0x9A4310u), MedalOnBone = Color.Hex(0x3E4F8Au);

    public static void Load()
    {
        using Stream stream = typeof(Icons).Assembly.GetManifestResourceStream("Icons.txt")!;
        using var reader = new StreamReader(stream);
        Icon.Load(reader.ReadToEnd());
        SpriteSet.Default = new(Sprite("cash", Cash), Sprite("gold", Gold), Sprite("ticket", Ticket), Sprite("medal", Medal));
        SpriteSet.OnLight = new(Sprite("cash", CashOnBone), Sprite("gold", GoldOnBone), Sprite("ticket", TicketOnBone), Sprite("medal", MedalOnBone));
    }

    public static Sprite Sprite(string icon, Color? color = null) => new(Icon.Shape(icon)) { tint = color ?? Color.white };
}
