using Tolerance.Engine.UI;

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
        ShopStage stage = ShopManager.instance.stage!;
        (itemNameText.text, itemRarityText.text) = (title, item.Rarity.Label());
        reticleImage.SetActive(item.Reticle is not null);
        if (item.Camo is { } camo) stage.ChangeShopGunObjTexture(camo.camoID, gunFrame);
        else
        {
            reticleImage.sprite = item.Reticle!.reticleShopSprite;
            stage.ShowRoom(atTable: false);
        }
    }
}
