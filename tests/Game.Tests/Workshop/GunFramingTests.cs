/*
 * Tests the workshop's camera shots and its ordering of finishes without going through the menu.
 * The constructor brings up only the asset catalogue, the gun manager and the workshop inside a
 * headless game, and xUnit repeats this for each test case, so no state carries over. For a shot,
 * the test sets the screen size, asks GunFraming for a view, puts the real camera there and
 * projects the subject's bounds back to pixels to measure them against the frame.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game.Tests.Workshop;

/// <summary>Every workshop camera shot fills its frame, at any aspect ratio.</summary>
public sealed class GunFramingTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public GunFramingTests()
    {
        // The catalogue is registered first because both Instantiate calls below find their assets
        // by address.
        Content.Catalogue.Register();
        Assets.Instantiate(GunManager.Address).GetComponent<GunManager>()!.Initialize();
        Assets.Instantiate(nameof(WorkshopManager));
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(1280, 720), InlineData(1600, 1200), InlineData(2340, 1080)]
    public void The_gun_and_each_part_category_fill_the_frame(int width, int height)
    {
        Screen.SetSize(width, height);
        WorkshopManager workshop = WorkshopManager.instance;
        workshop.activeGunCam.SetActive(true);
        var framing = new GunFraming(workshop.activeGunCam, () => workshop.activeGunHolder.restToWorld);
        RectTransform frame = workshop.buildGunFrame;
        foreach (GunID id in (GunID[])[GunID.M1911, GunID.M249, GunID.CROSSBOW, GunID.COMBATKNIFE])
        {
            GunObject gun = GunManager.instance.SpawnNewGun(id)!;
            Check(framing.Overview(gun, frame), gun.bounds, id.ToString());
            foreach (GunPartCategoryData category in gun.partsCategories)
                Check(framing.CloseUp(gun, category, frame), GunFraming.BoundsOf(gun, category), $"{id} {category.partCategory}");
        }

        void Check(CameraShot view, Bounds subject, string what)
        {
            Camera camera = workshop.activeGunCam;
            camera.transform.SetLocalPose(view.Position, Angles.ToRotation(view.Degrees));
            Span<Vector3> corners = stackalloc Vector3[4];
            frame.GetWorldCorners(corners);
            // Corners 0 and 2 lie diagonally opposite, so they are enough to give the frame's
            // middle and half its size.
            Vector2 low = new(corners[0].X, corners[0].Y), high = new(corners[2].X, corners[2].Y), middle = (low + high) / 2, half = (high - low) / 2;
            float maxFill = 0;
            for (int i = 0; i < 8; i++)
            {
                // The three bits of i choose the minimum or maximum on each axis: 5 is binary 101
                // and gives the largest X, smallest Y and largest Z.
                float x = (i & 1) == 0 ? subject.Min.X : subject.Max.X, y = (i & 2) == 0 ? subject.Min.Y : subject.Max.Y;
                var corner = new Vector3(x, y, (i & 4) == 0 ? subject.Min.Z : subject.Max.Z);
                Vector3 seen = camera.WorldToScreen(Vector3.Transform(corner, workshop.activeGunHolder.restToWorld));
                // A point behind the camera can still project into the frame, so depth is checked
                // first.
                Assert.True(seen.Z > camera.nearClip, what + " is behind the eye");
                // Zero is the middle and 1 the edge. In a frame from 200 to 1000, a corner at 900
                // gives (900 - 600) / 400 = 0.75.
                Vector2 share = Vector2.Abs(new Vector2(seen.X, seen.Y) - middle) / half;
                maxFill = MathF.Max(maxFill, MathF.Max(share.X, share.Y));
            }
            Assert.True(maxFill is > 0.6f and < 1.01f, $"{what} fills {maxFill:P0} of its frame at {width}x{height}");
        }
    }

    [Fact]
    public void Finishes_are_sorted_by_ownership_and_unlock_method()
    {
        static CamoData Camo(CamoID id, ItemUnlockMethod method, RARITY rarity = RARITY.COMMON) =>
            new() { camoID = id, itemUnlockMethod = method, rarity = rarity };
        // Toxic and Jaws differ only in ownership, yet the owned one comes third and the other
        // last.
        CamoData[] shop =
        [
            Camo(CamoID.JAWS, ItemUnlockMethod.LUCKY_BOX), Camo(CamoID.CHROME, ItemUnlockMethod.BUY_WITH_GOLD, RARITY.EPIC),
                Camo(CamoID.RAW_GOLD, ItemUnlockMethod.BUY_WITH_IAP, RARITY.RARE),
            Camo(CamoID.MARPAT, ItemUnlockMethod.BUY_WITH_CASH), Camo(CamoID.FDE, ItemUnlockMethod.DAILY_REWARD),
                Camo(CamoID.WOODLAND, ItemUnlockMethod.DEFAULT), Camo(CamoID.TOXIC, ItemUnlockMethod.LUCKY_BOX),
        ];
        Assert.Equal([CamoID.WOODLAND, CamoID.FDE, CamoID.TOXIC, CamoID.MARPAT, CamoID.RAW_GOLD, CamoID.CHROME, CamoID.JAWS],
            ItemOrder.Of(shop, new HashSet<CamoID> { CamoID.TOXIC }).Select(camo => camo.camoID));
        // A withdrawn finish is listed only when the flag is true, and an unassigned one not even
        // then.
        Assert.Equal([false, true, false, true],
            new[] { (ItemUnlockMethod.NO_LONGER_AVAILABLE, false), (ItemUnlockMethod.NO_LONGER_AVAILABLE, true),
            (ItemUnlockMethod.NOT_ASSIGNED, true), (ItemUnlockMethod.MEDAL_SHOP, false) }
            .Select(item => ItemOrder.IsListed(item.Item1, item.Item2)));
    }
}
