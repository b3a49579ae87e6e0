namespace Tolerance.Content.Guns;

/// <summary>A cartridge: what it looks like, how hard it hits and how loud it is.</summary>
/// <param name="Case">Radius of the case in mm, as all lengths here.</param>
/// <param name="Bullet">Radius of the bullet.</param>
/// <param name="BulletLength">As much of the bullet as the case leaves visible.</param>
/// <param name="Impulse">What the bullet gives to what it hits.</param>
/// <param name="Powder">In grams.</param>
/// <param name="Speed">The bullet's, in m/s, as it is heard: how fast it flies in the game is up to the gun.</param>
/// <param name="IsPowerful">Flash and recoil are larger.</param>
public sealed record Calibre(float Case, float CaseLength, float Bullet, float BulletLength, float Impulse, float Powder, float Speed, bool IsPowerful = false)
{
    public static readonly Calibre
        Nine = new(4.9f, 19, 4.5f, 10, 4, 0.4f, 370),
        FortyFive = new(6, 23, 5.7f, 9, 5, 0.42f, 260),
        Magnum357 = new(4.8f, 33, 4.5f, 6, 6, 1, 430, IsPowerful: true),
        Magnum50 = new(6.9f, 33, 6.35f, 10, 11, 2.1f, 450, IsPowerful: true),
        Nato556 = new(4.8f, 45, 2.8f, 13, 6, 1.7f, 930),
        Blackout = new(4.8f, 35, 3.8f, 20, 6, 1.15f, 660),
        Short762 = new(5.6f, 39, 3.8f, 17, 8, 1.6f, 720),
        Nato762 = new(6, 51, 3.8f, 19, 11, 2.9f, 820),
        Rimmed762 = new(6.2f, 54, 3.8f, 21, 11, 3.1f, 830, IsPowerful: true),
        Magnum300 = new(6.6f, 67, 3.8f, 20, 16, 4.7f, 880, IsPowerful: true),
        Government = new(6.4f, 52, 5.8f, 14, 15, 3.5f, 560, IsPowerful: true),
        Gauge12 = new(10.2f, 70, 9.25f, 2, 3, 2.2f, 400, IsPowerful: true);
}
