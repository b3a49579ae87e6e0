using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The panel for a player who has to pick a gun but has none saved. Offers the workshop or, where allowed, a stock gun.</summary>
public sealed partial class GunRackManager
{
    public SceneObject noGunsPanel = null!;
    public Text noGunsText = null!;
    public Button buildFirstGunButton = null!, takeStockGunButton = null!;
    private GunReferenceData? stockGun;

    private void BindNoGunsPanel()
    {
        buildFirstGunButton.OnClick(AudioManager.instance.PlayButton1SFX, () => WorkshopManager.instance.OnOpenWorkshop());
        takeStockGunButton.OnClick(AudioManager.instance.PlayHighlightGun, TakeStockGun);
    }

    private void UpdateNoGunsPanel()
    {
        bool bare = mode == RackMode.Browsing && pick is not null && !activeGunData.Exists(HoldsGuns);
        noGunsPanel.SetActive(bare);
        if (!bare) return;
        stockGun = pick!.Plain is null ? null : GunManager.instance.allGunsData.Where(static gun => gun.unlocked).MaxBy(static gun => gun.gunLevel);
        takeStockGunButton.SetActive(stockGun is not null);
        noGunsText.text = stockGun is null ? "Build a gun in the workshop and save it to a rack."
            : "Build a gun in the workshop and save it to a rack, or take a stock gun.";
        if (stockGun is not null) Widgets.LabelOf(takeStockGunButton).text = $"Take the {NameOf(stockGun.gunID)}";
    }

    private void TakeStockGun()
    {
        GunBuild plain = GunManager.instance.ChosenBuild = GunBuild.Default(stockGun!.gunID);
        pick!.Plain!(plain.Save(-1));
    }

    private static bool HoldsGuns(GunRackData rack) => rack.gunSlotDatas.Exists(static slot => slot is not null && GunSlotData.HoldsGun(slot));
}
