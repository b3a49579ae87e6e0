/*
 * Presents the game's single HouseClip as an ad provider. Load answers at once with a fresh
 * one-use ad around that shared clip, and showing it raises Opened, Paid, the reward if earned,
 * and Closed, in that order. The consent members return fixed answers that let ads run without a
 * form.
 */
namespace Tolerance.Game;

/// <summary>The desktop ad provider, which plays the game's own clips. It downloads and tracks nothing, so it needs no consent.</summary>
public sealed class HouseAds : IAdService, IAdConsent
{
    private readonly HouseClip clip;

    public HouseAds(HouseClip clip)
    {
        this.clip = clip;
        World.FocusChanged += focused => AppStateChanged?.Invoke(focused ? AppState.Foreground : AppState.Background);
    }

    public IAdConsent consent => this;
    public ConsentStatus status => ConsentStatus.NotRequired;
    public bool isFormAvailable => false;
    public bool canRequestAds => true;

    public event Action<AppState>? AppStateChanged;

    public string TestUnitId(AdFormat format) => $"house-test/{format}";
    public Task Start() => Task.CompletedTask;
    public Task<string?> OpenInspector() => Task.FromResult<string?>("House ads have no inspector");

    public Task<(IAd? Ad, string? Error)> Load(AdFormat format, string unitId) =>
        Task.FromResult<(IAd?, string?)>(format == AdFormat.Banner ? (null, "There are no house banners") : (new Ad(clip, unitId), null));

    public Task<string?> Update(ConsentRequest request) => Task.FromResult<string?>(null);
    public Task<string?> LoadAndShowFormIfRequired() => Task.FromResult<string?>(null);
    public Task<(IConsentForm? Form, string? Error)> LoadForm() => Task.FromResult<(IConsentForm?, string?)>((null, "House ads have no consent form"));
    public void Reset() { }

    private sealed class Ad(HouseClip clip, string unitId) : IAd
    {
        private bool spent;

        public string responseInfo => unitId;
        /// <summary>
        /// Several loaded ads can wait on the same clip, so an unused ad is still not showable
        /// while another one plays.
        /// </summary>
        public bool canShow => !spent && clip.isReady;

        public event Action? Opened, Closed;
        public event Action<string>? FailedToShow;
        public event Action<AdValue>? Paid;

        public void Show(Action<AdReward>? rewarded = null)
        {
            if (canShow) Play(rewarded).Forget("Playing a house clip");
            else FailedToShow?.Invoke(spent ? "The clip has been used" : "Another clip is playing");
        }

        /// <summary>
        /// Only marks this ad as used. The clip is shared with other ads, so it is left alone, even
        /// if it is playing.
        /// </summary>
        public void Dispose() => spent = true;

        private async Task Play(Action<AdReward>? rewarded)
        {
            // Set before the first await, so a second Show on this ad is refused at once.
            spent = true;
            Task<bool> watching = clip.Show();
            Opened?.Invoke();
            Paid?.Invoke(new("XXX", 0)); // ISO 4217 for "no currency": the impression counts, but earns nothing
            // False means the player left early: the reward is passed over, but Closed still
            // follows.
            if (await watching) rewarded?.Invoke(new("clip", 1));
            Closed?.Invoke();
        }
    }
}
