namespace Tolerance.Game;

/// <summary>A service with clips that pay whoever watches them to the end.</summary>
public interface IRewardedClips
{
    bool isReady { get; }
    /// <summary>Plays the next clip. False if the player left it early.</summary>
    Task<bool> Show();
}

/// <summary>The one way to a reward for watching. On a desktop the clips are the game's own: nothing is loaded, and nobody is told who watched.</summary>
public sealed class AdsManager : Singleton<AdsManager>
{
    public HouseClip houseClip = null!;
    public IRewardedClips clips { get => field ?? houseClip; set; } = null!;

    /// <param name="earned">The clip was watched to its end.</param>
    /// <param name="missed">There was none, or the player left early: he may try again.</param>
    public void ShowRewardedAds(Action earned, Action? missed = null)
    {
        if (clips.isReady) Watch().Forget("A rewarded clip");
        else
        {
            UIManager.instance.ToggleSimplePopupUI(GameTables.Shipped.Exchanges.Clips.NoAdsString);
            missed?.Invoke();
        }

        async Task Watch()
        {
            if (await clips.Show()) earned(); else missed?.Invoke();
        }
    }
}
