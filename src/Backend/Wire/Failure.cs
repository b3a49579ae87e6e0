namespace Tolerance.Backend.Wire;

/// <summary>The service's error codes that rules or messages depend on.</summary>
public enum BackendErrorCode
{
    /// <summary>No usable response: no connection, or a response that didn't come from the service.</summary>
    ConnectionError = 2,
    InvalidParams = 1000,
    AccountNotFound = 1001,
    AccountBanned = 1002,
    InvalidTitleId = 1004,
    AccountAlreadyLinked = 1011,
    LinkedAccountAlreadyClaimed = 1012,
    AccountNotLinked = 1014,
    ItemNotFound = 1047,
    InvalidVirtualCurrency = 1051,
    WrongVirtualCurrency = 1052,
    WrongPrice = 1053,
    NameNotAvailable = 1058,
    InsufficientFunds = 1059,
    InvalidRequest = 1071,
    NotAuthenticated = 1074,
    APINotEnabledForGameClientAccess = 1082,
    NotAuthorized = 1089,
    InvalidSessionTicket = 1100,
    InternalServerError = 1110,
    ServiceUnavailable = 1123,
    DownstreamServiceUnavailable = 1127,
    ConcurrentEditError = 1133,
    KeyLengthExceeded = 1145,
    DataLengthExceeded = 1146,
    TooManyKeys = 1147,
    LinkedIdentifierAlreadyClaimed = 1184,
    CustomIdNotLinked = 1185,
    StatisticNotFound = 1195,
    StatisticVersionClosedForWrites = 1197,
    StatisticVersionInvalid = 1198,
    APIClientRequestRateLimitExceeded = 1199,
    InvalidJSONContent = 1200,
    /// <summary>A title limit was reached; for the embedded service, the disk is full.</summary>
    OverLimit = 1214,
    CatalogNotConfigured = 1218,
    ProfaneDisplayName = 1234,
    DuplicateStatisticName = 1253,
    LeaderboardVersionNotAvailable = 1277,
    DataUpdateRateExceeded = 1287,
    AccountDeleted = 1322,
    APIConcurrentRequestLimitExceeded = 1342,
    InvalidGooglePlayGamesServerAuthCode = 1545,
}

/// <summary>The error envelope of a failed operation.</summary>
public sealed class Failure
{
    public int code { get; set; }
    public string status { get; set; } = "";
    public string error { get; set; } = "";
    public int errorCode { get; set; }
    public string? errorMessage { get; set; }
    public Dictionary<string, List<string>>? errorDetails { get; set; }
    public int? retryAfterSeconds { get; set; }
}
