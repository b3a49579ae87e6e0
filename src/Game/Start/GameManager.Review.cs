using System.Collections;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class GameManager
{
    private const float ReviewSeconds = 0.7f;

    /// <summary>The numbers of saved guns at which the player is asked for a review.</summary>
    public List<int> requestRateGunSavedNum = [3, 10, 25];
    /// <summary>The player is asked at most once per login.</summary>
    private bool mayAskForReview;

    /// <summary>After a login: fetches the game's store URL, if it has one.</summary>
    public async Task GameStart()
    {
        mayAskForReview = true;
        if (await PlayFabManager.instance.GetGooglePlayStoreLink() is { Length: > 0 } link) googlePlayStoreURL = link;
    }

    public void GoToReview() => Links.Open(GetStoreURL());
    public string GetStoreURL() => googlePlayStoreURL;

    public void RequestRateApp(int count)
    {
        if (!mayAskForReview || !requestRateGunSavedNum.Contains(count) || googlePlayStoreURL.Length == 0) return;
        mayAskForReview = false;
        StartRoutine(Ask());
        IEnumerator Ask()
        {
            yield return new WaitSeconds(ReviewSeconds);
            UIManager.instance.ShowPopup(new()
            {
                popUpHeader = "Enjoying the workshop?", popupDesc = "A review helps other gunsmiths find it.",
                popupYesButtonString = "Write a review", popupNoButtonString = "Not now", popupYesButtonCallback = GoToReview,
            });
        }
    }
}
