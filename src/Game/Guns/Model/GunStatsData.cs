namespace Tolerance.Game.Guns;

/// <summary>A gun's stats or a part's bonus. Recoil is the accuracy rating: higher is better.</summary>
public sealed class GunStatsData
{
    public float damage, recoil, range;
    /// <summary>Rounds per minute.</summary>
    public float fireRate;
    public int magazine;
    /// <summary>A fixed trait of the gun; parts don't change it.</summary>
    public bool reducedHipFireSpread;

    public GunStatsData() { }
    public GunStatsData(GunStats? entry)
    {
        if (entry is null) return;
        (damage, recoil, range, fireRate, magazine) = (entry.Damage, entry.Recoil, entry.Range, entry.FireRate, entry.Magazine);
        reducedHipFireSpread = entry.ReducedHipFireSpread;
    }

    public void Set(GunStatsData other) =>
        (damage, recoil, range, fireRate, magazine) = (other.damage, other.recoil, other.range, other.fireRate, other.magazine);

    public void Add(GunStatsData other) => Change(other, 1);
    public void Minus(GunStatsData other) => Change(other, -1);

    private void Change(GunStatsData by, int sign)
    {
        damage += sign * by.damage;
        recoil += sign * by.recoil;
        range += sign * by.range;
        fireRate += sign * by.fireRate;
        magazine += sign * by.magazine;
    }
}
