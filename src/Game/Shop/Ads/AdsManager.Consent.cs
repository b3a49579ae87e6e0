/*
 * Asks for consent to show ads and starts the ad service when consent allows it. After a short
 * delay the consent information is updated, a required form is shown, and canRequestAds decides
 * whether StartService runs. Steps report failure as a text, with null for success.
 */
using System.Collections;

namespace Tolerance.Game;

/// <summary>The consent flow. An error in any step is logged and aborts it.</summary>
public sealed partial class AdsManager
{
    private const float ConsentDelaySeconds = 0.7f;
    private const string TestDevice = "TEST-DEVICE-HASHED-ID";

    public IConsentForm? consentForm { get; private set; }

    private IEnumerator ConsentCorou(ConsentRequest request)
    {
        Log.Info("consent form requested");
        yield return new WaitSeconds(ConsentDelaySeconds);
        UpdateConsent().Forget("Asking for ad consent");

        async Task UpdateConsent() => await OnConsentInfoUpdated(await service.consent.Update(request));
    }

    private async Task OnConsentInfoUpdated(string? error)
    {
        if (Failed(error)) return;
        IAdConsent consent = service.consent;
        Log.Info("Requesting the consent form");
        if (Failed(await consent.LoadAndShowFormIfRequired())) return;
        // Loaded aside, so the start of the ad service below doesn't wait for this form.
        if (consent.isFormAvailable) LoadConsentForm().Forget("Loading the consent form");
        Log.Info($"Consent status: {consent.status}");
        if (consent.canRequestAds) await StartService();
    }

    private async Task LoadConsentForm()
    {
        (IConsentForm? form, string? error) = await service.consent.LoadForm();
        await OnLoadConcentForm(form, error);
    }

    private async Task OnLoadConcentForm(IConsentForm? form, string? error)
    {
        if (Failed(error) || form is null) return;
        consentForm = form;
        // Showing leads through OnShowForm back to LoadConsentForm. While the status stays
        // Required the fresh form is shown too; with another status it stays in consentForm.
        if (service.consent.status == ConsentStatus.Required) await OnShowForm(await form.Show());
    }

    /// <summary>A form can be shown only once, so a fresh one is kept ready.</summary>
    private Task OnShowForm(string? error) => Failed(error) ? Task.CompletedTask : LoadConsentForm();

    /// <summary>
    /// Logs and tests in one call, so callers can simply return when it is true.
    /// </summary>
    private static bool Failed(string? error)
    {
        if (error is not null) Log.Warning(error);
        return error is not null;
    }

    // The game doesn't call this: house ads store no consent.
    public void ResetConsent() => service.consent.Reset();
}
