/*
 * Assembles gun models from the part tables and checks their geometry without starting a game.
 * Most tests swap parts into the default build through Build or Variants, then send a line through
 * the result with Crossings and judge what it meets by distance. Crossings works along the X axis,
 * the bore, so tests that look from the side turn both the gun and the viewpoint. Problems are
 * collected as text and asserted together at the end, so one run names the failing parts.
 */
using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Tests.Guns;

public sealed class GunKitTests
{
    public static TheoryData<GunID> Guns => [.. GunKits.All.Keys];

    [Theory, MemberData(nameof(Guns))]
    public void Every_part_in_the_tables_has_a_model_and_fits(GunID gun)
    {
        var problems = new List<string>();
        foreach (var category in Categories(gun))
            foreach (var part in category.GunParts)
            {
                var name = $"{category.PartCategory} {part.Id}";
                // Without a model there is nothing to assemble, so the remaining checks are
                // skipped for this part.
                if (!GunKits.All[gun].Has($"{category.PartCategory}", part.Id)) { problems.Add($"{name} has no model"); continue; }
                var assembly = Build(gun, category.PartCategory, part.Id);
                var fitted = assembly.Parts.Where(f => f.Category == $"{category.PartCategory}").ToList();
                if (Triangles(fitted) == 0) problems.Add($"{name} is empty");
                if (!fitted.Any(f => f.Part.Pieces.Any(p => p.Mesh.Materials.Any(m => m.Paintable)))) problems.Add($"{name} takes no finish");
                // A NaN or infinite coordinate makes the sum non-finite as well, so one test
                // covers all three.
                if (fitted.Any(f => f.Part.Pieces.Any(p => p.Mesh.Positions.Any(v => !float.IsFinite(v.X + v.Y + v.Z)))))
                    problems.Add($"{name} has non-finite vertices");
                // A part may have one magazine piece or none; with two, the magazine would not
                // move as a single piece.
                if (fitted.Sum(f => f.Part.Pieces.Count(p => p.Name == Moves.Magazine)) > 1) problems.Add($"{name} comes apart when it is taken out");
                foreach (var cover in category.SeperateObjNames ?? [])
                    if (!fitted.Any(f => f.Part.Pieces.Any(p => p.Cover == cover))) problems.Add($"{name} has no piece in finish slot {cover}");
                // Thrown weapons need only the hand socket; the others must also have a muzzle and
                // an aiming point, whichever part is fitted.
                foreach (var point in Thrown(gun) ? ["hand"] : new[] { "fire", "aim", "hand" })
                    if (!assembly.Sockets.ContainsKey(point)) problems.Add($"with {name} the gun has no socket \"{point}\"");
            }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    /// <summary>Looking along the bore from behind each sight, the eye sees the target and not the gun.</summary>
    [Theory, MemberData(nameof(Guns))]
    public void Nothing_stands_in_the_line_of_sight(GunID gun)
    {
        var problems = new List<string>();
        foreach (var category in Categories(gun).Where(c => c.PartCategory is PART_CATEGORY.SIGHT or PART_CATEGORY.IRON_SIGHT or PART_CATEGORY.SLIDE))
            foreach (var part in category.GunParts)
            {
                var assembly = Build(gun, category.PartCategory, part.Id);
                var scope = assembly.Parts.Any(f => f.Part.Lenses.Any(l => l.Glass == Glass.Scope));
                // The ray passes just over an iron sight's post; a scope's camera sits at its objective.
                var from = assembly.Sockets[scope ? "scope" : "aim"].ToGunSpace(Folded(assembly));
                // True when no dot lens is fitted. That includes scopes, which is why the next
                // line also asks for the absence of a scope before it raises the eye.
                var open = !assembly.Parts.Any(f => f.Part.Lenses.Any(l => l.Glass == Glass.Dot));
                // Over iron sights the eye moves up by 0.9 mm in the socket's own space; with a
                // scope or a dot it stays at the socket.
                var eye = Vector3.Transform(new(0, open && !scope ? 0.9f : 0, 0), from);
                // The socket's X axis must stay within about 0.8 degrees of the gun's.
                if (Vector3.TransformNormal(Vector3.UnitX, from).X < 0.9999f) problems.Add($"{part.Id} does not look along the bore");
                // Hits behind the eye or within 0.5 mm ahead of it are ignored.
                foreach (var (what, ahead) in Crossings(assembly, eye)) if (ahead > 0.5f) problems.Add($"{part.Id} looks at {what}");
            }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    /// <summary>Whoever looks into the muzzle sees a bore.</summary>
    [Theory, MemberData(nameof(Guns))]
    public void No_muzzle_is_closed(GunID gun)
    {
        const float Deep = 8;
        if (Thrown(gun) || gun == GunID.CROSSBOW) return;
        var problems = new List<string>();
        foreach (var (category, part, assembly) in Variants(gun))
        {
            // The line runs slightly off the bore's centre. Crossings leaves out hits that fall
            // exactly on a triangle's edge, and triangles of a round cap may well meet at the
            // centre.
            foreach (var (what, ahead) in Crossings(assembly, assembly.Point("fire") + new Vector3(0, 0.5f, 0.3f)))
                if (ahead > -Deep) problems.Add($"with {category.PartCategory} {part.Id}, {what} closes it {-ahead:0.0} mm inside");
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    /// <summary>From in front or from behind, whoever looks at an optic, a light or a laser sees its glass.</summary>
    [Theory, MemberData(nameof(Guns))]
    public void No_lens_is_covered(GunID gun)
    {
        var problems = new List<string>();
        foreach (var (category, part, assembly) in Variants(gun))
        {
            foreach (var fitted in assembly.Parts.Where(f => f.Category == $"{category.PartCategory}"))
                foreach (var lens in fitted.Part.Lenses)
                {
                    // Goes from the lens to its piece and from there to the gun, so the
                    // translation is the lens centre in gun space.
                    var centre = (lens.LocalMatrix * fitted.TransformOf(lens.On)).Translation;
                    // Only the part that carries the lens is examined; other parts in front of it
                    // are not this test's concern.
                    var covers = Crossings(assembly, centre + new Vector3(0, 0.5f, 0.3f), fitted).Select(c => c.Ahead).ToList();
                    // It takes a cover on both sides to fail. A lamp with a closed back passes as
                    // long as its front is open, and the 0.1 mm margin leaves out surfaces at the
                    // lens itself.
                    if (covers.Any(x => x > 0.1f) && covers.Any(x => x < -0.1f)) problems.Add($"{part.Id}: the lens at {centre.X:0}");
                }
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    [Fact]
    public void A_laser_on_the_handguard_shines_past_the_front_sight()
    {
        // The message names the handguard and the obstacle but not the sight setting, so a set
        // keeps repeats from filling the report.
        var problems = new HashSet<string>();
        foreach (var guard in Categories(GunID.M4).First(c => c.PartCategory == PART_CATEGORY.HANDGUARD).GunParts)
            foreach (var sight in Categories(GunID.M4).First(c => c.PartCategory == PART_CATEGORY.IRON_SIGHT).GunParts)
            {
                var assembly = Build(GunID.M4, new()
                {
                    [PART_CATEGORY.HANDGUARD] = guard.Id, [PART_CATEGORY.IRON_SIGHT] = sight.Id, [PART_CATEGORY.TOP_RAIL] = "TOP_LASER",
                });
                // Starts at the laser's own socket and ignores what lies within 1 mm of it or
                // behind it.
                foreach (var (what, ahead) in Crossings(assembly, assembly.Point("laser") + new Vector3(0, 0.1f, 0.2f)))
                    if (ahead > 1) problems.Add($"{guard.Id}: {what}");
            }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    /// <summary>Seen from the side, nothing hides the trigger or the room for a finger in front of it.</summary>
    [Theory, MemberData(nameof(Guns))]
    public void A_finger_reaches_the_trigger(GunID gun)
    {
        var problems = new List<string>();
        foreach (var (category, part, assembly) in Variants(gun))
        {
            // Brings the trigger's vertices into gun space, where its front and lower edge can be
            // read from the extremes.
            var trigger = assembly.Parts.SelectMany(f => f.Part.Pieces.Where(p => p.Name == Moves.Trigger)
                .SelectMany(p => p.Mesh.Positions.Select(v => Vector3.Transform(v, f.TransformOf(p))))).ToList();
            // Guns without a trigger piece have nothing to reach and are passed over.
            if (trigger.Count == 0) continue;
            // The fingertip is 6 mm in front of the trigger's foremost point and 8 mm above its
            // lowest, with a little sideways offset.
            var finger = new Vector3(trigger.Max(v => v.X) + 6, trigger.Min(v => v.Y) + 8, 0.2f);
            // A quarter turn about Y puts the gun's Z axis on X, the axis Crossings follows: (10,
            // 2, 1) becomes (1, 2, -10).
            var side = Matrix4x4.CreateRotationY(MathF.PI / 2);
            // The distance is not looked at, so an obstacle on either side of the gun counts.
            foreach (var (what, _) in Crossings(assembly, Vector3.Transform(finger, side), turn: side))
                problems.Add($"with {category.PartCategory} {part.Id}, {what} is in the way");
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems.Distinct()));
    }

    /// <summary>Spent cases fly out to the right and meet nothing but the body's charging handle, which is back by then.</summary>
    [Theory, MemberData(nameof(Guns))]
    public void Nothing_covers_the_ejection_port(GunID gun)
    {
        const float HalfCase = 9, Clear = 3;
        var problems = new List<string>();
        var side = Matrix4x4.CreateRotationY(MathF.PI / 2);
        foreach (var (category, part, assembly) in Variants(gun))
        {
            if (!assembly.Sockets.ContainsKey("eject")) continue;
            // Tests both ends of a case 18 mm long that is centred on the socket.
            foreach (var end in new[] { -HalfCase, HalfCase })
            {
                var port = Vector3.Transform(assembly.Point("eject") + new Vector3(end, 0.3f, 0), side);
                foreach (var (what, aside) in Crossings(assembly, port, turn: side))
                    if (aside > Clear && !what.StartsWith("BODY", StringComparison.Ordinal))
                        problems.Add($"with {category.PartCategory} {part.Id}, {what} is in the way");
            }
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems.Distinct()));
    }

    /// <summary>However short the barrel and long the handguard, the flash starts in front of both.</summary>
    [Theory, MemberData(nameof(Guns))]
    public void No_handguard_swallows_the_muzzle(GunID gun)
    {
        var categories = Categories(gun);
        var problems = new List<string>();
        // A gun without a barrel or handguard category gives an empty loop here and passes.
        foreach (var barrel in categories.FirstOrDefault(c => c.PartCategory == PART_CATEGORY.BARREL)?.GunParts ?? [])
            foreach (var guard in categories.FirstOrDefault(c => c.PartCategory == PART_CATEGORY.HANDGUARD)?.GunParts ?? [])
            {
                var assembly = Build(gun, new() { [PART_CATEGORY.BARREL] = barrel.Id, [PART_CATEGORY.HANDGUARD] = guard.Id }, coarse: true);
                // The largest X of the handguard's vertices is its front end. With that at 210 and
                // the muzzle at 200, the report says 10 mm inside.
                var end = assembly.Parts.Where(f => f.Category == "HANDGUARD")
                    .SelectMany(f => f.Part.Pieces.SelectMany(p => p.Mesh.Positions.Select(v => Vector3.Transform(v, f.TransformOf(p)).X))).Max();
                if (assembly.Point("fire").X < end) problems.Add($"{barrel.Id} in {guard.Id}: {end - assembly.Point("fire").X:0} mm inside");
            }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    [Theory, MemberData(nameof(Guns))]
    public void No_two_parts_share_a_plane(GunID gun)
    {
        // An empty set of changes gives the default build, so only the stock combination is
        // searched.
        List<string> shared = [.. new CoplanarFaces(Build(gun, [])).Find()];
        Assert.True(shared.Count == 0, string.Join("\n", shared));
    }

    [Theory, MemberData(nameof(Guns))]
    public void The_low_poly_model_stays_within_its_triangle_budget(GunID gun) =>
        Assert.InRange(Triangles(Build(gun, [], coarse: true).Parts), 1, 10_000);

    private static int Triangles(IEnumerable<FittedPart> parts) => parts.Sum(fitted => fitted.Part.Pieces.Sum(piece => piece.Mesh.Triangles));

    private static IReadOnlyList<PartCategoryEntry> Categories(GunID gun) => GameTables.Shipped.PartKits[gun].Categories;

    private static bool Thrown(GunID gun) => GameTables.Shipped.Guns.Thrown.Contains(gun);

    /// <summary>The default build, with some parts changed.</summary>
    private static GunAssembly Build(GunID gun, Dictionary<PART_CATEGORY, string> changed, bool coarse = false) => GunKits.All[gun].Assemble(
        Categories(gun).Where(c => changed.ContainsKey(c.PartCategory) || c.DefaultActivePartIndex >= 0)
            .Select(c => ($"{c.PartCategory}", changed.GetValueOrDefault(c.PartCategory) ?? c.GunParts[c.DefaultActivePartIndex].Id)), coarse);
    /// <summary>
    /// A changed category is kept even if its default index is negative, so this also fits parts to
    /// places that are empty on the stock gun.
    /// </summary>
    private static GunAssembly Build(GunID gun, PART_CATEGORY category, string id) => Build(gun, new() { [category] = id });

    /// <summary>The stock gun with each of its parts in turn.</summary>
    private static IEnumerable<(PartCategoryEntry Category, PartEntry Part, GunAssembly Assembly)> Variants(GunID gun) =>
        from category in Categories(gun) from part in category.GunParts select (category, part, Build(gun, category.PartCategory, part.Id));

    /// <summary>
    /// Gives the fold movement as 1 when a part of the SIGHT category is fitted and 0 otherwise;
    /// other movements stay at 0. Lines of sight are therefore tested with iron sights folded under
    /// an optic.
    /// </summary>
    private static Func<string, float> Folded(GunAssembly assembly) => move =>
        move == Moves.SightFold && assembly.Parts.Any(f => f.Category == "SIGHT") ? 1 : 0;

    /// <summary>What a line along the bore meets, and how far ahead of the eye.</summary>
    private static IEnumerable<(string What, float Ahead)> Crossings(GunAssembly assembly, Vector3 eye, FittedPart? only = null, Matrix4x4? turn = null)
    {
        foreach (var fitted in assembly.Parts.Where(f => only is null || f == only))
            foreach (var piece in fitted.Part.Pieces)
            {
                // The turn comes after the piece has been placed in the gun, so the whole gun
                // turns about its origin. The caller must turn the eye in the same way.
                var matrix = fitted.TransformOf(piece, Folded(assembly)) * (turn ?? Matrix4x4.Identity);
                // With the eye moved to the origin, the line becomes the X axis and each hit's X
                // is its distance, negative behind the eye.
                var points = piece.Mesh.Positions.ConvertAll(p => Vector3.Transform(p, matrix) - eye);
                for (var i = 0; i < piece.Mesh.Indices.Count; i += 3)
                {
                    Vector3 a = points[piece.Mesh.Indices[i]], b = points[piece.Mesh.Indices[i + 1]], c = points[piece.Mesh.Indices[i + 2]];
                    float ab = Side(a, b), bc = Side(b, c), ca = Side(c, a);
                    // Equal signs mean the axis passes inside the triangle, whichever way it
                    // faces. The sides then serve as weights for the X values: for (12, 1, 0),
                    // (10, -1, 1) and (10, -1, -1) they are 1, 2 and 1, and the hit is (24 + 10 +
                    // 10) / 4 = 11 ahead.
                    if ((ab > 0 && bc > 0 && ca > 0) || (ab < 0 && bc < 0 && ca < 0))
                        yield return ($"{fitted.Category} {fitted.Part.Name}", (a.X * bc + b.X * ca + c.X * ab) / (ab + bc + ca));
                }
            }

        // A cross product in the YZ plane: its sign tells on which side of the edge from p to q
        // the axis passes, and zero means it touches the edge's line.
        static float Side(Vector3 p, Vector3 q) => p.Y * q.Z - p.Z * q.Y;
    }
}
