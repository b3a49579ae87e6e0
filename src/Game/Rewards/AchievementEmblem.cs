using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>An achievement's medal. Gun achievements show the gun's icon on a blank one.</summary>
public sealed class AchievementEmblem : Component
{
    public Image medal = null!, gunIcon = null!;

    /// <summary>The asset address of a medal; the tier count selects its metal.</summary>
    public static string AddressOf(string symbol, int tiers) => $"Emblems/{symbol} {tiers}";

    public void Show(AchievementData achievement, int tiers)
    {
        bool gun = Enum.TryParse(achievement.Icon, out GunID id);
        medal.sprite = Assets.Load<Sprite>(AddressOf(gun ? "" : achievement.Icon, tiers));
        gunIcon.SetActive(gun);
        if (gun) gunIcon.sprite = GunManager.instance.GetGunData(id)!.icon;
    }
}
