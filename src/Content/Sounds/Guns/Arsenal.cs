using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Guns.Cartridge;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>
/// Acoustic parameters of every firearm. Action and magazine: length, width and wall thickness (mm), and maximum decay time (ms). The last number seeds the
/// gun's EQ; the seeds were picked so that even the two most similar guns sound clearly different.
/// </summary>
public static class Arsenal
{
    public static readonly GunAcoustics[] All =
    [
        new("mpx", Nine, 203, 58, Wall(Aluminium, 190, 52, 3.2f, 55), Wall(Polymer, 170, 34, 2.2f, 30), 37),
        new("m4", Nato556, 368, 70, Wall(Aluminium, 200, 60, 3, 65), Wall(Aluminium, 180, 62, 0.9f, 45), 8),
        new("m1911", FortyFive, 127, 52, Wall(Steel, 180, 56, 3, 60), Wall(Steel, 125, 32, 0.8f, 40), 26),
        new("apc", Nine, 175, 52, Wall(Aluminium, 230, 45, 2.6f, 75), Wall(Polymer, 190, 36, 2.6f, 26), 29),
        new("m2010", Magnum300, 610, 0, Wall(Steel, 230, 66, 4, 90), Wall(Steel, 100, 80, 1, 45), 11),
        new("m249", Nato556, 465, 74, Wall(Steel, 320, 75, 1.6f, 130), Wall(Polymer, 180, 120, 2, 35), 6),
        new("m590", Gauge12, 510, 0, Wall(Aluminium, 210, 60, 3.5f, 70), Wall(Steel, 480, 26, 1, 80), 9),
        new("scar", Nato762, 406, 84, Wall(Aluminium, 330, 55, 2.4f, 80), Wall(Steel, 160, 78, 0.9f, 50), 26),
        new("krv", FortyFive, 140, 44, Wall(Steel, 150, 60, 2, 45), Wall(Polymer, 200, 36, 2.4f, 25), 35),
        new("tec9", Nine, 127, 62, Wall(Steel, 200, 42, 1.3f, 95), Wall(Steel, 200, 32, 0.9f, 55), 12),
        new("ak", Short762, 415, 82, Wall(Steel, 260, 62, 1, 110), Wall(Steel, 210, 70, 1, 70), 25),
        new("svd", Rimmed762, 620, 88, Wall(Steel, 290, 58, 1.7f, 100), Wall(Steel, 120, 75, 0.8f, 55), 34),
        new("uzi", Nine, 260, 88, Wall(Steel, 270, 50, 1.1f, 120), Wall(Steel, 230, 30, 0.9f, 50), 12),
        new("mk47", Short762, 409, 72, Wall(Aluminium, 215, 60, 3.4f, 60), Wall(Polymer, 210, 70, 3, 28), 14),
        new("mp5", Nine, 225, 64, Wall(Steel, 240, 44, 1.5f, 80), Wall(Steel, 210, 30, 0.8f, 50), 23),
        new("mcx", Blackout, 229, 66, Wall(Aluminium, 205, 58, 2.8f, 70), Wall(Polymer, 180, 62, 2.2f, 28), 32),
        new("glock", Nine, 114, 42, Wall(Steel, 174, 52, 2.2f, 42), Wall(Polymer, 120, 33, 1.8f, 22), 20),
        new("deagle", Magnum50, 152, 72, Wall(Steel, 260, 72, 4, 85), Wall(Steel, 140, 40, 1, 45), 16),
        new("banshee", Nine, 140, 60, Wall(Aluminium, 200, 60, 2.7f, 62), Wall(Polymer, 210, 34, 2, 32), 36),
        new("g3", Nato762, 450, 90, Wall(Steel, 310, 52, 1.3f, 120), Wall(Steel, 130, 75, 0.8f, 60), 32),
        new("marlin", Government, 470, 0, Wall(Steel, 170, 48, 3.5f, 80), Wall(Steel, 460, 22, 1, 85), 26),
        new("revolver", Magnum357, 107, 0, Wall(Steel, 130, 62, 3.4f, 95), Wall(Steel, 70, 60, 3, 130), 30),
    ];

    public static GunAcoustics Find(string name) => All.First(gun => gun.Name == name);

    private static Resonator Wall(AcousticMaterial material, float length, float width, float thickness, float ring) =>
        Resonator.Plate(material, length, width, thickness, ring);
}
