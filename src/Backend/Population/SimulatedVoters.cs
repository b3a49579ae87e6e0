namespace Tolerance.Backend.Population;

/// <summary>Simulated contest voting: customized builds that fit the theme get more votes, plus a random amount.</summary>
internal sealed class SimulatedVoters(GameTables tables)
{
    /// <summary>Distance in 8-bit RGB within which a tint passes for one of the theme's colours.</summary>
    private const double SimilarColorDistance = 70;

    private SimulatedVotesEntry Votes => tables.Contest.SimulatedVotes;

    /// <summary>How many of the expected votes have arrived by now. Follows a square-root curve; a late entry never gets them all.</summary>
    public int VotesSoFar(int expected, DateTime entered, DateTime end, DateTime now)
    {
        double daysLeft = Math.Max(0, (end - entered).TotalDays), daysShown = Math.Clamp((now - entered).TotalDays, 0, daysLeft);
        return (int)(expected * Math.Sqrt(daysShown / Math.Max(daysLeft, Votes.DaysForAllVotes)));
    }

    /// <summary>Total votes for an entry that is listed long enough.</summary>
    public int ExpectedVotes(GunBuild build, ThemeEntry theme, int seed)
    {
        GunBuild plain = GunBuild.Default(build.Gun);
        PART_CATEGORY[] kinds = Enum.GetValues<PART_CATEGORY>();
        PartFinish[] pieces = [.. kinds.Where(kind => build[kind].Index >= 0).SelectMany(kind => build[kind].Finishes)];
        int changed = kinds.Count(kind => build[kind].Index != plain[kind].Index), finished = pieces.Count(IsPainted);
        double fromBuild = Math.Min(Votes.MaxFromBuild, changed * Votes.PerChangedCategory + finished * Votes.PerFinish);
        double luck = double.Lerp(Votes.Luck.Low, Votes.Luck.High, new StableRandom(seed).NextDouble());
        // A theme that names guns is judged by the gun, any other by the finishes.
        double fit = theme.Guns is { } guns ? guns.Contains(build.Gun) ? 1 : 0 : pieces.Count(piece => Suits(piece, theme)) / Math.Max(1.0, pieces.Length);
        return (int)Math.Round((Votes.Base + fromBuild + luck) * double.Lerp(Votes.OffThemeShare, 1, fit));
    }

    private static bool IsPainted(PartFinish piece) => piece.Camo > CamoID.DEFAULT || piece.Color != PartFinish.White;

    private static bool Suits(PartFinish piece, ThemeEntry theme) =>
        theme.Finishes.Contains(piece.Camo) || piece.Color != PartFinish.White && theme.Colors.Any(color => IsSimilar(color, piece.Color));

    private static bool IsSimilar(string color, string other)
    {
        if (!int.TryParse(color, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int a)
            || !int.TryParse(other, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int b)) return false;
        return Math.Sqrt(Squared(0) + Squared(8) + Squared(16)) <= SimilarColorDistance;

        double Squared(int shift) => Math.Pow((byte)(a >> shift) - (byte)(b >> shift), 2);
    }
}
