/*
 * Checks that gun builds survive saving, loading and editing. Customised makes a heavily altered
 * gun whose JSON is loaded into a rack display, and a live gun is then spawned from the display's
 * build, so a loss at either step shows in the comparison. Other tests feed in damaged records,
 * measure the display with bulky parts, and check that finish changes stay within their pieces and
 * that builds compare by value.
 */
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

public sealed class BuildTests : GunFixture
{
    /// <summary>A gun with a part in every category and a mix of finishes.</summary>
    private static GunObject Customised(GunID id)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        gun.ResetDefaultGunParts();
        for (int i = 0; i < gun.partsCategories.Count; i++)
        {
            GunPartCategoryData category = gun.partsCategories[i];
            // Takes the last part of the category, so an index or count that is off by one would
            // show.
            gun.ActiveGunPart(i, category.gunParts.Count - 1);
            category.activePart!.railSliderValue = category.isRail ? 0.3f : 1;
            // Spreads camos over the categories: index 3 gives 15, and index 11 gives 55 % 54 = 1.
            // Categories with separate parts alternate between piece 0 and piece 1; the others
            // pass -1.
            gun.ChangePartCamo(i, id, (CamoID)(i * 5 % 54), category.hasSeperateParts ? i % 2 : -1);
            if (i % 3 == 0) gun.ChangePartColor(i, -1, Color.Hex(0x1F4E79u), -1);
        }
        gun.PlaceParts();
        gun.ChangeReticle(Guns.GetReticle(ReticleID.WOLF));
        gun.ChangeReticleColor(Color.green);
        gun.ChangeReticleSize(0.7f, true);
        gun.ReCalculateGunStats();
        return gun;
    }

    [Theory, MemberData(nameof(All))]
    public void A_saved_build_comes_back_on_the_rack_and_in_the_hand(GunID id)
    {
        GunObject built = Customised(id);
        string saved = built.build.Save(2).ToJson();

        GunDisplay shown = NewDisplay(id);
        shown.LoadToSlot(GunSlotData.FromJson(saved, out _)!);
        // Spawned from the display's build and not from the JSON, so the comparisons below cover
        // both conversions.
        GunObject live = Guns.SpawnShootingRangeGun(shown.build)!;

        Assert.Equal(saved, live.build.Save(2).ToJson());
        Assert.Equal(built.liveStats.damage, live.liveStats.damage);
        Assert.Equal(built.firingPoint.position, live.firingPoint.position);
        Assert.Equal(built.bounds, live.bounds);
        // On the rack as in the hand: the chosen reticle whatever the sight, and iron sights folded under an optic.
        if (live.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT)?.lensRenderer is { } lens)
            Assert.Same(Guns.GetReticle(ReticleID.WOLF)!.reticleTexture, lens.material.GetTexture(Material.RedDotTex));
        Assert.Equal(Folds(live), Folds(shown));

        static IEnumerable<System.Numerics.Quaternion> Folds(Component gun) => gun.sceneObject.GetComponentsInChildren<MovingPiece>()
            .Where(piece => piece.move == Moves.SightFold).Select(piece => piece.transform.localRotation);
    }

    /// <summary>
    /// The first case keeps the right gun name and breaks only the barrel index; the others keep
    /// barrel 0 and change only the name, once to a bare number without quotes.
    /// </summary>
    [Theory]
    [InlineData("\"M4\"", 99)]
    [InlineData("\"AK\"", 0)]
    [InlineData("\"5\"", 0)]
    [InlineData("5", 0)]
    [InlineData("\"Spoon\"", 0)]
    public void A_damaged_build_or_that_of_another_gun_is_shown_as_new_and_kept(string gun, int barrel)
    {
        var told = new List<string>();
        Guns.BuildDamaged += told.Add;
        GunDisplay shown = NewDisplay(GunID.M4);
        GunSlotData record = Customised(GunID.M4).build.Save(0);
        record.gunPartData!.partData[(int)PART_CATEGORY.BARREL].activeIndex = barrel;
        string saved = record.ToJson().Replace("\"M4\"", gun);

        GunSlotData read = GunSlotData.FromJson(saved, out _)!;
        shown.LoadToSlot(read);

        Assert.Single(told);
        Assert.Equal(GunBuild.Default(GunID.M4), shown.build);
        // Showing the default must not overwrite the record: it still serialises to the damaged
        // text it was read from.
        Assert.Equal(saved, read.ToJson());
    }

    [Theory, MemberData(nameof(All))]
    public void Every_build_fits_its_rack_slot(GunID id)
    {
        GunDisplay shown = NewDisplay(id);
        Assert.InRange(Largest(static gun => gun.Z), 0, GunRackSlot.Size.X);
        Assert.InRange(Largest(gun => id == GunID.CROSSBOW ? gun.X : gun.Y), 0, GunRackSlot.Size.Y); // a crossbow lies flat against the wall

        // Goes through the categories in turn and keeps the part that makes the gun largest
        // together with those already chosen. Three categories of four parts take 12 tries instead
        // of 64 combinations.
        float Largest(Func<System.Numerics.Vector3, float> measure)
        {
            GunBuild build = GunBuild.Default(id);
            foreach (GunDisplayPart category in shown.gunDisplayParts)
                build = category.parts.Select((_, part) => build.With(category.partCategory, build[category.partCategory] with { Index = part })).MaxBy(Size)!;
            return Size(build);

            float Size(GunBuild tried)
            {
                // The bounds belong to whatever the display shows, so each candidate has to be
                // shown before it is measured.
                shown.Show(tried);
                return measure(shown.bounds.Size);
            }
        }
    }

    [Fact]
    public void A_colour_or_variant_for_the_whole_part_leaves_pieces_in_other_finishes_alone()
    {
        GunObject gun = Guns.SpawnNewGun(GunID.M4)!;
        int body = gun.partsCategories.FindIndex(static category => category.partCategory == PART_CATEGORY.BODY);
        gun.ChangePartCamo(body, GunID.M4, CamoID.SKULLS, 1);
        // Taken before the whole-part changes, as the value piece 1 must still have after them.
        PartFinish lower = gun.build[PART_CATEGORY.BODY].Finishes[1];

        gun.ChangePartColor(body, -1, Color.red, -1);
        gun.ChangePartCamo(body, GunID.M4, CamoID.GEOMETRIC, 0);
        gun.ChangePartCamoTexture(body, new PixelTexture(1, 1), 2, -1);

        // Piece 0 ends with the new camo and variant 2, and the expected value names no colour
        // although red was applied earlier.
        Assert.Equal([new(CamoID.GEOMETRIC, Variant: 2), lower], gun.build[PART_CATEGORY.BODY].Finishes);
    }

    [Fact]
    public void Builds_are_values()
    {
        GunObject gun = Customised(GunID.M4);
        GunBuild before = gun.build;
        gun.ChangePartColor(0, -1, Color.red, 0);
        Assert.NotEqual(before, gun.build);
        // Passes a copy, so the equality below has to come from the contents and not from a shared
        // reference.
        gun.Show(before with { });
        Assert.Equal(before, gun.build);
    }
}
