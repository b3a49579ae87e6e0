namespace Tolerance;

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

    /// <summary>The catalogue that a payout's item is from; null for a currency.</summary>
    public static string? Of(PAYOUT payout) => payout switch { PAYOUT.GUNS => Guns, PAYOUT.CAMO => Camos, PAYOUT.RETICLE => Reticles, _ => null };
}

/// <summary>Item classes, by which the inventory is grouped.</summary>
public static class ItemClasses
{
    public const string Gun = "GunObject";
    public const string Camo = "GunCamo";
    public const string Reticle = "Reticle";
    public const string Avatar = "Avatar";
    public const string Frame = "Frame";
}

public static class CurrencyCodes
{
    public const string Gold = "GD";
    public const string Cash = "CS";
    public const string Tickets = "ET";
    public const string Medals = "EM";
    public const string Votes = "VT";
    public const string FreeEvents = "FE";
    public const string FreeDuels = "PE";
    public const string SupplyDrops = "SD";
    public const string CashClips = "AC";
    public const string TicketClips = "AT";

    /// <summary>The currency code of a payout type.</summary>
    public static string Of(PAYOUT payout) => payout switch
    {
        PAYOUT.NORMAL_CURRENCY => Cash,
        PAYOUT.PREMIUM_CURRENCY => Gold,
        PAYOUT.EVENT_TICKET => Tickets,
        PAYOUT.MEDAL => Medals,
        _ => throw new ArgumentOutOfRangeException(nameof(payout), payout, "Not a currency payout"),
    };

    /// <summary>The currency code of a payment type. Ads have none.</summary>
    public static string Of(PAYMENT payment) => payment switch
    {
        PAYMENT.NORMAL_CURRENCY => Cash,
        PAYMENT.PREMIUM_CURRENCY => Gold,
        _ => throw new ArgumentOutOfRangeException(nameof(payment), payment, "Not a currency payment"),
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

    /// <summary>Lifetime duel wins.</summary>
    public const string Duels = "PVP Event";

    /// <summary>Duel wins in the current event, counted by the server; prizes are based on it.</summary>
    public const string EventDuels = "PVP Event Round";
}

/// <summary>User data keys shared by client and service.</summary>
public static class RecordKeys
{
    public const string BuildContestClaim = "BuildContestClaim";
    public const string BuildContestGun = "BuildContestGun";
    public const string BuildContestGunName = "BuildContestGunName";
    public const string DailyAvailable = "DailyAvailable";
    public const string EventUnlocked = "EventUnlocked";
    public const string FreeCrate = "FreeCrate";
    public const string PVPEvent = "PVPEvent";
    public const string SaleBought = "SaleBought";
    public const string VoteBoostAvailable = "VoteBoostAvailable";
    public const string WeeklyEventData = "WeeklyEventData";
    public const string FirstFreeVotesGot = "firstFreeVotesGot";
    public const string FirstSharedBonus = "firstSharedBonus";
    public const string FirstSupplyDrop = "firstSupplyDrop";

    /// <summary>Prefix of rack keys. These are zero-based, whereas rack item ids start at 1.</summary>
    public const string Racks = "Rack_";

    public static string Rack(int index) => string.Create(CultureInfo.InvariantCulture, $"{Racks}{index}");

    /// <summary>The backup key for an unreadable record that is being reset. The hash keeps it from overwriting an earlier backup.</summary>
    public static string Damaged(string key, string text) =>
        $"Damaged_{key}_{Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(text)), 0, 4)}";
}

/// <summary>Title data keys.</summary>
public static class TitleKeys
{
    public const string BuildTheme = "BuildTheme";
    public const string CurrentAppVersion = "CurrentAppVersion";
    public const string CurrentThemeIndex = "CurrentThemeIndex";
    public const string CurrentTieredIAP = "CurrentTieredIAP";
    public const string FlashSale = "FlashSale";
    public const string GoldBonus = "GoldBonus";
    public const string MaintenanceStatus = "MaintenanceStatus";
    public const string PVPEventData = "PVPEventData";
    public const string SeasonEndInfo = "SeasonEndInfo";
    public const string WeeklyEvent = "WeeklyEvent";
    public const string WeeklyEventTest = "WeeklyEventTest";
}

/// <summary>The cloud functions. The service's README says what each does.</summary>
public static class FunctionNames
{
    public const string AddCurrency = "AddCurrency";
    public const string ClaimDailyReward = "ClaimDailyReward";
    public const string ClaimDuelPrizes = "ClaimDuelPrizes";
    public const string ConsolidateWeeklyEventData = "ConsolidateWeeklyEventData";
    public const string ConsolidateWeeklyEventDataTest = "ConsolidateWeeklyEventDataTest";
    public const string DeleteMasterPlayer = "DeleteMasterPlayer";
    public const string EnterContest = "EnterContest";
    public const string EnterDuel = "EnterDuel";
    public const string EnterWeeklyEvent = "EnterWeeklyEvent";
    public const string ExchangeCS = "ExchangeCS";
    public const string ExchangeET = "ExchangeET";
    public const string ExchangeGD = "ExchangeGD";
    public const string GetAppleStoreLink = "getAppleStoreLink";
    public const string GetGooglePlayStoreLink = "getGooglePlayStoreLink";
    public const string GetTitleDataFromServer = "GetTitleDataFromServer";
    public const string GrantCurrencies = "grantCurrencies";
    public const string GrantItemsToUser = "grantItemsToUser";
    public const string GrantItemsToUserNew = "grantItemsToUserNew";
    public const string GrantItemToUser = "grantItemToUser";
    public const string GrantMultipleCurrencies = "grantMultipleCurrencies";
    public const string GrantNewPlayerSetup = "grantNewPlayerSetup";
    public const string IncreaseGunItemCount = "IncreaseGunItemCount";
    public const string IncreaseGunListItemCount = "IncreaseGunListItemCount";
    public const string MigrateReticle = "MigrateReticle";
    public const string PurchaseBundle = "PurchaseBundle";
    public const string PurchaseFeaturedItem = "PurchaseFeaturedItem";
    public const string PurchaseMedalItem = "PurchaseMedalItem";
    public const string PurchaseSupplyBox = "PurchaseSupplyBox";
    public const string ReadDropTables = "ReadDropTables";
    public const string ReadPlayerInventory = "ReadPlayerInventory";
    public const string ReadRewardLedger = "ReadRewardLedger";
    public const string RollLuckyBox = "RollLuckyBox";
    public const string SetItemCustomData = "SetItemCustomData";
    public const string SettleContest = "SettleContest";
    public const string UpgradeGun = "UpgradeGun";
    public const string UpvoteGun = "UpvoteGun";
    public const string WatchAdGetCash = "WatchAdGetCash";
    public const string WatchAdGetEventTicket = "WatchAdGetEventTicket";
    public const string WatchAdGetVote = "WatchAdGetVote";
    public const string WeeklyEventEnds = "WeeklyEventEnds";
    public const string WeeklyEventEndsTest = "WeeklyEventEndsTest";
    public const string WeeklyRewardClaim = "WeeklyRewardClaim";
    public const string WinDuel = "WinDuel";
}

/// <summary>Why a cloud function refused. The accompanying message is for logs and for clients that don't read codes.</summary>
public enum RefusalCode
{
    /// <summary>An argument is missing or can't be used.</summary>
    BadArgument,
    /// <summary>The requested item, player or record doesn't exist.</summary>
    Unknown,
    NotAllowed,
    /// <summary>Expired, not yet available, or already done.</summary>
    NotNow,
    /// <summary>Already granted; the earlier response was lost.</summary>
    AlreadyPaid,
    /// <summary>The client's price or amount differs from the server's.</summary>
    WrongPrice,
    NotEnoughGold, NotEnoughCash, NotEnoughTickets, NotEnoughMedals, NotEnoughVotes, NotEnoughCards,
    /// <summary>Insufficient funds in a currency chosen by the client.</summary>
    BalanceTooShort,
}
