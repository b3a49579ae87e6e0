namespace Tolerance;

/// <summary>wallet.json: the currencies, what a new account gets, and the fixed bonuses.</summary>
public sealed record WalletTable(
    IReadOnlyList<CurrencyEntry> Currencies, NewAccountEntry NewAccount, BonusEntry Bonuses) : Table;

/// <summary>A currency. A recharging one gains a unit every RechargeSeconds, up to RechargeMax.</summary>
public sealed record CurrencyEntry(string Code, string Name, int Start, string Use, int RechargeSeconds = 0, int RechargeMax = 0);

public sealed record NewAccountEntry(
    IReadOnlyList<GunID> Guns,
    int GunLevel,
    int GunCards,
    IReadOnlyList<string> Racks,
    IReadOnlyList<string> UnlockedRacks,
    IReadOnlyList<CamoID> Camos,
    IReadOnlyList<ReticleID> Reticles,
    GunID FreeCrateGun,
    int FirstFreeVotes,
    IReadOnlyDictionary<string, int> Statistics);

public sealed record BonusEntry(int FirstShareBonusGold, int SupplyDropGold);

/// <summary>profile.json: avatars and frames, and the player level that unlocks each.</summary>
public sealed record ProfileTable(IReadOnlyList<AvatarEntry> Avatars, IReadOnlyList<FrameEntry> Frames) : Table;

public sealed record AvatarEntry(string Name, int StarAmount, string Picture);

public sealed record FrameEntry(FrameID FrameID, string Name, int StarAmount);

/// <summary>daily-calendar.json: daily login rewards for the first cycle and for all later ones.</summary>
public sealed record CalendarTable(
    int CalenderSize, IReadOnlyList<DailyRewardItem> CalenderReward1, IReadOnlyList<DailyRewardItem> CalenderReward2) : Table;

public sealed record DailyRewardItem(
    DAILY_REWARD_TYPE RewardType, int CurrencyAmount = 0, CamoID? CamoData = null, ReticleID? ReticleData = null, bool IsSpecial = false);

/// <summary>daily-missions.json: the day's missions and the reward for enough of them.</summary>
public sealed record MissionTable(int RequiredMissions, int GoldReward, IReadOnlyList<MissionEntry> Missions) : Table;

public sealed record MissionEntry(string MissionName, int RequiredAmount, TrackedAction Deed);

/// <summary>achievements.json: long-running goals of three tiers each, paid in gold.</summary>
public sealed record AchievementsList(IReadOnlyList<AchievementData> AchievementDataList) : Table;

public sealed record AchievementData(
    string AchievementId,
    string AchievementTitle,
    AchievementEventType EventType,
    string Icon,
    IReadOnlyList<AchievementTierDetails> AchievementTierDetails);

public sealed record AchievementTierDetails(int TierRequirement, int TierReward, string TierDescription);

/// <summary>texts.json: player-facing text that belongs to no other table.</summary>
public sealed record TextTable(
    IReadOnlyList<FaqEntry> Faq,
    IReadOnlyList<NewsEntry> News,
    IReadOnlyList<NewsEntry> SaleNews,
    IReadOnlyList<string> LoadingTips,
    IReadOnlyList<TutorialEntry> GunTutorials,
    PopupEntry NoGunCardUpgradePopup,
    IReadOnlyList<NotificationData> Notifications) : Table;

public sealed record FaqEntry(string Question, string Answer);

/// <param name="Name">For sale news, the gun on sale.</param>
public sealed record NewsEntry(NEWS_ID NewsID, string Title, string Body, string? Picture = null, string? Name = null);

public sealed record TutorialEntry(string HeaderString, string Picture, string ButtonString);

public sealed record PopupEntry(string Header, string Text, string NoButton, string YesButton);

public sealed record NotificationData(string NotificationID, string CategoryID, string Title, string Body, int FireTimeInSeconds);
