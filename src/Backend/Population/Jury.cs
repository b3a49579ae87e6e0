namespace Tolerance.Backend.Population;

/// <summary>How simulated players vote on contest entries: careful builds win more, luck does the rest.</summary>
internal sealed class Jury(GameTables tables)
{
    /// <summary>Of the votes expected, those that have come in by a time. They come quickly at first and thin out towards the contest's end.</summary>
    public static int Arrived(int expected, DateTime entered, DateTime end, DateTime now) =>
        (int)(expected * Math.Sqrt(Math.Clamp((now - entered) / (end - entered), 0, 1)));

    /// <summary>How many votes an entry will have at the contest's end.</summary>
    public int Expected(GunBuild? build, int seed)
    {
        SimulatedVotesEntry votes = tables.Contest.SimulatedVotes;
        (int changed, int finishes) = Work(build);
        double fromBuild = Math.Min(votes.MaxFromBuild, changed * votes.PerChangedCategory + finishes * votes.PerFinish);
        return (int)Math.Round(votes.Base + fromBuild + votes.Luck.Low + new Dice(seed).Share() * (votes.Luck.High - votes.Luck.Low));
    }

    /// <summary>Categories that differ from the plain gun, and pieces with a finish.</summary>
    private static (int Changed, int Finishes) Work(GunBuild? build)
    {
        if (build is null) return (0, 0);
        GunBuild plain = GunBuild.AsNew(build.Gun);
        PART_CATEGORY[] kinds = Enum.GetValues<PART_CATEGORY>();
        return (kinds.Count(kind => build[kind].Index != plain[kind].Index),
            kinds.Sum(kind => build[kind].Finishes.Count(finish => finish.Camo > CamoID.DEFAULT)));
    }
}
