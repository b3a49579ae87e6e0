using System.Numerics;
using Tolerance.Content.Characters.Arms;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Aim down sights: aligns the gun's sights with the camera while the player aims.</summary>
internal sealed class GunAim
{
    private const float Opening = 44, Seconds = 0.18f;

    private readonly GunObject gun;
    private readonly FirstPersonArms arms;
    private readonly IWalkerView view;
    private readonly GunPartData? sight;
    private readonly FieldOfViewSettings closer;

    public GunAim(GunObject gun, FirstPersonArms arms, IWalker walker)
    {
        (this.gun, this.arms, view, sight) = (gun, arms, walker.View, gun.GetCurrentActiveSight());
        closer = sight is { customZoomSettings: true } ? sight.sightZoomSettings : new(Opening, Seconds, Curve.Linear());
        if (sight is null) return;
        if (sight.customCamLens) gun.SetSniperCam(sight);
        GunSights.Add(gun, sight, walker);
    }

    public void Begin()
    {
        view.Aimed = closer;
        view.OnStartZoomCallback += Raise;
        view.OnStopZoomCallback += Lower;
        Lower();
    }
    public void End()
    {
        view.OnStartZoomCallback -= Raise;
        view.OnStopZoomCallback -= Lower;
        if (view.IsZooming()) view.ZoomOut();
    }

    private void Raise()
    {
        arms.aims = true;
        gun.SeeAs(view.GetCamera());
        if (sight is not null) Bring(sight.aimDownSightGunPos, sight.aimDownSightGunRot);
        else if (gun.GetAvailableSightCategory() is { } top) Bring(top.aimDownNoSightGunPos, top.aimDownNoSightGunRot);
    }
    private void Lower()
    {
        arms.aims = false;
        Bring(gun.fpsGunHingePos, gun.fpsGunHingeRot);
    }

    /// <summary>Tweens the gun to a camera-space position and rotation.</summary>
    private void Bring(Vector3 place, Vector3 turn)
    {
        arms.holder.TweenLocalPosition(place, Seconds);
        arms.holder.TweenLocalRotation(Quaternion.Normalize(Angles.ToRotation(turn) * Quaternion.Conjugate(Angles.ToRotation(gun.fpsGunHingeRot))), Seconds);
    }
}
