using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>A reticle. Its images are generated on first use.</summary>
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

    /// <summary>Generates the list icon.</summary>
    public Func<Sprite>? drawIcon;
    private Sprite? icon;
    public Sprite? reticleIconSprite => icon ??= drawIcon?.Invoke();
    /// <summary>Generates the large preview image.</summary>
    public Func<Sprite>? drawShopSprite;
    private Sprite? shopSprite;
    public Sprite? reticleShopSprite => shopSprite ??= drawShopSprite?.Invoke();

    /// <summary>Generates the lens texture.</summary>
    public Func<Texture>? draw;
    private Texture? texture;
    public Texture? reticleTexture => texture ??= draw?.Invoke();
}
