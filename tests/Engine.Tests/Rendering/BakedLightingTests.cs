using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine.Tests.Rendering;

public class BakedLightingTests
{
    [Fact]
    public void A_bake_is_cached_on_disk_until_its_inputs_change_or_the_file_is_damaged()
    {
        using var game = new HeadlessGame();
        string folder = Directory.CreateTempSubdirectory("tolerance-light-").FullName;
        Preferences.Open(Path.Combine(folder, "preferences.json"));
        var room = new SceneObject("Room");
        var lamp = new SceneObject("Lamp", room.transform).AddComponent<Light>();
        (lamp.type, lamp.intensity, lamp.range, lamp.baked) = (LightType.Point, 5, 6, true);
        lamp.transform.localPosition = new(0, 1.5f, 0);
        var part = new Part("Room");
        part.Slab(new(0xFF808080, 0, 1), Shape.Rect(-200, -200, 400, 400), -10, 0, 0, Face.Top);
        part.Slab(new(0xFFC04040, 0, 1), Shape.Rect(-40, 0, 80, 80), -40, 40, 0);
        Mesh mesh = Mesh.FromRoom(part);

        uint[] first = Light();
        string file = Assert.Single(Files());
        byte[] cached = File.ReadAllBytes(file);
        Assert.True(first.Distinct().Count() > 20); // light and shadow
        Assert.Equal(first, Light());

        File.WriteAllBytes(file, cached[..100]);
        Assert.Equal(first, Light());
        Assert.Equal(cached, File.ReadAllBytes(file));

        lamp.transform.localPosition = new(1, 1.5f, 0);
        Assert.NotEqual(first, Light());
        Assert.Equal(2, Files().Length);
        Directory.Delete(folder, recursive: true);

        uint[] Light() => BakedLighting.Bake([mesh], room, Vector3.Zero, 0.1f).Texture.Pixels;
        string[] Files() => Directory.GetFiles(Path.Combine(folder, "light"));
    }

    [Fact]
    public void A_bright_spot_beside_a_lamp_leaves_the_rest_of_the_map_its_shades()
    {
        using var game = new HeadlessGame();
        var room = new SceneObject("Room");
        Hang(5, 6, new(0, 1.5f, 0));
        Hang(30, 0.5f, new(1.7f, 0.1f, 1.7f));
        var part = new Part("Floor");
        part.Slab(new(0xFF808080, 0, 1), Shape.Rect(-200, -200, 400, 400), -10, 0, 0, Face.Top);
        Mesh floor = Mesh.FromRoom(part);

        uint[] greens = [.. BakedLighting.Bake([floor], room, Vector3.Zero, 0.1f).Texture.Pixels
            .Select(static pixel => pixel >> 8 & 255).Where(static green => green > 0).Order()];
        Assert.InRange(greens[greens.Length / 2], 40u, 250u);

        void Hang(float intensity, float range, Vector3 place)
        {
            var lamp = new SceneObject("Lamp", room.transform).AddComponent<Light>();
            (lamp.type, lamp.intensity, lamp.range, lamp.baked) = (LightType.Point, intensity, range, true);
            lamp.transform.localPosition = place;
        }
    }
}
