using Tolerance.Content.Guns;
using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Guns;

public enum Muzzle { Standard, Brake, Suppressor }

/// <summary>The parameters that a gun's sounds are synthesised from, besides its cartridge. Barrel is in mm, CycleTime (bolt back and forward) in ms.</summary>
public sealed record GunAcoustics(GunID Gun, float Barrel, float CycleTime, Resonator Action, Resonator Magazine, int EqSeed)
{
    public string Name => GunKits.All[Gun].SoundName;
    public Calibre Round => GunKits.All[Gun].Calibre;
}
