using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>One sight picture.</summary>
public sealed class ReticleData : IAsset
{
    public string reticleName = "";
    public ReticleID reticleID;
    public ReticleType type;
    public RARITY rarity;
    public ItemUnlockMethod itemUnlockMethod = ItemUnlockMethod.LUCKY_BOX;
    public int unlockPrice, unlocksAtLevel;
    public string unavailableReason = "Unlocks in Medal Shop Season 1", iapPackage = "";
    public string? offer;

    /// <summary>Draws the small picture, when a tile first shows it.</summary>
    public Func<Sprite>? drawIcon;
    private Sprite? icon;
    public Sprite? reticleIconSprite => icon ??= drawIcon?.Invoke();
    /// <summary>Draws the large picture, when a preview first shows it.</summary>
    public Func<Sprite>? drawShopPicture;
    private Sprite? shopPicture;
    public Sprite? reticleShopSprite => shopPicture ??= drawShopPicture?.Invoke();

    /// <summary>Draws the glass's picture, when a sight first shows it.</summary>
    public Func<Texture>? draw;
    private Texture? drawn;
    public Texture? reticleTexture => drawn ??= draw?.Invoke();
}
