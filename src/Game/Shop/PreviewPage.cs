using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// A list of finishes or reticles and the chosen one in large: a finish on the player's own gun, which turns under his finger. The shop sells
/// from it for gold and cash, and once more for medals.
/// </summary>
public sealed class PreviewPage : Component
{
    public RectTransform gunFrame = null!;
    public SwipeDetector swipeDetector = null!;
    public Text itemNameText = null!, itemRarityText = null!, priceText = null!;
    public Button buyButton = null!, camoButton = null!, reticleButton = null!;
    public SceneObject ownedUI = null!, camoHighlight = null!, reticleHighlight = null!;
    public Image reticleImage = null!;
    public ScrollRect list = null!;
    [NotCloned] private TileList<LuckyBoxContentUI> tiles = null!;
    [NotCloned] private Func<bool, IEnumerable<Collectable>> find = null!;
    [NotCloned] private Func<Collectable, string> price = null!;
    [NotCloned] private ShopStage? stage;
    [NotCloned] private GunBuild ownGun = null!;

    public bool showsFinishes { get; private set; } = true;
    public Collectable? selected { get; private set; }

    /// <param name="find">What is for sale: finishes or reticles.</param>
    /// <param name="price">What an item's tile and the button say that it costs.</param>
    public void Initialize(Func<bool, IEnumerable<Collectable>> find, Func<Collectable, string> price, Action<Collectable> buy)
    {
        (this.find, this.price) = (find, price);
        tiles = new("Customization Item Prefab", list.content!);
        camoButton.onClick.AddListener(() => Change(true));
        reticleButton.onClick.AddListener(() => Change(false));
        buyButton.OnClick(AudioManager.instance.PlayButton1SFX, () => buy(selected!));

        void Change(bool finishes)
        {
            AudioManager.instance.PlayShopTab();
            List(finishes);
        }
    }

    /// <summary>A visit begins with the commonest finish.</summary>
    public void Open(ShopStage stage)
    {
        (this.stage, ownGun) = (stage, PlayersGun());
        List(finishes: true);
    }

    public void List(bool finishes)
    {
        showsFinishes = finishes;
        selected = null;
        list.verticalNormalizedPosition = 1;
        Refresh();
    }

    /// <summary>Shows what has been bought meanwhile. The chosen item stays chosen.</summary>
    public void Refresh()
    {
        if (stage is null) return;
        camoHighlight.SetActive(showsFinishes);
        reticleHighlight.SetActive(!showsFinishes);
        List<Collectable> items = [.. find(showsFinishes).OrderBy(static item => item.Rarity)];
        selected = items.Find(item => item == selected) ?? items[0];
        tiles.Show(items, (tile, item) => tile.Assign(item, price(item), () => { AudioManager.instance.PlayButton4SFX(); Select(item); }));
        Select(selected);
    }

    private void Select(Collectable item)
    {
        selected = item;
        foreach (LuckyBoxContentUI tile in tiles.Shown) tile.highlightIMG.SetActive(tile.item == item);
        (itemNameText.text, itemRarityText.text, priceText.text) = (item.Name, item.Rarity.Label(), price(item));
        if (!item.IsOwned) item.Picture(1); // drawn before it is bought
        buyButton.SetActive(!item.IsOwned);
        ownedUI.SetActive(item.IsOwned);
        reticleImage.SetActive(item.Reticle is not null);
        if (item.Reticle is { } reticle) { reticleImage.sprite = reticle.reticleShopSprite; stage!.ShowRoom(atTable: false); }
        else stage!.ShowGun(Wearing(ownGun, item.Camo!.camoID), gunFrame);
    }

    /// <summary>The gun on the menu's bench, else the best one he has.</summary>
    private static GunBuild PlayersGun() => MainMenuManager.instance.menuGunSlotDisplay?.build
        ?? GunBuild.AsNew(GunManager.instance.allGunsData.MaxBy(static gun => gun.gunLevel * 100 + gun.itemCount)!.gunID);

    /// <summary>A build with all its parts in one finish.</summary>
    public static GunBuild Wearing(GunBuild gun, CamoID finish)
    {
        foreach (PART_CATEGORY part in Enum.GetValues<PART_CATEGORY>()) gun = gun.With(part, gun[part].Finished(-1, _ => new(finish)));
        return gun;
    }
}
