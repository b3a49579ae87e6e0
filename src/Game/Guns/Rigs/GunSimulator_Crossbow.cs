namespace Tolerance.Game.Guns;

/// <summary>A shot lets the string go. It stays so until a hand draws it and lays on the next arrow.</summary>
public sealed class GunSimulator_Crossbow : GunSimulator
{
    private const float LetGoSeconds = 0.03f, DrawSeconds = 0.9f;

    public override bool worksByItself => false;

    public override void Initialize()
    {
        base.Initialize();
        gun.mechanism.Set(Moves.String, 0);
        gun.bulletChainController?.ToggleAllBullet(true);
    }

    public override void FollowClip()
    {
        gun.bulletChainController?.HideAll();
        gun.mechanism.Glide(Moves.String, 1, LetGoSeconds);
    }

    public override bool Load()
    {
        if (rounds == 0) gun.mechanism.Glide(Moves.String, 0, DrawSeconds).SetEase(Ease.InOutQuad).OnComplete(ReloadEvent);
        return true;
    }

    /// <summary>The string is caught, and an arrow lies before it.</summary>
    public override void ReloadEvent()
    {
        if (shooter is { } owner) owner.currentBulletCount = owner.magazineMaxBulletCount;
        gun.bulletChainController?.ToggleAllBullet(true);
        gun.LoadEvent();
        TellOfWork();
    }
}
