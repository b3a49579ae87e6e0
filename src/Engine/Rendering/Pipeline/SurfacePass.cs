/*
 * Draws lit, unlit and lens meshes, choosing a compiled program for each by its shader and the
 * features that its light and material call for. Draw over a span keeps the picture's lighting and
 * detail scale, then hands each solid mesh to the single-mesh Draw, which reads both, so the span
 * version must have run first. One shared array carries a mesh's data to its program and is
 * written over for the next. Programs are compiled on first need, and each compilation queues a
 * likely successor for PrepareOne.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws meshes under light.</summary>
internal sealed unsafe class SurfacePass
{
    /// <summary>
    /// A name's index is its texture slot: details is 0, shadowMap 2, lightMap 7. The numbers
    /// passed to Bind in this class rely on this order.
    /// </summary>
    private static readonly string[] Pictures = ["details", "studioPicture", "shadowMap", "baseMap", "glossMap", "bumpMap", "emissionMap", "lightMap"];

    private const Features LightFeatures = Features.Key | Features.SoftShadows | Features.Lamps | Features.MoreLamps;

    private readonly Dictionary<(Shader, Features), GpuProgram> programs = [];
    private readonly GpuTexture details = Reliefs.Make();
    /// <summary>
    /// Rows 0 to 2 hold the place, the pattern starts at 3, lens or material at 9, lamp count and
    /// strengths are in 13, ambient light starts at 14 and lamps at 17.
    /// </summary>
    private readonly Vector4[] rows = new Vector4[ObjectData.Rows];
    private GpuProgram? used;
    private Lighting lighting = null!; // of the present picture
    private DetailScale scale;

    private readonly Queue<(Shader, Features)> later = new();
    private readonly GpuTarget trial = GpuTarget.Make(PixelKind.Light, 8, 8, depth: true);
    private readonly GpuMesh nothing = new(4);

    public readonly GpuTexture White;

    public SurfacePass()
    {
        var pixel = uint.MaxValue;
        White = GpuTexture.Flat(PixelKind.Color, 1, 1, &pixel);
    }

    /// <summary>Draws everything solid.</summary>
    public void Draw(ReadOnlySpan<Renderer> items, Lighting lighting, GpuTexture shadows, DetailScale scale)
    {
        (this.lighting, this.scale) = (lighting, scale);
        shadows.Bind(2);
        Begin();
        foreach (var item in items)
            if (item is MeshRenderer { mesh: not null, sharedMaterial: { SeeThrough: false } material } renderer) Draw(renderer, material);
    }

    /// <summary>To call when other things were drawn since the last mesh.</summary>
    public void Begin()
    {
        // Forgetting the program makes the next mesh call Use again, even if it needs the same
        // one. Slot 0 is bound again because sprites and UI put their own pictures there.
        used = null;
        details.Bind(0);
    }

    public void Draw(MeshRenderer renderer, Material material)
    {
        var mesh = renderer.mesh!;
        var place = renderer.transform.localToWorld;
        ObjectData.WritePlace(place, rows);
        ObjectData.WritePattern(renderer, place, rows.AsSpan(3));
        var features = Features.None;
        if (material.shader == Shader.lens) ObjectData.WriteLens(material, mesh.bounds, rows.AsSpan(9));
        else features = ObjectData.WriteMaterial(material, mesh.mapped, rows.AsSpan(9));
        features |= WriteLight(renderer);
        if (material.shader == Shader.lens)
        {
            Bind(3, material, Material.BaseMap);
            Bind(4, material, Material.RedDotTex);
        }
        else if ((features & Features.Paint) != 0 || material.shader == Shader.unlit)
        {
            Bind(3, material, Material.BaseMap);
            Bind(4, material, Material.MetallicGlossMap);
            Bind(5, material, Material.BumpMap);
            Bind(6, material, Material.EmissionMap);
        }
        var program = ProgramFor(material.shader, features);
        if (program != used) (used = program).Use();
        program.Set("object", rows);
        mesh.Draw(scale.Allowed(renderer.bounds));
    }

    /// <summary>Compiles a program that will be wanted soon, to call in an idle frame: drivers do most of that work at the first drawing.</summary>
    public void PrepareOne()
    {
        // An entry that was compiled in the meantime is dropped, and uses up this call. That also
        // ends the ring: the third lamp variant queues the first, which exists by then.
        if (!later.TryDequeue(out var wanted) || programs.ContainsKey(wanted)) return;
        // This leaves another program and target bound without updating the used field, so Begin
        // must run before the next mesh.
        ProgramFor(wanted.Item1, wanted.Item2).Use();
        trial.Bind();
        Gl.Enable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        nothing.DrawFull();
    }

    private Features WriteLight(MeshRenderer renderer)
    {
        var (surroundings, studio) = lighting.StudioFor(renderer.lightLayers);
        var lamps = lighting.Write(renderer.bounds, renderer.lightLayers, rows.AsSpan(17));
        // Three lamps set both Lamps and MoreLamps, one sets only Lamps. Soft shadows need high
        // quality as well as a key light that reaches the mesh.
        var features = (lamps > 0 ? Features.Lamps : 0) | (lamps > 1 ? Features.MoreLamps : 0) | (!lighting.KeyReaches(renderer) ? 0 : Graphics.quality == Quality.High ? Features.Key | Features.SoftShadows : Features.Key);
        rows[13] = new(lamps, 0, renderer.roomLight?.Brightest ?? 0, studio?.intensity ?? 0);
        // A mesh with room light returns early: its picture goes to slot 7, while the ambient rows
        // and slot 1 keep what the last mesh left there.
        if (renderer.roomLight is { } room)
        {
            room.Picture.OnCard.Bind(7);
            return features | Features.Room | (scale.ShowsRelief(renderer.bounds) ? Features.Relief : 0);
        }
        Lighting.WriteAmbient(renderer.bounds.Center, surroundings, studio?.ambient ?? 0, rows.AsSpan(14));
        surroundings.Cube.Bind(1);
        return features;
    }

    private void Bind(int slot, Material material, string property) => (material.GetTexture(property)?.OnCard ?? White).Bind(slot);

    private GpuProgram ProgramFor(Shader shader, Features features)
    {
        // Features that the chosen program ignores are removed before the lookup, so that they
        // don't cause duplicates: an unlit mesh near two lamps shares its program with one in the
        // dark.
        if (shader == Shader.unlit || shader == Shader.lens) features = Features.None;
        else if ((features & Features.Room) != 0) features &= LightFeatures | Features.Room | Features.Relief;
        else if (shader.Source != "") features &= LightFeatures;
        if (programs.TryGetValue((shader, features), out var program)) return program;
        // Sooner or later a shot will flash beside it, or has just done so: none, one and several lamps follow each other in a ring.
        var lamps = (features & Features.MoreLamps) != 0 ? Features.None : (features & Features.Lamps) != 0 ? Features.Lamps | Features.MoreLamps : Features.Lamps;
        if (shader != Shader.unlit && shader != Shader.lens) later.Enqueue((shader, features & ~(Features.Lamps | Features.MoreLamps) | lamps));
        var fragment = shader == Shader.unlit ? "unlit.fs" : shader == Shader.lens ? "lens.fs" : (features & Features.Room) != 0 ? "room.fs" : "surface.fs";
        return programs[(shader, features)] = new("surface.vs", fragment, Pictures, shader.Source, features.ToDefines() + (shader.Source == "" ? "" : "#define FINISH\n"));
    }
}
