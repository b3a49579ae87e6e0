using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A list of finishes or reticles for sale and the preview of the selected one: the customisation tab, and the medal shop.</summary>
public sealed class PreviewPage : Component
{
    public ItemPreview preview = null!;
    public string tileAddress = "Customization Item Prefab";
    /// <summary>The preview's title begins with "CAMO" or "RETICLE".</summary>
    public bool prefixTitleWithKind;
    public Text priceText = null!;
    public Button buyButton = null!, camoButton = null!, reticleButton = null!;
    public SceneObject ownedUI = null!, camoHighlight = null!, reticleHighlight = null!;
    public ScrollRect list = null!;
    /// <summary>The colours of the light on the wall behind finishes and behind reticles.</summary>
    public uint finishLight, reticleLight;
    [NotCloned] private TileList<LuckyBoxContentUI> tiles = null!;
    [NotCloned] private Func<bool, IEnumerable<Collectable>> find = null!;
    [NotCloned] private Func<Collectable, string> price = null!;

    public bool showsFinishes { get; private set; } = true;
    public Collectable? selected { get; private set; }

    /// <param name="find">Lists the items for sale: finishes for true, reticles for false.</param>
    /// <param name="price">Formats an item's price for its tile and the buy button.</param>
    public void Initialize(Func<bool, IEnumerable<Collectable>> find, Func<Collectable, string> price, Action<Collectable> buy)
    {
        (this.find, this.price) = (find, price);
        tiles = new(tileAddress, list.content!);
        camoButton.OnClick(AudioManager.instance.PlayShopTab, () => ChangeCustomizationType(finishes: true));
        reticleButton.OnClick(AudioManager.instance.PlayShopTab, () => ChangeCustomizationType(finishes: false));
        buyButton.OnClick(AudioManager.instance.PlayButton1SFX, () => buy(selected!));
    }

    /// <summary>Lists finishes or reticles from the top, with the first item selected.</summary>
    public void ChangeCustomizationType(bool finishes)
    {
        showsFinishes = finishes;
        selected = null;
        list.verticalNormalizedPosition = 1;
        Refresh();
    }

    /// <summary>Updates ownership and keeps the selection.</summary>
    public void Refresh()
    {
        camoHighlight.SetActive(showsFinishes);
        reticleHighlight.SetActive(!showsFinishes);
        ShopManager.instance.stage!.LightWall(showsFinishes ? finishLight : reticleLight);
        List<Collectable> items = [.. find(showsFinishes)];
        selected = items.Find(item => item == selected) ?? items[0];
        tiles.Show(items, (tile, item) => tile.Assign(item, price(item), () =>
        {
            AudioManager.instance.PlayButton4SFX();
            UpdateShopCustomizationItemUI(item);
        }));
        UpdateShopCustomizationItemUI(selected);
    }

    /// <summary>Selects an item: frames its tile, previews it and sets up the buy button.</summary>
    private void UpdateShopCustomizationItemUI(Collectable item)
    {
        selected = item;
        HighlightCustomizationUI(item);
        preview.Show(item, prefixTitleWithKind ? $"{item.Kind} - {item.Name}" : item.Name);
        UpdateBuyCustomizationButton(item);
        ToggleCustomizationOwnedUI(item.IsOwned);
    }

    private void HighlightCustomizationUI(Collectable item) { foreach (LuckyBoxContentUI tile in tiles.Shown) tile.ToggleHighlight(tile.item == item); }

    private void UpdateBuyCustomizationButton(Collectable item)
    {
        priceText.text = item.Offer is null ? price(item) : "";
        if (!item.IsOwned) item.PreviewSprite(1); // preload for the reward screen
    }

    private void ToggleCustomizationOwnedUI(bool unlocked)
    {
        buyButton.SetActive(!unlocked);
        ownedUI.SetActive(unlocked);
    }
}
