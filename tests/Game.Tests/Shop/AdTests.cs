/*
 * Checks how AdsManager loads, shows and replaces rewarded ads, and that an ad reports a single
 * outcome. Provider plays the ad service, the consent service and the consent form at once, and
 * hands out Ad objects that a test closes by hand as watched or not. Its loading tasks are already
 * complete, so a new ad is there without waiting. The callbacks write to the shared outcomes list,
 * which is compared as a whole, so a second report would fail the test.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Shop;

public sealed class AdTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly Provider provider = new();
    private readonly AdsManager ads;
    private readonly List<string> outcomes = [];

    public AdTests()
    {
        ads = new SceneObject("Ads").AddComponent<AdsManager>();
        // The service has to be set before Initialize, which loads the first ad from it.
        ads.service = provider;
        ads.Initialize();
    }

    public void Dispose() => game.Dispose();

    [Theory, InlineData(true, "success"), InlineData(false, "skipped")]
    public void An_ad_reports_one_outcome_and_is_replaced_when_it_closes(bool watched, string outcome)
    {
        Show();
        provider.Loaded[0].Close(watched);
        Assert.Equal([outcome], outcomes);
        Assert.Equal(2, provider.Loaded.Count);
    }

    [Fact]
    public void An_empty_queue_fails_at_once_and_a_full_one_takes_no_more()
    {
        Show();
        Show();
        // The first call uses up the one loaded ad, which is not replaced until it closes, so the
        // second finds none and fails.
        Assert.Equal(["fail"], outcomes);
        for (int i = 0; i < 9; i++) ads.RequestAndLoadRewardedAd(false);
        // Nine requests leave five ads ready; the one already shown has canShow false and is not
        // counted.
        Assert.Equal(5, provider.Loaded.Count(static ad => ad.canShow));
    }

    /// <summary>
    /// This path has no callback for a skipped ad, so one that is not watched to the end counts as
    /// failed.
    /// </summary>
    [Theory, InlineData(true, "success"), InlineData(false, "fail")]
    public void The_event_path_reports_one_outcome(bool watched, string outcome)
    {
        ads.ProcessAdQueue(() => outcomes.Add("success"), () => outcomes.Add("fail"));
        provider.Loaded[0].Close(watched);
        game.Advance(0.1f);
        ads.ShowRewardedAds(null); // a later ad must not fire these callbacks
        provider.Loaded[1].Close(watched: false);
        Assert.Equal([outcome], outcomes);
    }

    /// <summary>
    /// One ad is loaded at the start. Without an error the form is shown once and a second ad
    /// follows; with one, neither happens.
    /// </summary>
    [Theory, InlineData(null, 1, 2), InlineData("offline", 0, 1)]
    public void Consent_is_asked_for_once_and_then_loads_another_ad(string? error, int formsShown, int loaded)
    {
        provider.UpdateError = error;
        game.Advance(1);
        Assert.Equal((formsShown, loaded), (provider.FormsShown, provider.Loaded.Count));
    }

    private void Show() => ads.ShowRewardedAds(() => outcomes.Add("success"), () => outcomes.Add("fail"), () => outcomes.Add("skipped"));

    private sealed class Provider : IAdService, IAdConsent, IConsentForm
    {
        public readonly List<Ad> Loaded = [];
        public string? UpdateError;
        public int FormsShown;

        public IAdConsent consent => this;
        /// <summary>
        /// Consent counts as given once a form has been shown, which keeps status and canRequestAds
        /// in step.
        /// </summary>
        public ConsentStatus status => FormsShown == 0 ? ConsentStatus.Required : ConsentStatus.Obtained;
        public bool isFormAvailable => true;
        public bool canRequestAds => FormsShown > 0;
        public event Action<AppState>? AppStateChanged { add { } remove { } }

        public string TestUnitId(AdFormat format) => "test";
        public Task Start() => Task.CompletedTask;
        public Task<string?> OpenInspector() => throw new NotSupportedException();
        public void Reset() => throw new NotSupportedException();
        public Task<string?> Update(ConsentRequest request) => Task.FromResult(UpdateError);
        public Task<string?> LoadAndShowFormIfRequired() => Show();
        public Task<(IConsentForm? Form, string? Error)> LoadForm() => Task.FromResult<(IConsentForm?, string?)>((this, null));
        public Task<string?> Show() { FormsShown++; return Task.FromResult<string?>(null); }

        public Task<(IAd? Ad, string? Error)> Load(AdFormat format, string unitId)
        {
            Loaded.Add(new());
            return Task.FromResult<(IAd?, string?)>((Loaded[^1], null));
        }
    }

    private sealed class Ad : IAd
    {
        private Action<AdReward>? rewarded;

        public string responseInfo => "";
        public bool canShow { get; private set; } = true;
        public event Action? Opened, Closed;
        public event Action<string>? FailedToShow { add { } remove { } }
        public event Action<AdValue>? Paid;

        public void Dispose() => canShow = false;

        public void Show(Action<AdReward>? rewarded)
        {
            (this.rewarded, canShow) = (rewarded, false);
            Opened?.Invoke();
            Paid?.Invoke(new("EUR", 1));
        }

        public void Close(bool watched)
        {
            // The reward comes before Closed, so the manager can tell a watched ad from a skipped
            // one when it closes.
            if (watched) rewarded?.Invoke(new("coin", 1));
            Closed?.Invoke();
        }
    }
}
