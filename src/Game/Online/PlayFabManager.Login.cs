using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>The login flow from startup to the menu: network check, sign-in, maintenance, login tasks and display name.</summary>
public sealed partial class PlayFabManager
{
    private const float NetworkCheckSeconds = 1, MinLoginScreenSeconds = 1;
    /// <summary>Real seconds until a login task times out, so that a login can't hang.</summary>
    private const float LoginTaskTimeoutSeconds = 60;
    private LoginAttempt? attempt;
    private double nextNetworkCheck;
    private DateTime? gameStarted;

    /// <summary>True once a login has completed; accounts can't be linked before that.</summary>
    public bool custom { get; private set; }
    public string playerCurrentDisplayName { get; private set; } = "";
    public MaintenanceStatusData? maintenanceStatusData { get; private set; }

    /// <summary>Raised when the display name is loaded or changed.</summary>
    public event Action? DisplayNameChanged;

    private string GuestIdentifier => settings.testLogin ? settings.testLoginCustomID : device.uniqueIdentifier;

    /// <summary>Starts a new login and cancels any in progress.</summary>
    public Task Initialize()
    {
        if (storeNotice is { } notice)
        {
            Log.Warning(notice);
            screen.ShowSavedDataNotice(notice);
            storeNotice = null;
        }
        LoadingRoutine(BeginAttempt()).Forget("The login");
        return Task.CompletedTask;
    }

    /// <summary>Logs in again after the session has expired.</summary>
    public async Task ReAuthenticatePlayer(Action? action = null)
    {
        sessionCheck?.Stop();
        await Initialize();
        action?.Invoke();
    }

    /// <summary>Signs in as the stored guest, or shows the sign-in options.</summary>
    public void StartLoginProcess()
    {
        if (Preferences.GetString(OnlineKeys.PlayerIdentifier).Length > 0) ValidateLogin().Forget("The guest login");
        else screen.ToggleLoginScreen(true, false);
    }

    /// <summary>Signs in with the stored identifier, without creating an account.</summary>
    public Task ValidateLogin() =>
        SignIn(() => client.LoginWithCustomID(Preferences.GetString(OnlineKeys.PlayerIdentifier), createAccount: false), platform: null);

    /// <summary>Signs in as this machine's guest: creates the account if needed, stores its identifier and logs in with that.</summary>
    public async Task GuestLogin()
    {
        string identifier = GuestIdentifier;
        LoginAttempt attempt = BeginAttempt();
        Reply<Session> reply = await client.LoginWithCustomID(identifier, createAccount: true);
        if (attempt.IsCancelled) return;
        if (!reply.Succeeded)
        {
            OnLoginFailure(reply.Error);
            return;
        }
        Preferences.SetString(OnlineKeys.PlayerIdentifier, identifier);
        Preferences.Save();
        await ValidateLogin();
    }

    /// <summary>Signs in with the identity that Apple has just confirmed.</summary>
    public Task<bool> PlayfabAppleLogin() =>
        SignIn(() => client.LoginWithApple(AppleSignInManager.instance.Token, createAccount: true), Platform.Apple);

    /// <summary>Starts a new login attempt with this sign-in. True if the service accepted it.</summary>
    internal async Task<bool> SignIn(Func<Task<Reply<Session>>> login, Platform? platform)
    {
        LoginAttempt attempt = BeginAttempt();
        Reply<Session> reply = await login();
        if (attempt.IsCancelled) return false;
        if (platform == Platform.GooglePlayGames) GooglePlayGamesManager.LogLogin(reply);
        if (reply.Succeeded) OnLoginSuccessTask(reply.Result, platform).Forget("The login");
        else OnLoginFailure(reply.Error);
        return reply.Succeeded;
    }

    /// <summary>Continues the login after any sign-in. Always ends in the menu or at the login screen.</summary>
    /// <param name="platform">Null for a guest.</param>
    public async Task OnLoginSuccessTask(Session login, Platform? platform)
    {
        LoginAttempt attempt = this.attempt ?? BeginAttempt();
        // The previous player's login may have failed halfway, without a logout.
        if (session is { } last && last.PlayFabId != login.PlayFabId)
        {
            ResetVariables();
            await screen.ReturnToStart();
            if (attempt.IsCancelled) return;
        }
        session = login;
        sessionCheck?.Stop();
        try
        {
            SignedIn?.Invoke();
            HandleLoginPlatformSpecifics(platform);
            Preferences.SetString(OnlineKeys.CustomId, login.PlayFabId);
            await SessionManager.instance.Register();
            if (attempt.IsCancelled) return;
            await CheckServerMaintenance();
            if (attempt.IsCancelled) return;
            if (maintenanceStatusData is { IsCurrentlyInMaintenance: true } maintenance) await screen.ShowGameMaintenance(maintenance);
            await ExecuteLoginTasks(loginTasks.ToArray(), attempt);
            if (!attempt.IsCancelled) await FinalizeLogin(attempt);
        }
        finally
        {
            if (attempt is { IsCancelled: false, IsComplete: false })
            {
                EndLogin();
                screen.ShowTryAgain();
            }
        }
    }

    /// <summary>Returns to the sign-in options after a refused sign-in.</summary>
    public void OnLoginFailure(BackendError? error)
    {
        if (error is not null)
        {
            Log.Error($"{error.Report()} {error.Message}\nCODE {error.Name}");
            // The account of an expired session is gone: nothing may wait for it any longer.
            if (error.Code is BackendErrorCode.AccountNotFound or BackendErrorCode.AccountDeleted && session is { HasExpired: true })
            {
                ResetVariables();
                screen.ReturnToStart().Forget("Leaving the account that is gone");
            }
        }
        screen.ToggleLoadingScreen(false, false, false);
        screen.ToggleLoginScreen(true, false);
        if (error?.Code == BackendErrorCode.AccountDeleted) screen.ShowAccountBeingDeleted();
    }

    /// <summary>Aborts the login after a required request has failed; the player can try again.</summary>
    public void OnFailedLoginAPICall(BackendError error)
    {
        Log.Error($"{error.Report()} {error.Message}");
        EndLogin();
    }

    private void EndLogin()
    {
        attempt?.Cancel();
        screen.ToggleLoginScreen(true, false);
    }

    /// <summary>Marks a loading step as complete. The last one opens the menu.</summary>
    private void IncreaseLoadingCounter(LoginAttempt attempt, string source)
    {
        Log.Info($"IncreaseLoadingCounter - {source}");
        if (attempt.CompleteStep(source)) OpenMenu(attempt).Forget("Opening the menu");
    }

    /// <summary>Reads the player's display name; false on failure.</summary>
    public async Task<bool> GetDisplayName()
    {
        if (session is not { } login) return false;
        Reply<GetPlayerProfileResult> reply = await login.GetPlayerProfile(login.PlayFabId);
        if (login != session) return false;
        if (!reply.Succeeded)
        {
            OnFailedLoginAPICall(reply.Error);
            return false;
        }
        string? name = reply.Result.PlayerProfile?.DisplayName;
        if (name is null) Log.Info("Failed to retrieve username.");
        else Log.Info($"Player Username: {name}");
        ShowDisplayName(name ?? "");
        return true;
    }

    /// <summary>Renames the player.</summary>
    /// <returns>The error code, or null on success.</returns>
    public async Task<BackendErrorCode?> UpdateDisplayName(string newName)
    {
        if (session is not { } login) return BackendErrorCode.NotAuthenticated;
        Reply<UpdateUserTitleDisplayNameResult> reply = await login.UpdateUserTitleDisplayName(newName);
        if (reply.Succeeded) ShowDisplayName(reply.Result.DisplayName);
        else Log.Warning(reply.Error.Report());
        return reply.Error?.Code;
    }

    private void HandleLoginPlatformSpecifics(Platform? platform)
    {
        loginPlatform = platform;
        Preferences.SetString(OnlineKeys.LoginType, platform switch { null => "Guest", Platform.Apple => "iOS", _ => "Android" });
        Preferences.Save();
    }

    private LoginAttempt BeginAttempt()
    {
        attempt?.Cancel();
        return attempt = new LoginAttempt();
    }

    private async Task LoadingRoutine(LoginAttempt attempt)
    {
        screen.ToggleLoginScreen(true, true);
        // Show the login screen for a minimum time. At startup the loading time counts towards it.
        double shown = gameStarted is { } start ? (Clock.UtcNow - start).TotalSeconds : 0;
        gameStarted = null;
        await Wait.RealSeconds((float)Math.Clamp(MinLoginScreenSeconds - shown, 0, MinLoginScreenSeconds));
        if (attempt.IsCancelled) return;
        if (!device.hasNetwork) screen.ShowNoInternet();
        else if (Preferences.HasKey(OnlineKeys.GooglePlayIdentifier)) await GooglePlayGamesManager.instance.StartPlayGamesLogin();
        else if (Preferences.HasKey(OnlineKeys.AppleUserId)) await AppleSignInManager.instance.CheckCredential();
        else StartLoginProcess();
    }

    private async Task CheckServerMaintenance()
    {
        Reply<GetTitleDataResult> reply = await session!.GetTitleData(TitleKeys.MaintenanceStatus);
        maintenanceStatusData = ReadRecord(reply.Result?.Data.GetValueOrDefault(TitleKeys.MaintenanceStatus), OnlineJson.Default.MaintenanceStatusData);
    }

    /// <summary>Runs the tasks one after another. A failed task is logged and the rest still run; a cancelled attempt ends early.</summary>
    private async Task ExecuteLoginTasks(LoginTask[] tasks, LoginAttempt attempt)
    {
        int completed = 0;
        for (int i = 0; i < tasks.Length && !attempt.IsCancelled; i++)
        {
            string label = $"[{i + 1}/{tasks.Length}] {tasks[i].Name}";
            Log.Info($"[LOGIN] START {label} | Time={Clock.UtcNow:HH:mm:ss.fff}");
            double start = Time.unscaledTimeAsDouble;
            try
            {
                Task work = tasks[i].Work();
                if (await Task.WhenAny(work, Wait.RealSeconds(LoginTaskTimeoutSeconds)) != work)
                    throw new TimeoutException($"It took longer than {LoginTaskTimeoutSeconds} s");
                await work;
                completed++;
                Log.Info($"[LOGIN] COMPLETE {label} | Duration={Time.unscaledTimeAsDouble - start:F2}s");
                if (!attempt.IsCancelled) screen.UpdateProgressBar((float)completed / tasks.Length, "Logging in...");
            }
            catch (OperationCanceledException) { return; } // signed out
            catch (Exception exception)
            {
                Log.Error($"[LOGIN] FAILED {label}\n{exception}");
            }
        }
        if (!attempt.IsCancelled) Log.Info("[LOGIN] ALL TASKS COMPLETED");
    }

    private async Task FinalizeLogin(LoginAttempt attempt)
    {
        GetSaveCounter();
        custom = true;
        await screen.OnLogin();
        IncreaseLoadingCounter(attempt, LoginAttempt.WordLists);
        Log.Info("TASK: Settle loading user login");
        LoginSettled?.Invoke();
        ProcessDailiesData(attempt);
    }

    private async Task OpenMenu(LoginAttempt attempt)
    {
        if (!await GetDisplayName() || attempt.IsCancelled) return;
        if (playerCurrentDisplayName.Length == 0)
        {
            screen.SetChangeDisplayNamePanelState(true);
            return;
        }
        screen.ToggleLoginScreen(false, false);
        CheckUserLoginSession().Forget("The session check");
        screen.ShowMenuAfterLogin();
    }

    private void ShowDisplayName(string name)
    {
        playerCurrentDisplayName = name;
        if (name.Length == 0) return;
        screen.UpdatePlayerNameUI(name);
        screen.UpdatePlayerStatsText(name, PlayerLevelText);
        DisplayNameChanged?.Invoke();
    }

    private void WatchNetwork()
    {
        if (attempt is null || Time.unscaledTimeAsDouble < nextNetworkCheck) return;
        nextNetworkCheck = Time.unscaledTimeAsDouble + NetworkCheckSeconds;
        if (!device.hasNetwork) screen.ShowNoInternet();
    }
}
