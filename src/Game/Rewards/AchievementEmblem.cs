using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>An achievement's medal. A gun's achievement shows the gun on a plain one.</summary>
public sealed class AchievementEmblem : Component
{
    public Image medal = null!, gunIcon = null!;

    /// <summary>The medal with a sign, in the metal of so many tiers.</summary>
    public static string AddressOf(string sign, int tiers) => $"Emblems/{sign} {tiers}";

    public void Show(AchievementData achievement, int tiers)
    {
        bool gun = Enum.TryParse(achievement.Icon, out GunID id);
        medal.sprite = Assets.Load<Sprite>(AddressOf(gun ? "" : achievement.Icon, tiers));
        gunIcon.SetActive(gun);
        if (gun) gunIcon.sprite = GunManager.instance.GetGunData(id)!.icon;
    }
}
