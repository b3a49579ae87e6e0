using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Overlays shown on any screen: the unlock popup and the gold fly-in.</summary>
public sealed partial class AchievementGUI
{
    public static readonly Vector2 PopupSize = new(554, 110);
    /// <summary>The popup's distance from the top edge: in a page's title row, or below the HUD bars of a range.</summary>
    private const float InTitleRow = 21, BelowHud = 145;
    /// <summary>How far a page's balances push the popup to the left.</summary>
    private const float BesideBalances = 170;
    private const float GoldIconSize = 44, GoldScatter = 30;

    public Canvas achievementPopupCanvas = null!;
    public RectTransform achievementPopup = null!;
    public CanvasGroup achievementPopupContent = null!;
    public AchievementEmblem achievementPopupImage = null!;
    public Text achievementPopupText = null!;
    public float achievementPopupTime = 0.25f, achievementPopupAliveTime = 2;
    public float goldSpawnInterval = 0.025f, goldMoveDelay = 0.15f, goldMoveDuration = 0.5f;
    [NotCloned] private readonly Queue<(AchievementData Data, int Tiers)> unlocked = new();

    /// <summary>Announces a tier that can now be claimed. Popups queue up, and wait for a crate opening to end.</summary>
    public void PlayAchievementPopup(AchievementProgress progress)
    {
        unlocked.Enqueue((progress.data, AchievementManager.GetCurrentTierIndex(progress) + 1));
        if (unlocked.Count == 1) StartRoutine(PlayAchievementPopupRoutine());
    }

    protected override void Update()
    {
        if (!achievementPopup.sceneObject.activeSelf) return;
        // The trials' chart of results needs the place below the HUD; other result pages leave it free.
        bool onRange = ShootingRangeManager.instance is { currentShootingRange: not null, trialsResultBG.activeSelf: false };
        bool overReward = ShopManager.instance.itemGainAnimation.isShown;
        achievementPopup.anchoredPosition = new(onRange || overReward ? 0 : -BesideBalances, onRange ? -BelowHud : -InTitleRow);
    }

    private IEnumerator PlayAchievementPopupRoutine()
    {
        var crateOpening = new WaitWhile(static () => ShopManager.instance.crateAnimation.canvas.enabled);
        while (unlocked.TryPeek(out (AchievementData Data, int Tiers) next))
        {
            yield return crateOpening;
            achievementPopupImage.Show(next.Data, next.Tiers);
            achievementPopupText.text = $"<size=30>Achievement Unlocked:</size>\n<color=#00BAFF><size=35>{next.Data.AchievementTitle}</size></color>";
            AudioManager.instance.PlayAchievementPopup();
            achievementPopup.SetActive(true);
            ResizePopup(0, 1);
            yield return new WaitSeconds(achievementPopupTime + achievementPopupAliveTime);
            ResizePopup(1, 0);
            yield return new WaitSeconds(achievementPopupTime);
            achievementPopup.SetActive(false);
            unlocked.Dequeue();
        }
    }

    private void ResizePopup(float from, float to)
    {
        Apply(from);
        Tweens.Value(from, to, achievementPopupTime, Apply, achievementPopup, "width").SetEase(Ease.SmoothStep);

        void Apply(float scale)
        {
            achievementPopup.SetSize(PopupSize with { X = PopupSize.X * scale });
            (achievementPopupContent.alpha, achievementPopupContent.transform.localScale) = (scale, new(scale));
        }
    }

    private static int GetGoldIconCount(int rewardAmount) => rewardAmount switch { < 16 => 5, < 26 => 10, _ => 15 };

    /// <summary>Sends gold icons flying to the gold balance.</summary>
    private async Task PlayGoldRewardFX(Transform spawnFrom, int rewardAmount)
    {
        Vector3 origin = spawnFrom.position;
        for (int i = 0; i < GetGoldIconCount(rewardAmount) && this.IsAlive(); i++)
        {
            Image icon = Widgets.Add<Image>(achievementPopupCanvas.transform, "Gold Icon").At(Corner.Center, 0, 0, GoldIconSize, GoldIconSize);
            (icon.sprite, icon.raycastTarget) = (ShopSprites.Of(PAYOUT.PREMIUM_CURRENCY, 1), false);
            icon.transform.position = origin + new Vector3(Rng.Range(-GoldScatter, GoldScatter), Rng.Range(-GoldScatter, GoldScatter), 0);
            MoveGoldIcon(icon.transform, UIManager.instance.playerGoldText.transform.position);
            await Wait.Seconds(goldSpawnInterval);
        }
    }

    private void MoveGoldIcon(Transform icon, Vector3 targetPos) =>
        Tweens.To(() => icon.position, position => icon.position = position, targetPos, goldMoveDuration, icon, "position")
            .SetDelay(goldMoveDelay).SetEase(Ease.SmoothStep).OnComplete(() => SceneObject.Destroy(icon.sceneObject));
}
