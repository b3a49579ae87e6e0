namespace Tolerance.Game;

public enum AdFormat { Rewarded, Interstitial, Banner }

public enum AppState { Background, Foreground }

public enum ConsentStatus { Unknown, NotRequired, Required, Obtained }

public readonly record struct AdReward(string Type, double Amount);

/// <summary>What an impression earned, in millionths of the currency's unit.</summary>
public readonly record struct AdValue(string CurrencyCode, long Value);

/// <param name="DebugInEea">Test devices are treated as if they were in the European Economic Area.</param>
public sealed record ConsentRequest(bool UnderAgeOfConsent, bool DebugInEea, IReadOnlyList<string> TestDevices);

/// <summary>An advertising provider. It raises its events on the main thread and reports errors as messages, null meaning success.</summary>
public interface IAdService
{
    IAdConsent consent { get; }
    event Action<AppState>? AppStateChanged;

    /// <summary>The provider's published unit id for test ads.</summary>
    string TestUnitId(AdFormat format);
    Task Start();
    /// <summary>A banner is of standard size and appears at the bottom of the screen once loaded; the other formats wait to be shown.</summary>
    Task<(IAd? Ad, string? Error)> Load(AdFormat format, string unitId);
    /// <summary>Completes when the provider's diagnostics overlay closes.</summary>
    Task<string?> OpenInspector();
}

/// <summary>A loaded ad. It can be shown once.</summary>
public interface IAd : IDisposable
{
    string responseInfo { get; }
    bool canShow { get; }
    event Action? Opened, Closed;
    event Action<string>? FailedToShow;
    event Action<AdValue>? Paid;

    /// <param name="rewarded">Called before <see cref="Closed"/> if the player has earned the reward.</param>
    void Show(Action<AdReward>? rewarded = null);
}

/// <summary>The provider's record of what the player has agreed to.</summary>
public interface IAdConsent
{
    ConsentStatus status { get; }
    bool isFormAvailable { get; }
    bool canRequestAds { get; }

    Task<string?> Update(ConsentRequest request);
    Task<string?> LoadAndShowFormIfRequired();
    Task<(IConsentForm? Form, string? Error)> LoadForm();
    void Reset();
}

public interface IConsentForm
{
    /// <summary>Completes when the player dismisses the form.</summary>
    Task<string?> Show();
}
