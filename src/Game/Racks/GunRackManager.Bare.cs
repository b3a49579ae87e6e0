/*
 * Decides whether the panel shows and which stock gun it offers. ShowBareWall works both out from
 * the current pick and the saved racks, and keeps the gun in plainGun for TakePlainGun, which
 * passes its saved form to the pick's callback.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The panel for a player who has to pick a gun but has none saved. Offers the workshop or, where allowed, a stock gun.</summary>
public sealed partial class GunRackManager
{
    public SceneObject bareWallPanel = null!;
    public Text bareWallText = null!;
    public Button buildFirstGunButton = null!, takePlainGunButton = null!;
    private GunReferenceData? plainGun;

    private void BindBareWall()
    {
        buildFirstGunButton.OnClick(AudioManager.instance.PlayButton1SFX, () => WorkshopManager.instance.OnOpenWorkshop());
        takePlainGunButton.OnClick(AudioManager.instance.PlayHighlightGun, TakePlainGun);
    }

    private void ShowBareWall()
    {
        bool bare = use == RackUse.Browsing && pick is not null && !activeGunData.Exists(HoldsGuns);
        bareWallPanel.SetActive(bare);
        if (!bare) return;
        // The unlocked gun with the highest gunLevel, the first one on a tie. Null, which hides
        // the button, if the pick takes no stock gun or none is unlocked.
        plainGun = pick!.Plain is null ? null : GunManager.instance.allGunsData.Where(static gun => gun.unlocked).MaxBy(static gun => gun.gunLevel);
        takePlainGunButton.SetActive(plainGun is not null);
        bareWallText.text = plainGun is null ? "Build a gun in the workshop and save it to a rack."
            : "Build a gun in the workshop and save it to a rack, or take a stock gun.";
        if (plainGun is not null) Widgets.LabelOf(takePlainGunButton).text = $"Take the {NameOf(plainGun.gunID)}";
    }

    /// <summary>
    /// Relies on ShowBareWall, which shows the button only if it found both pick.Plain and a gun.
    /// </summary>
    private void TakePlainGun()
    {
        GunBuild plain = GunManager.instance.ChosenBuild = GunBuild.AsNew(plainGun!.gunID);
        pick!.Plain!(plain.Save(-1));
    }

    /// <summary>
    /// A slot entry can be null, so that is tested first.
    /// </summary>
    private static bool HoldsGuns(GunRackData rack) => rack.gunSlotDatas.Exists(static slot => slot is not null && GunSlotData.HoldsGun(slot));
}
