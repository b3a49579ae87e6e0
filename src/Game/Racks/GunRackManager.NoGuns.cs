using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The panel for a player who has to pick a gun but has none saved. It leads to the workshop.</summary>
public sealed partial class GunRackManager
{
    public SceneObject noGunsPanel = null!;
    public Button buildFirstGunButton = null!;

    private void UpdateNoGunsPanel() => noGunsPanel.SetActive(mode == RackMode.Browsing && pick is not null && !activeGunData.Exists(HoldsGuns));

    private static bool HoldsGuns(GunRackData rack) => rack.gunSlotDatas.Exists(static slot => slot is not null && GunSlotData.HoldsGun(slot));
}
