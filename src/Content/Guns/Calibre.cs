namespace Tolerance.Content.Guns;

/// <summary>Radius and length of a cartridge's case and of its bullet, in millimetres, and the bullet's impact impulse.</summary>
/// <param name="IsPowerful">Flash and recoil are larger.</param>
internal sealed record Calibre(float Case, float CaseLength, float Bullet, float BulletLength, float Impulse, bool IsPowerful = false)
{
    public static readonly Calibre
        Nine = new(4.95f, 19, 4.5f, 12, 4), FortyFive = new(6, 23, 5.7f, 13, 5), Magnum357 = new(4.8f, 33, 4.5f, 11, 6, IsPowerful: true),
        Magnum50 = new(6.9f, 33, 6.3f, 14, 11, IsPowerful: true), Nato556 = new(4.8f, 45, 2.85f, 20, 6), Short762 = new(5.7f, 39, 3.95f, 20, 8),
        Nato762 = new(6, 51, 3.9f, 28, 11), Rimmed762 = new(6.2f, 54, 3.95f, 27, 11, IsPowerful: true),
        Magnum300 = new(6.8f, 67, 3.9f, 30, 16, IsPowerful: true), Government = new(6.4f, 52, 5.7f, 18, 15, IsPowerful: true),
        Gauge12 = new(10.2f, 60, 9.4f, 2, 3, IsPowerful: true);
}
