namespace Tolerance.Game.Guns;

/// <summary>Its handle is heard twice: drawn back, and let go.</summary>
public sealed class GunSimulator_G3 : GunSimulator
{
    public override void PlayBoltPull() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.g3BoltPullSFX); }
    public override void PlayBoltRelease() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.g3BoltReleaseSFX); }
}
