using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The large preview of a collectable, with name and rarity: a finish on the display gun, rotated by dragging, or a reticle.</summary>
public sealed class ItemPreview : Component
{
    public RectTransform gunFrame = null!;
    public SwipeDetector swipeDetector = null!;
    public Image reticleImage = null!;
    public Text itemNameText = null!, itemRarityText = null!;

    public void Show(Collectable item, string title)
    {
        (itemNameText.text, itemRarityText.text) = (title, item.Rarity.Label());
        if (item.Camo is { } camo) ShopManager.instance.stage!.ChangeShopGunObjTexture(camo.camoID);
        else ChangeReticleIMG(item.Reticle!);
        ToggleReticleContent(item.Reticle is not null);
    }

    private void ChangeReticleIMG(ReticleData reticle) => reticleImage.sprite = reticle.reticleShopSprite;

    /// <summary>Shows the reticle, or the display gun in its place.</summary>
    private void ToggleReticleContent(bool state)
    {
        reticleImage.SetActive(state);
        ShopManager.instance.stage!.ToggleShopGun(!state, gunFrame);
    }
}
