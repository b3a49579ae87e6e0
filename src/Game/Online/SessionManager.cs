using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// Enforces one active login per account. Each login writes a unique id to the account and polls it; a different id means that a newer login exists, and this
/// one logs out.
/// </summary>
public sealed class SessionManager : Singleton<SessionManager>
{
    private const float SecondsBetweenChecks = 30;
    private const int MismatchesToLogOut = 3;
    private string loginId = "";
    private bool written;
    private Routine? watch;

    /// <summary>Makes this login the account's active one.</summary>
    internal async Task Begin()
    {
        End();
        loginId = Guid.NewGuid().ToString("N");
        written = await PlayFabManager.instance.UpdateUserData(OnlineKeys.CurrentDevice, loginId);
    }

    /// <summary>Starts polling for a newer login.</summary>
    internal void CheckUserLoginSession()
    {
        watch?.Stop();
        watch = StartRoutine(CheckUserSessionTask());
    }

    internal void End()
    {
        watch?.Stop();
        watch = null;
    }

    private System.Collections.IEnumerator CheckUserSessionTask()
    {
        for (int mismatches = 0; mismatches < MismatchesToLogOut;)
        {
            Task<bool?> answer = CheckAndHandleActiveSessions();
            yield return answer;
            bool? isMain = answer.GetAwaiter().GetResult();
            mismatches = isMain switch { true => 0, false => mismatches + 1, null => mismatches };   // a failed check doesn't count
            if (isMain == true) Log.Info("This is the user's main active session");
            if (isMain == false && mismatches < MismatchesToLogOut) Log.Info($"This is not the user's main active session, retrying : {mismatches} tries");
            if (isMain != false) yield return new WaitRealSeconds(SecondsBetweenChecks);
        }
        Log.Info("This is not the user's main active session, logging out");
        watch = null;   // the logout must not stop the routine that runs it
        PlayFabManager.instance.LeaveForNewerLogin().Forget("The log-out");
    }

    /// <summary>Whether this login is still the active one; null if unknown.</summary>
    private async Task<bool?> CheckAndHandleActiveSessions()
    {
        if (PlayFabManager.instance.session is not { } login)
        {
            Log.Info("client is not logged in");
            return null;
        }
        if (!written)   // the stored id is stale because the write failed: retry instead of logging out
        {
            written = await PlayFabManager.instance.UpdateUserData(OnlineKeys.CurrentDevice, loginId);
            return written ? true : null;
        }
        Reply<GetUserDataResult> reply = await login.GetUserData(null, OnlineKeys.CurrentDevice);
        if (!reply.Succeeded)
        {
            Log.Warning("Failed to get session identifier: " + reply.Error.Message);
            if (login.HasExpired && login == PlayFabManager.instance.session) await PlayFabManager.instance.ReAuthenticatePlayer();
            return null;
        }
        return !reply.Result.Data.TryGetValue(OnlineKeys.CurrentDevice, out UserDataRecord? record) || record.Value == loginId;
    }
}
