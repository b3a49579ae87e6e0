using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>How quick build takes each kind of part off a gun and lays out its alternatives.</summary>
internal static class QuickBuildSettings
{
    public static WorkshopGunSettingsData Of(PART_CATEGORY kind, SceneObject group)
    {
        Vector3 apart = DetachPosition(kind);
        return new()
        {
            quickBuildDetachableObj = group, quickBuildDetachable = apart != Vector3.Zero, quickBuildDetachPos = apart,
            quickBuildCarouselType = IsStacked(kind) ? CarouselController.CAROUSEL_TYPE.VERTICAL_F : CarouselController.CAROUSEL_TYPE.HORIZONTAL_F,
        };
    }

    /// <summary>Parts that lie along the bore are stacked, and so are axe heads, clear of the haft; the others stand side by side.</summary>
    private static bool IsStacked(PART_CATEGORY kind) => kind is PART_CATEGORY.BODY or PART_CATEGORY.FRAME or PART_CATEGORY.SLIDE or PART_CATEGORY.BARREL
        or PART_CATEGORY.HANDGUARD or PART_CATEGORY.MUZZLE or PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.TOP_RAIL or PART_CATEGORY.ARROW
        or PART_CATEGORY.BLADE or PART_CATEGORY.HEAD or PART_CATEGORY.HAFT or PART_CATEGORY.HILT;

    /// <summary>The part that carries the others stays in place.</summary>
    private static Vector3 DetachPosition(PART_CATEGORY kind) => kind switch
    {
        PART_CATEGORY.BARREL => new(0, 0, 0.1f),
        PART_CATEGORY.HANDGUARD => new(0, -0.07f, 0.04f),
        PART_CATEGORY.MUZZLE => new(0, 0, 0.06f),
        PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.HILT => new(0, 0, -0.08f),
        PART_CATEGORY.GRIP => new(0, -0.04f, -0.08f),
        PART_CATEGORY.MAGAZINE => new(0, -0.07f, 0),
        PART_CATEGORY.CYLINDER => new(0, -0.085f, 0.085f),
        PART_CATEGORY.TRIGGER => new(0, -0.065f, 0.01f),
        PART_CATEGORY.SIGHT or PART_CATEGORY.SLIDE or PART_CATEGORY.TOP_RAIL => new(0, 0.07f, 0),
        PART_CATEGORY.IRON_SIGHT => new(0, 0.035f, -0.03f),
        PART_CATEGORY.BOTTOM_RAIL or PART_CATEGORY.QUIVER => new(0, -0.06f, 0),
        PART_CATEGORY.SIDE_RAIL => new(0, 0.02f, 0.06f),
        PART_CATEGORY.HAMMER => new(0, 0.02f, -0.05f),
        PART_CATEGORY.LIMB => new(0, 0, 0.1f),
        PART_CATEGORY.HAFT => new(0, 0, -0.14f),
        PART_CATEGORY.ARROW => new(0, 0.07f, 0.04f),
        PART_CATEGORY.GEAR => new(0, -0.07f, 0.02f),
        _ => Vector3.Zero,
    };
}
