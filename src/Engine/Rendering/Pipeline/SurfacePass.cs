using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws surfaces under light.</summary>
internal sealed class SurfacePass
{
    private static readonly string[] Pictures = ["details", "studioPicture", "shadowMap", "baseMap", "glossMap", "bumpMap", "emissionMap", "lightMap"];

    private readonly Dictionary<(Shader, Features), GpuProgram> programs = [];
    private readonly GpuTexture details = Reliefs.Make();

    public readonly GpuTexture White;

    public unsafe SurfacePass()
    {
        var pixel = uint.MaxValue;
        White = GpuTexture.Flat(PixelKind.Color, 1, 1, &pixel);
    }

    public void Draw(ReadOnlySpan<Renderer> items, Lighting lighting, GpuTexture shadows)
    {
        details.Bind(0);
        shadows.Bind(2);
        Span<Vector4> rows = stackalloc Vector4[ObjectData.Rows];
        GpuProgram? used = null;
        foreach (var item in items)
        {
            if (item is not MeshRenderer { mesh: { } mesh, sharedMaterial: { } material } renderer) continue;
            var place = renderer.transform.localToWorld;
            ObjectData.WritePlace(place, rows);
            ObjectData.WritePattern(renderer, place, rows[3..]);
            var features = ObjectData.WriteMaterial(material, mesh.mapped, rows[9..]);
            var (surroundings, studio) = lighting.StudioFor(renderer.lightLayers);
            var lamps = lighting.Write(renderer.bounds, renderer.lightLayers, rows[17..]);
            if (lamps > 0) features |= Features.Lamps;
            if (lighting.KeyReaches(renderer)) features |= Features.Key;
            rows[13] = new(lamps, 0, renderer.roomLight?.Brightest ?? 0, studio?.intensity ?? 0);
            if (renderer.roomLight is { } room)
            {
                features |= Features.Room;
                room.Picture.OnCard.Bind(7);
            }
            else
            {
                Lighting.WriteAmbient(renderer.bounds.Center, surroundings, studio?.ambient ?? 0, rows[14..]);
                surroundings.Cube.Bind(1);
            }
            if ((features & Features.Paint) != 0 || material.shader == Shader.unlit)
            {
                Bind(3, material, Material.BaseMap);
                Bind(4, material, Material.MetallicGlossMap);
                Bind(5, material, Material.BumpMap);
                Bind(6, material, Material.EmissionMap);
            }
            var program = ProgramFor(material.shader, features);
            if (program != used) (used = program).Use();
            program.Set("object", rows);
            mesh.Draw();
        }
    }

    private void Bind(int slot, Material material, string property) => (material.GetTexture(property)?.OnCard ?? White).Bind(slot);

    private GpuProgram ProgramFor(Shader shader, Features features)
    {
        if (shader == Shader.unlit) features = Features.None;
        else if ((features & Features.Room) != 0) features &= Features.Room | Features.Key | Features.Lamps;
        else if (shader.Source != "") features &= ~(Features.Paint | Features.BaseMap | Features.MoreMaps | Features.Mapped);
        if (programs.TryGetValue((shader, features), out var program)) return program;
        var fragment = shader == Shader.unlit ? "unlit.fs" : (features & Features.Room) != 0 ? "room.fs" : "surface.fs";
        return programs[(shader, features)] = new("surface.vs", fragment, Pictures, shader.Source, features.ToDefines() + (shader.Source == "" ? "" : "#define FINISH\n"));
    }
}
