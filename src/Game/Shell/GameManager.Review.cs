/*
 * Asks for a store review once the saved gun count reaches a listed number, using a delayed pop-up
 * whose yes button calls GoToReview.
 */
using System.Collections;
using Tolerance.Engine;

namespace Tolerance.Game;

public sealed partial class GameManager
{
    private const float ReviewSeconds = 0.7f;

    /// <summary>Counts of saved guns at which the player is asked what he thinks of the game.</summary>
    public List<int> requestRateGunSavedNum = [];

    public void GoToReview() => Links.Open(googlePlayStoreURL);
    public string GetStoreURL() => googlePlayStoreURL;

    public void RequestRateApp(int count)
    {
        // The count must match exactly: with 3 and 10 listed, 4 asks nothing. Without a store URL
        // the question is skipped, as its yes button would have no page to open.
        if (requestRateGunSavedNum.Contains(count) && googlePlayStoreURL.Length > 0) StartRoutine(Ask());
        IEnumerator Ask()
        {
            yield return new WaitSeconds(ReviewSeconds);
            Explain(new()
            {
                popUpHeader = "Enjoying the workshop?", popupDesc = "A review helps other gunsmiths to find it.",
                popupYesButtonString = "Write a review", popupNoButtonString = "Not now", popupYesButtonCallback = GoToReview,
            });
        }
    }
}
