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
    private const int AnswersToLeave = 3;
    private string own = "";
    private bool written;
    private Routine? watch;

    /// <summary>Makes this login the account's active one.</summary>
    internal async Task Begin()
    {
        End();
        own = Guid.NewGuid().ToString("N");
        written = await PlayFabManager.instance.UpdateUserData(Keys.CurrentDevice, own);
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
        for (int others = 0; others < AnswersToLeave;)
        {
            Task<bool?> answer = CheckAndHandleActiveSessions();
            yield return answer;
            bool? isMain = answer.GetAwaiter().GetResult();
            others = isMain switch { true => 0, false => others + 1, null => others };   // a failed check doesn't count
            if (isMain == true) Log.Info("This is the user's main active session");
            if (isMain == false && others < AnswersToLeave) Log.Info($"This is not the user's main active session, retrying : {others} tries");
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
            written = await PlayFabManager.instance.UpdateUserData(Keys.CurrentDevice, own);
            return written ? true : null;
        }
        Reply<GetUserDataResult> reply = await login.GetUserData(null, Keys.CurrentDevice);
        if (!reply.Succeeded)
        {
            Log.Warning("Failed to get session identifier: " + reply.Error.Message);
            if (login.HasLapsed && login == PlayFabManager.instance.session) await PlayFabManager.instance.ReAuthenticatePlayer();
            return null;
        }
        return !reply.Result.Data.TryGetValue(Keys.CurrentDevice, out UserDataRecord? record) || record.Value == own;
    }
}
