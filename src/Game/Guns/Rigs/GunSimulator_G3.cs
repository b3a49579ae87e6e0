namespace Tolerance.Game.Guns;

/// <summary>Has separate sounds for pulling and releasing the charging handle.</summary>
public sealed class GunSimulator_G3 : GunSimulator
{
    public override void PlayBoltPull() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.g3BoltPullSFX); }
    protected override void PlayBoltRelease() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.g3BoltReleaseSFX); }
}
