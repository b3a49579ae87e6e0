using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>Bore (mm), powder (g), bullet speed (m/s), case radius and length (mm).</summary>
public sealed record Cartridge(float Bore, float Powder, float Speed, float Radius, float Length)
{
    public static readonly Cartridge
        Nine = new(9, 0.40f, 370, 4.9f, 19), FortyFive = new(11.4f, 0.42f, 260, 6, 23), Magnum357 = new(9, 1.0f, 430, 4.8f, 33),
        Magnum50 = new(12.7f, 2.1f, 450, 6.9f, 33), Nato556 = new(5.6f, 1.7f, 930, 4.8f, 45), Blackout = new(7.6f, 1.15f, 660, 4.8f, 35),
        Short762 = new(7.6f, 1.6f, 720, 5.6f, 39), Nato762 = new(7.6f, 2.9f, 820, 6, 51), Rimmed762 = new(7.6f, 3.1f, 830, 6.2f, 54),
        Magnum300 = new(7.6f, 4.7f, 880, 6.5f, 67), Government = new(11.6f, 3.5f, 560, 6.4f, 53), Gauge12 = new(18.5f, 2.2f, 400, 10, 70);
}

public enum Muzzle { Standard, Brake, Suppressor }

/// <summary>The parameters that a gun's sounds are synthesised from. Barrel is in mm, CycleTime (bolt back and forward) in ms.</summary>
public sealed record GunAcoustics(string Name, Cartridge Round, float Barrel, float CycleTime, Resonator Action, Resonator Magazine, int EqSeed);
