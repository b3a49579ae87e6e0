namespace Tolerance;

/// <summary>What one line of an offer or reward pays.</summary>
public enum PAYOUT { NORMAL_CURRENCY, PREMIUM_CURRENCY, EVENT_TICKET, MEDAL, CAMO, RETICLE, GUNS, OTHER }

/// <summary>How an offer is paid for: cash, gold or watching an ad.</summary>
public enum PAYMENT { NORMAL_CURRENCY, PREMIUM_CURRENCY, ADS = 3 }

public enum GunCrateID { ENFORCER, DEMOLISHER, MILITIA, INTERCEPTOR, MARSHAL }

public enum DAILY_REWARD_TYPE { UNASSIGNED = -1, GOLD, CASH, RETICLE, CAMO }

/// <summary>The event that an achievement counts.</summary>
public enum AchievementEventType
{
    HeadshotKill, KillTarget, Damage, Collect, GunCollection, WinPVP, Votes, PlayEvent, GunCrate, SupplyCrate, Camo,
    Reticle, ShootRounds, DailyMission, RankingEvent, Trials,
}

/// <summary>Player actions that the service observes, to verify missions and achievements.</summary>
public enum TrackedAction { LogIn, OpenCrate, EnterEvent, EnterDuel, ClaimSupplyDrop, Vote, FinishMissions }

/// <summary>The news panels; the name also marks a panel as seen on this device.</summary>
public enum NEWS_ID
{
    NULL = -1, RANGE2, NEWYEARS2024, SOCIALSHARING, WEEKLYEVENT, SALEITEMS, UPDATE_1_4, CONTEST, UPDATE, UPDATE_1_5,
    UPDATE_1_6, UPDATE_1_7, UPDATE_1_8, UPDATE_1_8_3, UPDATE_1_8_4, UPDATE_1_8_6, UPDATE_1_9,
}

public enum GunRoomStyleID { NOT_ASSIGNED, BASEMENT_ROOMSTYLE, CONTINENTAL_ROOMSTYLE }

/// <summary>Avatar frames. The value is the tile's index on the profile page.</summary>
public enum FrameID { FRAME_BLANK, FRAME_YELLOW, FRAME_ORANGE, FRAME_GREEN, FRAME_SILVERWINGS, FRAME_COLORBLEND }
