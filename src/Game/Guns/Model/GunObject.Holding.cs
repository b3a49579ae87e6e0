using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>How a gun is held.</summary>
public enum GunHold { Shouldered, Pistol, Blade }

/// <summary>The gun's hip-fire pose.</summary>
public sealed partial class GunObject
{
    private const float PistolBehindHand = 0.13f, PistolAheadOfHand = 0.325f;
    /// <summary>How high a gun reaches at the hip, in camera space. Above that, a tall scope would hide what stands beside the crosshair.</summary>
    private const float MaxHipHeight = -0.04f;

    public GunHold hold { get; private set; }
    /// <summary>Position and rotation at the hip, in camera space.</summary>
    public Vector3 fpsGunHingePos, fpsGunHingeRot;

    /// <summary>Without a stock, a gun that is short or has no fore-end is held like a pistol, whatever its category.</summary>
    /// <param name="behindHand">How far it reaches back from the hand.</param>
    /// <param name="aheadOfHand">Where the barrel ends, without a suppressor or the like: that is nothing to hold on to.</param>
    public static bool IsPistol(GunID gun, float behindHand, float aheadOfHand) => behindHand < PistolBehindHand
        && (aheadOfHand < PistolAheadOfHand || GameTables.Shipped.PartKits[gun].Category(PART_CATEGORY.HANDGUARD) is null);

    private void UpdateHipPose()
    {
        Vector3 hand = GetPoint("hand") is { } web ? transform.InverseTransformPoint(web.position) : default;
        Vector3 muzzle = transform.InverseTransformPoint(muzzlePoint.position);
        hold = GunTraits.Of(itemID).IsThrown ? GunHold.Blade
            : IsPistol(itemID, hand.Z - bounds.Min.Z, muzzle.Z - hand.Z) ? GunHold.Pistol : GunHold.Shouldered;
        (Vector3 handAt, fpsGunHingeRot) = hold switch
        {
            GunHold.Pistol => (new Vector3(0.135f, -0.115f, 0.42f), new Vector3(-1.5f, -5, 2)),
            // An axe is held lower, or its head would block the view near the crosshair.
            GunHold.Blade when itemID == GunID.TOMAHAWK => (new Vector3(0.265f, -0.255f, 0.48f), new Vector3(-42, -24, -8)),
            GunHold.Blade => (new Vector3(0.225f, -0.205f, 0.44f), new Vector3(-52, -40, -8)),
            _ => (new Vector3(0.165f, -0.160f, 0.38f), new Vector3(0, -3.5f, -2)),
        };
        fpsGunHingePos = handAt - Vector3.Transform(hand, Angles.ToRotation(fpsGunHingeRot));
        if (hold != GunHold.Blade) fpsGunHingePos.Y = MathF.Min(fpsGunHingePos.Y, MaxHipHeight - bounds.Max.Y);
    }
}
