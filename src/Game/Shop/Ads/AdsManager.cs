/*
 * Keeps a queue of loaded rewarded ads between an ad provider and the game. Initialize starts the
 * provider, and once that has finished the first load is requested. LoadRewardedAd attaches the
 * common handlers to a loaded ad and then shows, queues or disposes it. ShowRewardedAds takes an
 * ad from the queue, and the ad's Closed event requests the next one, so a viewing restocks the
 * queue.
 */
namespace Tolerance.Game;

/// <summary>The gateway to the ad provider: asks for consent, keeps a few rewarded ads preloaded and shows one on request.</summary>
public sealed partial class AdsManager : Singleton<AdsManager>
{
    /// <summary>
    /// Checked before a load starts and again when it ends, since loads in flight are not counted.
    /// With four ads queued and two loads running, the first to finish makes five and the second is
    /// disposed.
    /// </summary>
    private const int MaxQueued = 5;

    public HouseClip houseClip = null!;
    public bool testAds;
    public string rewardedAdUnitIdAndroid = "house/rewarded", interstitalAdUnitIdAndroid = "house/interstitial", bannerAdUnitIdAndroid = "house/banner";
    /// <summary>
    /// Raised by the handlers common to all rewarded ads. The reward event belongs to ads played
    /// straight after loading; an ad from the queue reports its reward to the callback given to
    /// ShowRewardedAds.
    /// </summary>
    public Action? onAdLoadedEvent, onAdFailedToLoadEvent, onAdOpeningEvent, onAdFailedToShowEvent, onUserEarnedRewardEvent, onAdClosedEvent;
    [NotCloned] private readonly Queue<IAd> rewardedADQueue = new();
    private bool rewardedAdRewarded = true, rewardedAdClose = true;
    private AppState appState = AppState.Foreground;

    /// <summary>House ads, unless another provider is set before <see cref="Initialize"/>.</summary>
    public IAdService service { get => field ??= new HouseAds(houseClip); set; }

    public static string noAdsString => GameTables.Shipped.Exchanges.Clips.NoAdsString;

    /// <summary>
    /// The returned task is already complete and says nothing about readiness, because the provider
    /// may still be starting. Set another provider before this call: the start and the subscription
    /// below use the one present now.
    /// </summary>
    public Task Initialize()
    {
        StartRoutine(ConsentCorou(new(UnderAgeOfConsent: false, DebugInEea: testAds, TestDevices: testAds ? [TestDevice] : [])));
        StartService().Forget("Starting the ad service");
        service.AppStateChanged += OnAppStateChanged;
        return Task.CompletedTask;
    }

    /// <summary>Shows the oldest preloaded ad.</summary>
    /// <param name="success">The player has earned the reward.</param>
    /// <param name="fail">No ad was ready; runs before this call returns.</param>
    /// <param name="skipped">The ad ended without its reward.</param>
    public void ShowRewardedAds(Action? success, Action? fail = null, Action? skipped = null)
    {
        if (rewardedADQueue.TryDequeue(out IAd? ad) && ad.canShow)
        {
            ad.Closed += () => skipped?.Invoke();
            ad.FailedToShow += _ => skipped?.Invoke();
            ad.Show(reward =>
            {
                // The Closed handler above shares this captured parameter, so clearing it keeps a
                // rewarded ad from also counting as skipped. This relies on the reward arriving
                // before Closed.
                skipped = null;
                success?.Invoke();
                Log.Info($"Rewarded ad rewarded the user. Type: {reward.Type}, amount: {reward.Amount}.");
            });
            return;
        }
        Log.Warning(ad is null ? "No rewarded ads available in the queue." : "Rewarded ad is not ready to be shown.");
        fail?.Invoke();
        // Restocks for a later request; this one has already been answered by fail.
        RequestAndLoadRewardedAd(false);
    }

    /// <summary>Tells the player that no ad is available.</summary>
    public static void ShowNoAds() => UIManager.instance.ToggleSimplePopupUI(noAdsString);

    /// <param name="play">Shows the ad as soon as it has loaded instead of queueing it.</param>
    public void RequestAndLoadRewardedAd(bool play)
    {
        Log.Info("Requesting Rewarded ad.");
        if (rewardedADQueue.Count >= MaxQueued) Log.Info("Request return, Queue is full");
        else LoadRewardedAd(play).Forget("Loading a rewarded ad");
    }

    private async Task StartService()
    {
        await service.Start();
        HandleInitCompleteAction();
    }

    private void HandleInitCompleteAction() => RequestAndLoadRewardedAd(false);

    private void OnAppStateChanged(AppState state)
    {
        Log.Info($"App State is {state}");
        appState = state;
    }

    /// <summary>
    /// With testAds on, the provider's test id replaces the configured one, such as
    /// "house-test/Rewarded" for house ads.
    /// </summary>
    private Task<(IAd? Ad, string? Error)> Load(AdFormat format, string unitId) => service.Load(format, testAds ? service.TestUnitId(format) : unitId);

    private async Task LoadRewardedAd(bool play)
    {
        using IDisposable? waiting = play ? UIManager.instance.ShowWaiting() : null;
        (IAd? ad, string? error) = await Load(AdFormat.Rewarded, rewardedAdUnitIdAndroid);
        if (ad is null) { Log.Warning($"Rewarded ad failed to load an ad with error: {error}"); return; }
        Log.Info($"Rewarded ad loaded with response: {ad.responseInfo}");
        // Must come before Show, which may raise Opened before it returns. It also puts these
        // handlers ahead of those from ShowRewardedAds, so on Closed the replacement is requested
        // before skipped runs.
        AttachRewardedHandlers(ad);
        if (play) ad.Show(_ => onUserEarnedRewardEvent?.Invoke());
        else if (rewardedADQueue.Count < MaxQueued) rewardedADQueue.Enqueue(ad);
        else ad.Dispose(); // concurrent loads have filled the queue
    }

    private void AttachRewardedHandlers(IAd ad)
    {
        ad.Opened += () =>
        {
            Log.Info("Reward ad opening.");
            rewardedAdClose = false;
            onAdOpeningEvent?.Invoke();
        };
        ad.FailedToShow += error =>
        {
            Log.Warning($"Reward ad failed to show with error: {error}");
            onAdFailedToShowEvent?.Invoke();
            if (rewardedADQueue.Contains(ad)) rewardedADQueue.Dequeue();
        };
        ad.Closed += () =>
        {
            Log.Info("Reward ad closed.");
            rewardedAdClose = true;
            onAdClosedEvent?.Invoke();
            if (!rewardedAdRewarded) onAdFailedToShowEvent?.Invoke();
            RequestAndLoadRewardedAd(false);
        };
        ad.Paid += value =>
        {
            LogPaidEvent("Rewarded ad received a paid event.", value);
            rewardedAdRewarded = false;
        };
    }

    /// <summary>
    /// The amount is logged as it comes, in millionths: 5000 with EUR means 0.005 euros.
    /// </summary>
    private static void LogPaidEvent(string what, AdValue value) => Log.Info($"{what} (currency: {value.CurrencyCode}, value: {value.Value})");
}
