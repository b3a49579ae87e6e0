namespace Tolerance.Backend.Functions;

/// <summary>The catalogues. Stored items carry these names, odd spellings included.</summary>
public static class CatalogNames
{
    public const string Guns = "MainCatelog";
    public const string Camos = "GunCamoCatelog";
    public const string Reticles = "ReticleCatalog";
    public const string FlashSales = "FlashSaleCatalog";
    public const string Racks = "RackCatelog";
    public const string RackStyles = "RackStyleCatelog";
    public const string RoomStyles = "RoomStyleCatelog";
    public const string Avatars = "AvatarCatelog";
    public const string Frames = "FrameCatelog";
    public const string ContestThemes = "BuildContestThemeCatalog";
}

public static class CurrencyCodes
{
    public const string Gold = "GD";
    public const string Cash = "CS";
    public const string Tickets = "ET";
    public const string Medals = "EM";
    public const string Votes = "VT";
    public const string FreeDuels = "PE";
    public const string SupplyDrops = "SD";
    public const string CashClips = "AC";
    public const string TicketClips = "AT";

    /// <summary>The currency that a payout line or payment of this kind means.</summary>
    public static string Of(PAYOUT payout) => payout switch
    {
        PAYOUT.NORMAL_CURRENCY => Cash,
        PAYOUT.PREMIUM_CURRENCY => Gold,
        PAYOUT.EVENT_TICKET => Tickets,
        PAYOUT.MEDAL => Medals,
        _ => throw new ArgumentOutOfRangeException(nameof(payout), payout, "This pays no currency"),
    };
}

public static class StatisticNames
{
    public const string PlayerLevel = "playerLevel";
    public const string Avatar = "avatarIndex";
    public const string Frame = "frameIndex";
    public const string RoomStyle = "roomStyleEquipped";
    public const string Weekly = "WeeklyEvent_01";
    public const string WeeklyTest = "WeeklyEventTest";
    public const string Contest = "BuildContestLeaderboard";
    public const string ContestTest = "Test_BuildContestLeaderboard";

    /// <summary>Duels won in a lifetime.</summary>
    public const string Duels = "PVP Event";

    /// <summary>Duels won in the running event: the server's own count, which the prizes follow.</summary>
    public const string EventDuels = "PVP Event Round";
}
