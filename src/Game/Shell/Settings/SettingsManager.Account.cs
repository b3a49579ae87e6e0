/*
 * Runs the account part of the settings: it shows who is signed in, offers to switch or link
 * accounts, and remembers account details on the device. BindAccount connects the buttons and the
 * backend events. LoadAccountDetails fills the rows from the stored login type, while
 * FetchAndStoreAccountInfo asks the backend and saves the answer that the Google row later reads.
 * Replies can arrive after the player has changed accounts, so the session is compared again
 * before a reply is used.
 */
using System.Globalization;
using System.Text.Json;
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class SettingsManager
{
    private const string DateFormat = "dd-MM-yyyy";

    public Text playerUsername = null!, accountCreated = null!, detailsText = null!;
    public Button signOutButton = null!, deleteAccountButton = null!;
    /// <summary>Hidden button over the version number: opens the developer console, if present.</summary>
    public Button debuggerButton = null!;
    public AccountRow gpgBar = null!, guestBar = null!;
    /// <summary>
    /// {0} is the player's id, {1} the game version and {2} the build number.
    /// </summary>
    public string detailsStringFormat = "v{1}({2})\n{0}";

    private void BindAccount()
    {
        PlayFabManager online = PlayFabManager.instance;
        signOutButton.OnClick(AudioManager.instance.PlayButtonBack, () => SignOut(thenAs: null));
        deleteAccountButton.OnClick(AudioManager.instance.PlayButton1SFX, () => UIManager.instance.ToggleDeleteAccount());
        debuggerButton.onClick.AddListener(DeveloperController.Press);
        gpgBar.button.onClick.AddListener(() => LinkToGoogle().Forget("Linking the account"));
        guestBar.button.OnClick(AudioManager.instance.PlayButton1SFX, () => SignOut(thenAs: "Guest"));
        // The platform is read when the event fires, not when it is bound, so it belongs to the
        // current login.
        online.DisplayNameChanged += () => FetchAndStoreAccountInfo(online.loginPlatform).Forget("Reading the account");
        online.AccountLinked += platform => FetchAndStoreAccountInfo(platform).Forget("Reading the account");
    }

    /// <param name="thenAs">The type to sign in with afterwards, or null for the login screen.</param>
    public void SignOut(string? thenAs) => UIManager.instance.SignOutSafely(() =>
    {
        // This block is a callback: nothing closes or logs out until SignOutSafely runs it.
        CloseSettings();
        PlayFabManager.instance.LogOut(thenAs, fromSettings: thenAs is not null).Forget("The log-out");
    });

    /// <summary>Shows who is signed in, and which other accounts this device knows.</summary>
    public void LoadAccountDetails()
    {
        // A device without a stored login type is treated as a guest from here on, because the
        // default is saved too.
        if (!Preferences.HasKey(OnlineKeys.LoginType)) Preferences.SetString(OnlineKeys.LoginType, "Guest");
        playerUsername.text = PlayFabManager.instance.playerCurrentDisplayName;
        switch (Preferences.GetString(OnlineKeys.LoginType))
        {
            case "Guest":
                guestBar.Show("Current Login", null, current: true, offered: false);
                LoadStoredAccountHelper();
                break;
            case "Android" or "iOS":
                gpgBar.Show("Current Login", ReadGoogleAccount(), current: true, offered: false);
                // A placeholder that can't be clicked, until the probe replaces it with its
                // result.
                guestBar.Show("Looking for a guest account", null, current: false, offered: false);
                ProbeGuestAccount().Forget("Looking for a guest account");
                break;
            case var other: Log.Warning("[LoadAccountDetails] Unknown login type: " + other); break;
        }
    }

    /// <summary>Shows the Google account last used on this device, or offers to link one.</summary>
    public void LoadStoredAccountHelper()
    {
        // The row is clickable either way; the stored account only changes its text.
        AccountInfoData? known = ReadGoogleAccount();
        gpgBar.Show(known is null ? "Link this account" : "Used on this device", known, current: false, offered: true);
    }

    /// <summary>Uses a separate session, so that no other request is sent as the guest account.</summary>
    private async Task ProbeGuestAccount()
    {
        PlayFabManager online = PlayFabManager.instance;
        // With createAccount off, a device without a guest account gets a failed reply instead of
        // a new account.
        Reply<Session> guest = await online.client.LoginWithCustomID(online.device.uniqueIdentifier, createAccount: false);
        if (guest.Succeeded) Log.Info("Guest account found!");
        Reply<GetAccountInfoResult>? info = guest.Succeeded ? await guest.Result.GetAccountInfo() : null;
        if (info is { Succeeded: false }) Log.Error("Failed to retrieve guest account info: " + info.Error.Message);
        // A failed login, a failed query and a reply without account info all end in the same
        // unavailable row.
        if (info?.Result?.AccountInfo is { } account) guestBar.Show("Switch to guest", Describe(account, "Guest"), current: false, offered: true);
        else guestBar.Show("No guest account", null, current: false, offered: false);
    }

    private async Task FetchAndStoreAccountInfo(Platform? platform)
    {
        if (PlayFabManager.instance.session is not { } session) return;
        GameManager game = GameManager.instance;
        // Filled in before the request, so the id and version show even if the request fails.
        detailsText.text = string.Format(CultureInfo.InvariantCulture, detailsStringFormat, session.PlayFabId, game.version,
            platform == Platform.Apple ? game.iosBuildNo : game.androidBuildNo);
        Reply<GetAccountInfoResult> reply = await session.GetAccountInfo();
        // The player may have signed out or switched during the wait; the reply would then put the
        // old account's name on the page and into storage.
        if (session != PlayFabManager.instance.session) return;
        if (!reply.Succeeded) { Log.Error("Failed to retrieve account info: " + reply.Error.Message); return; }
        if (reply.Result.AccountInfo is not { } info) { Log.Info("AccountInfo is null"); return; }
        AccountInfoData account = Describe(info, PlayFabManager.instance.playerCurrentDisplayName);
        playerUsername.text = account.Username ?? "";
        accountCreated.text = "Created : " + account.Created;
        // Without a platform the details are shown but not stored, as there is no linked account
        // to remember.
        if (platform is null) return;
        Preferences.SetString(platform == Platform.Apple ? OnlineKeys.IosAccount : OnlineKeys.GoogleAccount, JsonSerializer.Serialize(account));
        Preferences.Save();
    }

    /// <summary>
    /// Uses the fallback name if the account has no display name, and formats the date the same way
    /// in every locale.
    /// </summary>
    private static AccountInfoData Describe(UserAccountInfo info, string nameless) => new()
    {
        Username = string.IsNullOrEmpty(info.TitleInfo.DisplayName) ? nameless : info.TitleInfo.DisplayName,
        Created = info.Created.ToString(DateFormat, CultureInfo.InvariantCulture),
    };

    private static AccountInfoData? ReadGoogleAccount()
    {
        // Missing, empty and unreadable entries all count as no known account, so damaged storage
        // can't break the settings page.
        try { return Preferences.GetString(OnlineKeys.GoogleAccount) is { Length: > 0 } json ? JsonSerializer.Deserialize<AccountInfoData>(json) : null; }
        catch (JsonException) { return null; }
    }

    /// <summary>Only the final outcome changes what is shown and stored.</summary>
    private async Task LinkToGoogle()
    {
        // Prevents a second link request while this one runs. The reload below follows success and
        // failure alike, and for a guest login it makes the row clickable again.
        gpgBar.button.interactable = false;
        if (!await PlayFabManager.instance.LinkAccountToPlayFab(Platform.GooglePlayGames)) Log.Warning("Failed to link account to playfab");
        LoadAccountDetails();
    }
}
