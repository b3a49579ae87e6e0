using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A column of the unlock track: one level and the parts it unlocks.</summary>
public sealed class GunTrackItem : Component
{
    /// <summary>Content address of a level's column.</summary>
    public const string Address = "Gun Track Item Prefab";
    private const float ColumnHeight = 620, MaxTileHeight = 206;

    public Image startIMG = null!;
    public SceneObject unlockedUI = null!, lockedUI = null!, currentUI = null!;
    public RectTransform gunTrackRewardHolder = null!;
    public Text levelReward = null!;
    public Color levelLockedColorText = Style.Text2, levelUnlockedColorText = Style.Text1;
    public int level { get; private set; }
    [field: NotCloned] private TileList<GunTrackReward> spawnedRewardItemList => field ??= new(GunTrackReward.Address, gunTrackRewardHolder);

    public void Initialize(GunObject.UnlockPartData entry, GunReferenceData gun)
    {
        Mark(entry.level, gun.gunLevel);
        startIMG.SetActive(false);
        // All columns share the tile height at which the longest one fills the page.
        float height = MathF.Min(MaxTileHeight, ColumnHeight / gun.gunRefPartUnlocks.partUnlockData.Max(level => level.partUnlockDatas.Count));
        spawnedRewardItemList.Show([.. entry.partUnlockDatas.Select(unlock => unlock.part).DistinctBy(part => part.name)], (tile, part) =>
        {
            tile.Initialize(part.icon, part.name, gun.gunLevel >= entry.level);
            tile.size!.preferred = new(-1, height);
        });
    }

    /// <summary>The first column shows the gun instead of parts.</summary>
    public void SetToGunSprite(GunSelectionData gun)
    {
        Mark(1, gun.unlocked ? gun.level : 0);
        startIMG.SetActive(true);
        (startIMG.sprite, startIMG.color) = (gun.icon, gun.unlocked ? Color.white : Color.black);
    }

    private void Mark(int own, int reached)
    {
        level = own;
        (levelReward.text, levelReward.color) = ($"LEVEL {own}", own <= reached ? levelUnlockedColorText : levelLockedColorText);
        unlockedUI.SetActive(own < reached);
        currentUI.SetActive(own <= reached);
        lockedUI.SetActive(own > reached);
    }
}

/// <summary>A thumbnail tile of a part that a level unlocks.</summary>
public sealed class GunTrackReward : Component
{
    /// <summary>Content address of a part in a level's column.</summary>
    public const string Address = "Gun Track Reward Prefab";
    private const float LockedAlpha = 0.39f;

    public Image rewardIMG = null!;
    public Text rewardText = null!;
    /// <summary>Only on tiles in a column of the track.</summary>
    public LayoutElement? size;
    public Color grayColor = Style.Text2;

    public void Initialize(Sprite? rewardSprite, string partName, bool unlocked)
    {
        SetRewardIMGSprite(rewardSprite);
        rewardText.text = partName;
        SetLockedIMGSpriteState(unlocked);
    }

    public void SetRewardIMGSprite(Sprite? rewardSprite) => rewardIMG.sprite = rewardSprite;
    private void SetLockedIMGSpriteState(bool unlocked) =>
        (rewardIMG.alpha, rewardText.color) = unlocked ? (1, Color.white) : (LockedAlpha, grayColor);
}
