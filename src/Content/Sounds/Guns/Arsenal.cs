using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;
using static Tolerance.GunID;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>
/// Acoustic parameters of every firearm. Action and magazine: length, width and wall thickness (mm), and maximum decay time (ms). The last number seeds the
/// gun's EQ; the seeds were picked so that even the two most similar guns sound clearly different.
/// </summary>
public static class Arsenal
{
    public static readonly GunAcoustics[] All =
    [
        new(MPX, 203, 58, Wall(Aluminium, 190, 52, 3.2f, 55), Wall(Polymer, 170, 34, 2.2f, 30), 37),
        new(M4, 368, 70, Wall(Aluminium, 200, 60, 3, 65), Wall(Aluminium, 180, 62, 0.9f, 45), 8),
        new(M1911, 127, 52, Wall(Steel, 180, 56, 3, 60), Wall(Steel, 125, 32, 0.8f, 40), 26),
        new(APC, 175, 52, Wall(Aluminium, 230, 45, 2.6f, 75), Wall(Polymer, 190, 36, 2.6f, 26), 29),
        new(M2010, 610, 0, Wall(Steel, 230, 66, 4, 90), Wall(Steel, 100, 80, 1, 45), 11),
        new(M249, 465, 74, Wall(Steel, 320, 75, 1.6f, 130), Wall(Polymer, 180, 120, 2, 35), 6),
        new(MB590, 510, 0, Wall(Aluminium, 210, 60, 3.5f, 70), Wall(Steel, 480, 26, 1, 80), 9),
        new(SCAR, 406, 84, Wall(Aluminium, 330, 55, 2.4f, 80), Wall(Steel, 160, 78, 0.9f, 50), 26),
        new(KRV, 140, 44, Wall(Steel, 150, 60, 2, 45), Wall(Polymer, 200, 36, 2.4f, 25), 35),
        new(TEC9, 127, 62, Wall(Steel, 200, 42, 1.3f, 95), Wall(Steel, 200, 32, 0.9f, 55), 12),
        new(AK, 415, 82, Wall(Steel, 260, 62, 1, 110), Wall(Steel, 210, 70, 1, 70), 25),
        new(SVD, 620, 88, Wall(Steel, 290, 58, 1.7f, 100), Wall(Steel, 120, 75, 0.8f, 55), 34),
        new(UZI, 260, 88, Wall(Steel, 270, 50, 1.1f, 120), Wall(Steel, 230, 30, 0.9f, 50), 12),
        new(MK47, 409, 72, Wall(Aluminium, 215, 60, 3.4f, 60), Wall(Polymer, 210, 70, 3, 28), 14),
        new(MP5, 225, 64, Wall(Steel, 240, 44, 1.5f, 80), Wall(Steel, 210, 30, 0.8f, 50), 23),
        new(MCX, 229, 66, Wall(Aluminium, 205, 58, 2.8f, 70), Wall(Polymer, 180, 62, 2.2f, 28), 32),
        new(GLOCK, 114, 42, Wall(Steel, 174, 52, 2.2f, 42), Wall(Polymer, 120, 33, 1.8f, 22), 20),
        new(DEAGLE, 152, 72, Wall(Steel, 260, 72, 4, 85), Wall(Steel, 140, 40, 1, 45), 16),
        new(BANSHEE, 140, 60, Wall(Aluminium, 200, 60, 2.7f, 62), Wall(Polymer, 210, 34, 2, 32), 36),
        new(G3, 450, 90, Wall(Steel, 310, 52, 1.3f, 120), Wall(Steel, 130, 75, 0.8f, 60), 32),
        new(MARLIN, 470, 0, Wall(Steel, 170, 48, 3.5f, 80), Wall(Steel, 460, 22, 1, 85), 26),
        new(GP100, 107, 0, Wall(Steel, 130, 62, 3.4f, 95), Wall(Steel, 70, 60, 3, 130), 30),
    ];

    private static Resonator Wall(AcousticMaterial material, float length, float width, float thickness, float ring) =>
        Resonator.Plate(material, length, width, thickness, ring);
}
