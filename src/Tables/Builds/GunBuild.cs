namespace Tolerance;

/// <summary>A gun's configuration: parts, rail positions, finishes and reticle. Immutable, with value equality.</summary>
public sealed record GunBuild(GunID Gun, ReticleBuild Reticle)
{
    private PartBuild[] parts = [.. Enum.GetValues<PART_CATEGORY>().Select(_ => PartBuild.None)];

    /// <summary>The part fitted in a category; <see cref="PartBuild.None"/> if the gun lacks the category.</summary>
    public PartBuild this[PART_CATEGORY category] => parts[(int)category];

    public GunBuild With(PART_CATEGORY category, PartBuild part)
    {
        GunBuild changed = this with { parts = [.. parts] };
        changed.parts[(int)category] = part;
        return changed;
    }

    /// <summary>The gun's default build.</summary>
    public static GunBuild Default(GunID gun)
    {
        var build = new GunBuild(gun, ReticleBuild.Default);
        foreach (PartCategoryEntry category in GameTables.Shipped.PartKits[gun].Categories)
            {
                int pieces = Math.Max(1, category.SeperateObjNames?.Count ?? 0);
                build.parts[(int)category.PartCategory] = new(category.DefaultActivePartIndex, 1, [.. Enumerable.Repeat(PartFinish.Plain, pieces)]);
            }
        return build;
    }

    public bool Equals(GunBuild? other) => other is not null && (Gun, Reticle) == (other.Gun, other.Reticle) && parts.AsSpan().SequenceEqual(other.parts);
    public override int GetHashCode() => HashCode.Combine(Gun, Reticle);
}

/// <summary>The fitted part of one category.</summary>
/// <param name="Index">Index in the gun's part list, -1 for none.</param>
/// <param name="Rail">Position along the rail: 1 at the start, 0 at the end.</param>
/// <param name="Finishes">One per separately finished piece. Kept when the part is removed.</param>
public sealed record PartBuild(int Index, float Rail, IReadOnlyList<PartFinish> Finishes)
{
    public static readonly PartBuild None = new(-1, 1, []);

    /// <param name="piece">-1 for the whole part.</param>
    public PartBuild WithFinish(int piece, Func<PartFinish, PartFinish> change) =>
        this with { Finishes = [.. Finishes.Select((finish, i) => piece < 0 || i == piece ? change(finish) : finish)] };

    public bool Equals(PartBuild? other) => other is not null && (Index, Rail) == (other.Index, other.Rail) && Finishes.SequenceEqual(other.Finishes);
    public override int GetHashCode() => HashCode.Combine(Index, Rail);
}

/// <param name="Color">RRGGBB. Only affects tintable finishes.</param>
public readonly record struct PartFinish(CamoID Camo, string Color = PartFinish.White, int Variant = 0)
{
    public const string White = "FFFFFF";
    public static readonly PartFinish Plain = new(CamoID.DEFAULT);
}

/// <param name="Color">RRGGBB.</param>
public readonly record struct ReticleBuild(ReticleID Reticle, string Color, float Size)
{
    public static readonly ReticleBuild Default = new(ReticleID.PLUS, "FF0000", 0.5f);
}
