using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// Lets a player be signed in at one place at a time. Each login writes a name of its own into the account; whoever finds another
/// name there has been followed by a newer login and leaves.
/// </summary>
public sealed class SessionManager : Singleton<SessionManager>
{
    private const float SecondsBetweenChecks = 30;
    private const int AnswersToLeave = 3;
    private string own = "";
    private bool written;
    private Routine? watch;

    /// <summary>Makes the running login the player's main one.</summary>
    internal async Task Begin()
    {
        End();
        own = Guid.NewGuid().ToString("N");
        written = await PlayFabManager.instance.UpdateUserData(Keys.CurrentDevice, own);
    }

    /// <summary>Starts looking whether a newer login has come.</summary>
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
            others = isMain switch { true => 0, false => others + 1, null => others };   // no answer says nothing
            if (isMain == true) Log.Info("This is the user's main active session");
            if (isMain == false && others < AnswersToLeave) Log.Info($"This is not the user's main active session, retrying : {others} tries");
            if (isMain != false) yield return new WaitRealSeconds(SecondsBetweenChecks);
        }
        Log.Info("This is not the user's main active session, logging out");
        watch = null;   // the log-out must not stop the routine that runs it
        PlayFabManager.instance.LeaveForNewerLogin().Forget("The log-out");
    }

    /// <summary>Null when the service does not say.</summary>
    private async Task<bool?> CheckAndHandleActiveSessions()
    {
        if (PlayFabManager.instance.session is not { } login)
        {
            Log.Info("client is not logged in");
            return null;
        }
        if (!written)   // the login could not write its name; nobody may be sent away for that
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
