using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>A hanging bulb under a tin shade, with a baked light.</summary>
internal static class Bulb
{
    private static readonly Lazy<Mesh> Shade = new(() => Props.Draw("Lamp Shade", static part =>
        part.At(0, 0, 0, () =>
        {
            part.Lathe(RoomMaterials.BlackSteel, "0,0 0,2.4 60,2.4 60,0", 8);
            part.Lathe(RoomMaterials.Green, "-78,120 -76,122 -60,88 -24,40:8 4,26:4 4,0 1,0 1,22 -26,36 -62,84 -78,118", 28);
        }, turn: 90)));

    /// <param name="y">The ceiling's height in metres.</param>
    public static void Hang(Transform room, float x, float y, float z, float strength)
    {
        var shown = Props.Put(room.sceneObject, "Lamp", Shade.Value, Props.Plain);
        shown.castShadows = false;
        var shade = shown.sceneObject;
        shade.transform.localPosition = new(x, y - 0.06f, z);
        var light = new SceneObject("Light", shade.transform).AddComponent<Light>();
        light.transform.localPosition = new(0, -0.12f, 0);
        (light.type, light.color, light.intensity, light.range, light.radius, light.baked) = (LightType.Point, Color.Hex("#FFD6A6"), strength, 9, 0.08f, true);
        Props.Emissive(shade, "Bulb", "#FFE2B8", 7, part =>
            part.At(0, -4, 0, () => part.Lathe(RoomMaterials.Glow, "-7,0 -6.8,1.1 -6.1,2.2 -5,3 -3.8,3.2 -2.4,2.9 -0.6,1.7 2,1.4 2,0", 16), turn: 90));
    }
}
