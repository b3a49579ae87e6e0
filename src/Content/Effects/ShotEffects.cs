using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;

namespace Tolerance.Content.Effects;

/// <summary>
/// Muzzle flash, impact and explosion effects. Each is a template whose root <see cref="ParticleSystem"/> starts the rest; particles are emitted forward.
/// </summary>
public static class ShotEffects
{
    public const string MuzzleFlash = "Effects/Muzzle Flash", HeavyFlash = "Effects/Heavy Flash", Explosion = "Effects/Explosion",
        SuppressedShot = "Effects/Suppressed Shot", Splash = "Effects/Splash", Impact = "Effects/Impact ", Mark = "Effects/Mark ";
    public static readonly string[] Surfaces = ["Metal", "Wood", "Concrete", "Paper", "Glass", "Fruit", "Dirt"];

    private static readonly Color Fire = Color.Hex("#FFC27A"), Ember = Color.Hex("#FF7A2A"), Grey = Color.Hex("#B8B4AC");

    /// <summary>In seconds. At least two game frames, so that the flash is still rendered on a slow machine.</summary>
    private static readonly Vector2 FlashLife = new(0.036f, 0.055f);

    public static void Register()
    {
        // Thin smoke: it adds up in a burst, and whoever aims looks through it lengthwise.
        Assets.RegisterTemplate(MuzzleFlash,
            () => AddLight(Build("Muzzle Flash", Flash(1.35f), Flames(1.4f), Core(1.2f), Sparks(7, 9, 16), PowderSmoke(1, 0.08f))));
        Assets.RegisterTemplate(HeavyFlash,
            () => AddLight(Build("Heavy Flash", Flash(2.1f), Flames(2.6f), Core(1.8f), Sparks(22, 9, 20), PowderSmoke(7, 0.35f), Wisp(3, 0.2f))));
        Assets.RegisterTemplate(Explosion, () => AddLight(Build("Explosion", Fireball, Blaze, Sparks(40, 6, 22), Soot)));
        Assets.RegisterTemplate(SuppressedShot, () => Build("Suppressed Shot", PowderSmoke(3, 0.2f)));
        Assets.RegisterTemplate(Splash, () => Build("Splash", Jet, Spray));
        foreach (var surface in Surfaces)
        {
            Assets.RegisterTemplate(Impact + surface, () => Build("Impact " + surface, ImpactStyles(surface)));
            Assets.RegisterTemplate(Mark + surface, () => BuildDecal(surface));
        }
    }

    // A muzzle flash has three layers: a ragged puff about 10 cm wide, short flames ahead of it and a white core at the muzzle.
    /// <param name="scale">1 for a rifle.</param>
    private static ParticleStyle Flash(float scale) => new()
    {
        shape = SpriteShape.Flash, burst = 2, life = FlashLife, speed = new(0.6f, 1.6f), spread = 25, duration = 0.05f,
        size = new Vector2(0.045f, 0.075f) * scale, growth = 1.5f, spin = 300,
        start = Fire, end = Ember.WithAlpha(0.2f), intensity = 4, localSpace = true,
    };
    private static ParticleStyle Flames(float scale) => new()
    {
        shape = SpriteShape.Flame, burst = 4, life = FlashLife, speed = new Vector2(1, 2.6f) * scale, spread = 13,
        size = new Vector2(0.02f, 0.034f) * scale, growth = 1.5f, stretch = 2.6f, start = Fire, end = Ember.WithAlpha(0), intensity = 5, localSpace = true,
    };
    private static ParticleStyle Core(float scale) => new()
    {
        shape = SpriteShape.Glow, burst = 1, life = FlashLife, speed = new(0.2f, 0.4f), spread = 2, size = new Vector2(0.035f, 0.05f) * scale,
        start = Color.Hex("#FFE9C8"), end = Fire.WithAlpha(0.2f), intensity = 7, localSpace = true,
    };

    // An explosion starts as a brief white flash, followed by rolling fire and then smoke.
    private static readonly ParticleStyle Fireball = new()
    {
        shape = SpriteShape.Glow, burst = 5, life = new(0.08f, 0.16f), speed = new(1, 4), spread = 180, duration = 0.12f, size = new(0.7f, 1.3f),
        growth = 1.8f, start = Color.Hex("#FFE2B0"), end = Ember.WithAlpha(0), intensity = 6,
    };
    private static readonly ParticleStyle Blaze = new()
    {
        shape = SpriteShape.Smoke, burst = 22, life = new(0.25f, 0.7f), speed = new(1.5f, 6), spread = 180, size = new(0.25f, 0.6f), growth = 2.6f,
        drag = 3, gravity = -1.2f, spin = 120, start = Fire, end = Ember.WithAlpha(0), intensity = 2.6f,
    };
    private static readonly ParticleStyle Soot = new()
    {
        // Over time: a burst would hide the flash.
        shape = SpriteShape.Smoke, rate = 16 / 0.4f, duration = 0.4f, life = new(1.2f, 2.8f), speed = new(0.6f, 3), spread = 180, size = new(0.4f, 0.8f),
        growth = 3, drag = 2.2f, gravity = -0.7f, spin = 40,
        start = Color.Hex("#3A3632").WithAlpha(0.65f), end = Color.Hex("#3A3632").WithAlpha(0), additive = 0,
    };

    private static ParticleStyle Sparks(int count, float minSpeed, float maxSpeed) => new()
    {
        shape = SpriteShape.Spark, burst = count, life = new(0.08f, 0.25f), speed = new(minSpeed, maxSpeed), spread = 30, size = new(0.004f, 0.007f),
        stretch = 9,
        gravity = 6, drag = 4, start = Fire, end = Ember.WithAlpha(0), intensity = 8,
    };

    private static ParticleStyle PowderSmoke(int count, float alpha) => new()
    {
        shape = SpriteShape.Smoke, burst = count, life = new(0.25f, 0.6f), speed = new(0.5f, 3), spread = 18, size = new(0.025f, 0.06f), growth = 6,
        drag = 3.5f, gravity = -0.25f, spin = 60,
        start = Grey.WithAlpha(alpha * 0.5f), end = Grey.WithAlpha(0), additive = 0,
    };

    /// <summary>Barrel smoke that drifts up after the shot.</summary>
    private static ParticleStyle Wisp(int count, float alpha) => new()
    {
        shape = SpriteShape.Smoke, rate = count / 0.3f, duration = 0.3f, life = new(0.7f, 1.3f), speed = new(0.05f, 0.3f), spread = 40,
        size = new(0.014f, 0.026f), growth = 7, drag = 0.8f, gravity = -0.3f, spin = 50, start = Grey.WithAlpha(alpha), end = Grey.WithAlpha(0), additive = 0,
    };

    private static ParticleStyle Dust(SpriteShape sprite, Color color, float size) => new()
    {
        shape = sprite, burst = 7, life = new(0.35f, 0.9f), speed = new(0.4f, 2.2f), spread = 40, size = new(size * 0.5f, size), growth = 4, drag = 4,
        gravity = 0.3f, spin = 90, start = color.WithAlpha(0.7f), end = color.WithAlpha(0), additive = 0,
    };

    private static ParticleStyle Chips(Color color, int count) => new()
    {
        shape = SpriteShape.Splinter, burst = count, life = new(0.4f, 0.8f), speed = new(1.5f, 4), spread = 45, size = new(0.008f, 0.02f), gravity = 9.8f,
        spin = 900, start = color, end = color, additive = 0,
    };

    // A shot into water: a narrow white column, and drops that fly aside.
    private static readonly ParticleStyle Jet = new()
    {
        shape = SpriteShape.Dust, burst = 26, life = new(0.35f, 0.75f), speed = new(0.3f, 4), spread = 8, size = new(0.07f, 0.13f), growth = 2.2f,
        gravity = 9.8f, spin = 60, start = Color.Hex("#DCE4E2").WithAlpha(0.8f), end = Color.Hex("#DCE4E2").WithAlpha(0), additive = 0,
    };
    private static readonly ParticleStyle Spray = new()
    {
        shape = SpriteShape.Glow, burst = 24, life = new(0.4f, 0.7f), speed = new(1.4f, 3.6f), spread = 36, size = new(0.02f, 0.05f), gravity = 9.8f,
        start = Color.Hex("#E6EEEC").WithAlpha(0.9f), end = Color.Hex("#E6EEEC").WithAlpha(0.3f), additive = 0,
    };

    private static ParticleStyle[] ImpactStyles(string surface) => surface switch
    {
        "Metal" => [Sparks(14, 3, 9), Dust(SpriteShape.SmokeThin, Grey, 0.04f)],
        "Wood" => [Chips(Color.Hex("#B08A5A"), 9), Dust(SpriteShape.Dust, Color.Hex("#A58A66"), 0.05f)],
        "Concrete" => [Chips(Color.Hex("#8C8B86"), 8), Dust(SpriteShape.Dust, Color.Hex("#A6A49C"), 0.08f)],
        "Paper" => [Chips(Color.Hex("#E4E2DA"), 5)],
        "Glass" => [Chips(Color.Hex("#D6ECF2"), 14)],
        "Fruit" => [Chips(Color.Hex("#C8372F"), 14), Dust(SpriteShape.Dust, Color.Hex("#C8574A"), 0.06f)],
        _ => [Chips(Color.Hex("#5B4630"), 8), Dust(SpriteShape.Dust, Color.Hex("#7A6248"), 0.1f)],
    };

    private static SceneObject Build(string name, params ParticleStyle[] styles)
    {
        var root = new SceneObject(name);
        root.AddComponent<ParticleSystem>().style = styles[0];
        foreach (var style in styles.AsSpan(1)) new SceneObject(style.shape.ToString(), root.transform).AddComponent<ParticleSystem>().style = style;
        return root;
    }

    /// <summary>Adds a point light to the flash.</summary>
    private static SceneObject AddLight(SceneObject flash)
    {
        var light = new SceneObject("Fire", flash.transform).AddComponent<Light>();
        light.transform.localPosition = new(0, 0, 0.1f);
        (light.color, light.intensity, light.range, light.enabled) = (Fire, 1.5f, 3.8f, false);
        light.lightLayers &= ~GunsmithWall.LightLayer;
        flash.GetComponent<ParticleSystem>()!.light = light;
        return flash;
    }

    private static SceneObject BuildDecal(string surface)
    {
        var mark = new SceneObject("Mark " + surface).AddComponent<DecalRenderer>();
        (mark.shape, mark.size, mark.color) = surface switch
        {
            "Metal" => (SpriteShape.Hole, 0.035f, Color.Hex("#B4B6B8")),
            "Wood" => (SpriteShape.HoleWood, 0.05f, Color.Hex("#C8A274")),
            "Concrete" => (SpriteShape.Hole, 0.07f, Color.Hex("#A8A69E")),
            "Glass" => (SpriteShape.Crack, 0.14f, Color.Hex("#E6F2F6")),
            "Paper" => (SpriteShape.Hole, 0.03f, Color.Hex("#E4E0D2")),
            "Fruit" => (SpriteShape.Hole, 0.05f, Color.Hex("#8E2A22")),
            _ => (SpriteShape.Scorch, 0.06f, Color.Hex("#40352A")),
        };
        return mark.sceneObject;
    }
}
