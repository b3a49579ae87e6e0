/*
 * Shows rewarded ads from the preloaded queue through shared event fields, and loads, shows and
 * disposes of one banner and one interstitial. ProcessAdQueue fills the event fields and shows the
 * ad, the reward callback pays out, and Update later runs the closing step and empties the fields.
 * Banner and interstitial raise some of the same fields, so a change to what these hold affects
 * all three formats.
 */
namespace Tolerance.Game;

/// <summary>The event-based show path, banner, interstitial and inspector. The game calls none of them, only <see cref="ShowRewardedAds"/>.</summary>
public sealed partial class AdsManager
{
    [NotCloned] private IAd? bannerView, interstitialAd;
    private bool rewardedAdWatched;

    /// <summary>Shows the oldest preloaded ad and reports through the event fields.</summary>
    public void ProcessAdQueue(Action? success, Action? fail)
    {
        // The ad leaves the queue before it is tested, so one that can't be shown is dropped, not
        // tried again.
        if (rewardedADQueue.TryDequeue(out IAd? ad)) Log.Info($"Ads: {ad.canShow}");
        else Log.Warning("Ad Failed");
        // Covers both an empty queue, where ad is null, and an ad that isn't ready.
        if (ad is not { canShow: true })
        {
            fail?.Invoke();
            ShowNoAds();
            return;
        }
        // The fields are set before Show, so they are in place for whatever the ad reports.
        // Closing asks for a new rewarded ad, which replaces the one taken from the queue.
        onAdFailedToLoadEvent = onAdFailedToShowEvent = fail;
        (onUserEarnedRewardEvent, onAdClosedEvent) = (success, () => RequestAndLoadRewardedAd(false));
        rewardedAdWatched = true;
        ad.Show(_ =>
        {
            onAdFailedToShowEvent = null; // or closing the ad would report a failure after its reward
            onUserEarnedRewardEvent?.Invoke();
        });
    }

    /// <summary>
    /// Reports the failure, discards the oldest ad in the queue, if there is one, and requests
    /// another before telling the player.
    /// </summary>
    public void HandleAdNotReady()
    {
        onAdFailedToLoadEvent?.Invoke();
        rewardedADQueue.TryDequeue(out _);
        RequestAndLoadRewardedAd(false);
        ShowNoAds();
    }

    /// <summary>Settles an ad shown by <see cref="ProcessAdQueue"/> once the player is back in the game.</summary>
    protected override void Update()
    {
        if (!rewardedAdWatched || rewardedAdRewarded || !rewardedAdClose || appState != AppState.Foreground) return;
        // Runs before the fields are cleared, or the request for the next ad would be lost. The
        // flags set afterwards keep the following frames from settling the same ad again.
        onAdClosedEvent?.Invoke();
        (rewardedAdWatched, rewardedAdRewarded) = (false, true);
        onUserEarnedRewardEvent = onAdClosedEvent = onAdFailedToShowEvent = null;
    }

    public async Task RequestBannerAd()
    {
        Log.Info("Requesting Banner ad.");
        // The old banner goes before the new one is requested, so after a failed load there is
        // none.
        DestroyBannerAd();
        (IAd? ad, string? error) = await Load(AdFormat.Banner, bannerAdUnitIdAndroid);
        if (ad is null)
        {
            Log.Warning($"Banner ad failed to load with error: {error}");
            onAdFailedToLoadEvent?.Invoke();
            return;
        }
        bannerView = ad;
        ForwardOpenAndClose(ad, "Banner");
        ad.Paid += static value => LogPaidEvent("Banner ad received a paid event.", value);
        Log.Info("Banner ad loaded.");
        onAdLoadedEvent?.Invoke();
    }

    public void DestroyBannerAd()
    {
        bannerView?.Dispose();
        bannerView = null;
    }

    public async Task RequestAndLoadInterstitialAd()
    {
        Log.Info("Requesting Interstitial ad.");
        DestroyInterstitialAd();
        (IAd? ad, string? error) = await Load(AdFormat.Interstitial, interstitalAdUnitIdAndroid);
        if (ad is null) { Log.Warning($"interstitial ad failed to load an ad with error : {error}"); return; }
        Log.Info($"Interstitial ad loaded with response : {ad.responseInfo}");
        interstitialAd = ad;
        ForwardOpenAndClose(ad, "Interstitial");
        ad.FailedToShow += static error => Log.Warning($"Interstitial ad failed to open full screen content with error : {error}");
    }

    public void ShowInterstitialAd()
    {
        // The pattern also fails on null, so a call before loading or after disposal ends in the
        // warning.
        if (interstitialAd is { canShow: true }) interstitialAd.Show();
        else Log.Warning("Interstitial ad is not ready yet.");
    }

    public void DestroyInterstitialAd()
    {
        interstitialAd?.Dispose();
        // Forgetting the disposed ad makes a second call harmless and keeps ShowInterstitialAd
        // from using it.
        interstitialAd = null;
    }

    public async Task OpenAdInspector()
    {
        Log.Info("Open ad Inspector.");
        // A null result means that the inspector opened.
        if (await service.OpenInspector() is { } error) Log.Warning($"ad Inspector failed to open with error: {error}");
        else Log.Info("Ad Inspector opened successfully.");
    }

    private void ForwardOpenAndClose(IAd ad, string format)
    {
        // The handlers read the event field when the ad reports, not when they are attached, so
        // they call whatever it holds at that moment.
        ad.Opened += () => { Log.Info($"{format} ad opening."); onAdOpeningEvent?.Invoke(); };
        ad.Closed += () => { Log.Info($"{format} ad closed."); onAdClosedEvent?.Invoke(); };
    }
}
