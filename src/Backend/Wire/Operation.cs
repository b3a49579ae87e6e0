using System.Text.Json.Serialization.Metadata;

namespace Tolerance.Backend.Wire;

/// <summary>A service endpoint: its path and its request and result types. Shared by the client and the embedded server.</summary>
public sealed record Operation<TRequest, TResult>(string Path)
{
    internal static JsonTypeInfo<TRequest> RequestTypeInfo => (JsonTypeInfo<TRequest>)WireJson.Default.GetTypeInfo(typeof(TRequest))!;
    internal static JsonTypeInfo<TResult> ResultTypeInfo => (JsonTypeInfo<TResult>)WireJson.Default.GetTypeInfo(typeof(TResult))!;
}

public static class Operations
{
    public static readonly Operation<LoginWithCustomIDRequest, LoginResult> LoginWithCustomID = new("/Client/LoginWithCustomID");
    public static readonly Operation<LoginWithGooglePlayGamesServicesRequest, LoginResult> LoginWithGooglePlayGamesServices =
        new("/Client/LoginWithGooglePlayGamesServices");
    public static readonly Operation<LoginWithAppleRequest, LoginResult> LoginWithApple = new("/Client/LoginWithApple");
    public static readonly Operation<LinkGooglePlayGamesServicesAccountRequest, EmptyResult> LinkGooglePlayGamesServicesAccount =
        new("/Client/LinkGooglePlayGamesServicesAccount");
    public static readonly Operation<LinkAppleRequest, EmptyResult> LinkApple = new("/Client/LinkApple");
    public static readonly Operation<UnlinkCustomIDRequest, EmptyResult> UnlinkCustomID = new("/Client/UnlinkCustomID");
    public static readonly Operation<GetAccountInfoRequest, GetAccountInfoResult> GetAccountInfo = new("/Client/GetAccountInfo");
    public static readonly Operation<GetPlayerProfileRequest, GetPlayerProfileResult> GetPlayerProfile = new("/Client/GetPlayerProfile");
    public static readonly Operation<UpdateUserTitleDisplayNameRequest, UpdateUserTitleDisplayNameResult> UpdateUserTitleDisplayName =
        new("/Client/UpdateUserTitleDisplayName");
    public static readonly Operation<PushRegistrationRequest, EmptyResult> AndroidDevicePushNotificationRegistration =
        new("/Client/AndroidDevicePushNotificationRegistration");

    public static readonly Operation<GetTitleDataRequest, GetTitleDataResult> GetTitleData = new("/Client/GetTitleData");
    public static readonly Operation<GetUserDataRequest, GetUserDataResult> GetUserData = new("/Client/GetUserData");
    public static readonly Operation<UpdateUserDataRequest, UpdateUserDataResult> UpdateUserData = new("/Client/UpdateUserData");

    public static readonly Operation<GetPlayerStatisticsRequest, GetPlayerStatisticsResult> GetPlayerStatistics = new("/Client/GetPlayerStatistics");
    public static readonly Operation<UpdatePlayerStatisticsRequest, EmptyResult> UpdatePlayerStatistics = new("/Client/UpdatePlayerStatistics");
    public static readonly Operation<GetLeaderboardRequest, GetLeaderboardResult> GetLeaderboard = new("/Client/GetLeaderboard");
    public static readonly Operation<GetLeaderboardAroundPlayerRequest, GetLeaderboardResult> GetLeaderboardAroundPlayer =
        new("/Client/GetLeaderboardAroundPlayer");

    public static readonly Operation<GetCatalogItemsRequest, GetCatalogItemsResult> GetCatalogItems = new("/Client/GetCatalogItems");
    public static readonly Operation<GetUserInventoryRequest, GetUserInventoryResult> GetUserInventory = new("/Client/GetUserInventory");
    public static readonly Operation<PurchaseItemRequest, PurchaseItemResult> PurchaseItem = new("/Client/PurchaseItem");
    public static readonly Operation<ModifyUserVirtualCurrencyRequest, ModifyUserVirtualCurrencyResult> SubtractUserVirtualCurrency =
        new("/Client/SubtractUserVirtualCurrency");

    public static readonly Operation<ExecuteCloudScriptRequest, ExecuteCloudScriptResult> ExecuteCloudScript = new("/Client/ExecuteCloudScript");
}
