using System.Numerics;
using Tolerance.Content.Characters.Arms;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Aim down sights: aligns the gun's sights with the camera while the player aims.</summary>
internal sealed class GunAim
{
    private const float DefaultAimFov = 44, Seconds = 0.18f;
    /// <summary>A scope with a narrower field of view slows the mouse.</summary>
    private const float SlowingScopeFov = 18;

    private readonly GunObject gun;
    private readonly FirstPersonArms arms;
    private readonly IAimCamera view;
    private readonly GunPartData? sight;
    private readonly FieldOfViewSettings aimFov;
    /// <summary>The aimed pose in camera space, and how far ahead of the eye there has to be room for it.</summary>
    private readonly Vector3 position, rotation;
    private readonly float room;
    /// <summary>The zoom without a gun.</summary>
    private FieldOfViewSettings unarmedFov = null!;

    public GunAim(GunObject gun, FirstPersonArms arms, IPlayerMotor player)
    {
        (this.gun, this.arms, view, sight) = (gun, arms, player.View, gun.GetCurrentActiveSight());
        aimFov = sight is { customZoomSettings: true } ? sight.sightZoomSettings : new(DefaultAimFov, Seconds, Curve.Linear());
        (position, rotation) = sight is not null ? (sight.aimDownSightGunPos, sight.aimDownSightGunRot)
            : gun.GetAvailableSightCategory() is { } top ? (top.aimDownNoSightGunPos, top.aimDownNoSightGunRot) : (gun.fpsGunHingePos, gun.fpsGunHingeRot);
        room = Depth(gun.firingPoint);
        if (sight is null) return;
        if (sight.customCamLens)
        {
            gun.SetSniperCam(sight);
            Camera scope = gun.sniperCamera!;
            // The picture begins right at the lens, or a window's frame beside the barrel would be missing in it. The player is left out instead.
            (scope.nearClip, scope.shadowOnlyLayers) = (0.05f, 1 << PlayerView.BodyLayer);
            scope.cullingMask = ~(1 << PlayerView.FirstPersonLayer | scope.shadowOnlyLayers);
        }
        GunSights.Add(gun, sight, player);
    }

    /// <summary>How far ahead of the eye a part of the aimed gun is.</summary>
    private float Depth(Transform part) => position.Z + Vector3.Transform(gun.transform.InverseTransformPoint(part.position), Angles.ToRotation(rotation)).Z;

    public void Begin()
    {
        (unarmedFov, view.AimSettings) = (view.AimSettings, aimFov);
        view.OnStartZoomCallback += Raise;
        view.OnStopZoomCallback += Lower;
        view.ZoomConditionCallback += HasRoom;
        if (!view.IsZooming()) { Lower(); return; }
        // Drawn with the aim key held: only the field of view changes, to this gun's.
        Raise();
        view.ZoomIn();
    }
    public void End()
    {
        view.OnStartZoomCallback -= Raise;
        view.OnStopZoomCallback -= Lower;
        view.ZoomConditionCallback -= HasRoom;
        view.AimSettings = unarmedFov;
        SlowLook(false);
        if (view.IsZooming()) view.ZoomOut();
    }

    /// <summary>
    /// Stops aiming in front of a wall, where the crosshair returns. While the key is held, aims again behind it, after a reload and with the next gun.
    /// </summary>
    public void Update(bool canAim)
    {
        SlowLook((view.GetCamera().cullingMask & 1 << PlayerView.FirstPersonLayer) != 0); // from outside one doesn't look through the scope
        if (view.IsZooming()) { if (!HasRoom()) view.ZoomOut(); }
        else if (canAim && InputReceiver.ZoomAction.IsPressed() && HasRoom()) view.ZoomIn();
    }
    private void SlowLook(bool seesLens)
    {
        if (view is IScopedLook look)
            look.ScopeMultiplier = seesLens && sight is { customCamLens: true } ? Math.Min(1, sight.scopeCameraFOV / SlowingScopeFov) : 1;
    }
    private bool HasRoom() => arms.HasRoomToAim(room);

    private void Raise()
    {
        arms.aims = true;
        gun.MatchScopeCamera(view.GetCamera());
        MoveTo(position, rotation);
    }
    private void Lower()
    {
        arms.aims = false;
        MoveTo(gun.fpsGunHingePos, gun.fpsGunHingeRot);
    }

    /// <summary>Tweens the gun to a camera-space position and rotation.</summary>
    private void MoveTo(Vector3 position, Vector3 rotation)
    {
        arms.holder.TweenLocalPosition(position, Seconds);
        arms.holder.TweenLocalRotation(Quaternion.Normalize(Angles.ToRotation(rotation) * Quaternion.Conjugate(Angles.ToRotation(gun.fpsGunHingeRot))),
            Seconds);
    }
}
