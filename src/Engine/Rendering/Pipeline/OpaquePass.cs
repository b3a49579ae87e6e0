using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Forward-shades meshes, compiling a shader variant for each combination of features. The transparent pass draws its meshes through it too.</summary>
internal sealed unsafe class OpaquePass
{
    private static readonly string[] Samplers = ["detailMaps", "environmentMap", "shadowMap", "baseMap", "glossMap", "bumpMap", "emissionMap", "lightMap"];

    /// <summary>Triangles before the first early flush, and the number of flushes after which that amount starts doubling.</summary>
    private const int FirstFlushTriangles = 16000, EqualFlushes = 3;
    private const ShaderFeatures LocalLights = ShaderFeatures.LocalLight | ShaderFeatures.MoreLocalLights,
        LightFeatures = ShaderFeatures.KeyLight | ShaderFeatures.SoftShadows | LocalLights;

    private static ShaderFeatures Softness => Graphics.shadows.Soft ? ShaderFeatures.SoftShadows : 0;
    private static ShaderFeatures MixedShadow => ShaderFeatures.MixedShadow | Softness;

    private readonly Dictionary<(Shader, ShaderFeatures), GpuProgram> programs = [];
    /// <summary>They are still being generated when the window opens, and the first picture with a mesh in it is the first to need them.</summary>
    private readonly Lazy<GpuTexture> detailMaps = new(DetailMaps.Upload);
    private readonly Vector4[] rows = new Vector4[ObjectUniforms.Rows];
    private GpuProgram? bound;
    private int pendingTriangles, flushTriangles, flushes;
    private Lighting lighting = null!; // of the current view
    private LodSelector lods;

    private readonly GpuMesh emptyMesh = new(4);

    public readonly GpuTexture White;

    public OpaquePass()
    {
        var pixel = uint.MaxValue;
        White = GpuTexture.Create2D(TextureFormat.Color, 1, 1, &pixel);
    }

    /// <summary>Draws the opaque meshes that pass the filter.</summary>
    public void Draw(ReadOnlySpan<Renderer> items, Lighting lighting, GpuTexture shadows, LodSelector lods, MsaaFilter filter)
    {
        (this.lighting, this.lods) = (lighting, lods);
        (pendingTriangles, flushTriangles, flushes) = (0, Graphics.isSoftware ? FirstFlushTriangles : int.MaxValue, 0);
        shadows.Bind(2);
        Begin();
        foreach (var item in items)
            if (item is MeshRenderer { mesh: not null, sharedMaterial: { IsTransparent: false } material } renderer
                && (filter == MsaaFilter.All || filter == MsaaFilter.Multisampled == NeedsMsaa(renderer, material))) Draw(renderer, material);
    }

    /// <summary>Software rendering shades every sample, so Medium multisamples only meshes with thin edges: not terrain, foliage or skinned meshes.</summary>
    private static bool NeedsMsaa(MeshRenderer renderer, Material material) =>
        Graphics.quality == Quality.High || !material.shader.isScenery && renderer.Pose.IsEmpty;

    /// <summary>Restores this pass's state after other draw calls.</summary>
    public void Begin()
    {
        bound = null;
        detailMaps.Value.Bind(0);
    }

    /// <summary>
    /// Compiles the variants that the scene's meshes need, in view or not, including those for a muzzle flash beside them and a shadow passing
    /// over them. Call right after the opaque meshes: drivers finish compiling at the first draw call, for the state bound then.
    /// </summary>
    public void WarmUp(int layers, MsaaFilter filter)
    {
        foreach (var item in RenderScene.Renderers)
        {
            if (item is not MeshRenderer { mesh: not null, sharedMaterial: { } material } renderer || (layers >> item.sceneObject.layer & 1) == 0) continue;
            if (filter != MsaaFilter.All && filter == MsaaFilter.Multisampled != NeedsMsaa(renderer, material)) continue;
            var mixedShadow = renderer.bakedLighting != null && lighting.KeyReaches(renderer) && lighting.Key!.mixed ? MixedShadow : 0;
            var features = BindObject(renderer, material) & ~(LocalLights | mixedShadow);
            foreach (var lights in (ReadOnlySpan<ShaderFeatures>)[ShaderFeatures.None, ShaderFeatures.LocalLight, LocalLights])
            {
                Compile(material.shader, features | lights);
                Compile(material.shader, features | lights | mixedShadow);
            }
        }

        void Compile(Shader shader, ShaderFeatures features)
        {
            if (programs.ContainsKey((shader, Relevant(shader, features)))) return;
            (bound = ProgramFor(shader, features)).Use();
            emptyMesh.DrawWithoutVertices(); // without vertex data the triangle has no area
        }
    }

    /// <summary>Fills the uniform rows and binds the textures for one object.</summary>
    private ShaderFeatures BindObject(MeshRenderer renderer, Material material)
    {
        var mesh = renderer.mesh!;
        var toWorld = renderer.transform.localToWorld;
        ObjectUniforms.WriteMatrix(toWorld, rows);
        ObjectUniforms.WritePattern(renderer, toWorld, rows.AsSpan(3));
        var features = ShaderFeatures.None;
        if (material.shader == Shader.lens) ObjectUniforms.WriteLens(material, mesh.bounds, rows.AsSpan(9));
        else features = ObjectUniforms.WriteMaterial(material, mesh.hasUv, rows.AsSpan(9));
        if (!renderer.Pose.IsEmpty) features |= ShaderFeatures.Skinned;
        if (!material.shader.isScenery) features |= WriteLight(renderer);
        if (material.shader == Shader.lens)
        {
            Bind(3, material, Material.BaseMap);
            Bind(4, material, Material.RedDotTex);
        }
        else if ((features & ShaderFeatures.Material) != 0 || material.shader == Shader.unlit || material.shader.isScenery)
        {
            Bind(3, material, Material.BaseMap);
            Bind(4, material, Material.MetallicGlossMap);
            Bind(5, material, Material.BumpMap);
            Bind(6, material, Material.EmissionMap);
        }
        return features;
    }

    public void Draw(MeshRenderer renderer, Material material)
    {
        var mesh = renderer.mesh!;
        var pose = renderer.Pose;
        var program = ProgramFor(material.shader, BindObject(renderer, material));
        if (program != bound) (bound = program).Use();
        program.Set("object", rows);
        if (!pose.IsEmpty) program.Set("bones", pose);
        if (material.shader == Shader.leaves) Gl.Disable(Gl.CullFaceMode);
        var triangles = mesh.Draw(lods.MaxError(renderer.bounds, mesh));
        if (material.shader == Shader.leaves) Gl.Enable(Gl.CullFaceMode);
        FlushEarly(triangles);
    }

    /// <summary>
    /// A software renderer rasterises only after a flush. Flushing in batches lets it fill pixels while the next vertices are transformed. Each flush has
    /// a cost, so the batches grow.
    /// </summary>
    private void FlushEarly(int triangles)
    {
        if ((pendingTriangles += triangles) < flushTriangles) return;
        (pendingTriangles, flushTriangles) = (0, ++flushes < EqualFlushes ? flushTriangles : flushTriangles * 2);
        Gl.Flush();
    }

    private ShaderFeatures WriteLight(MeshRenderer renderer)
    {
        var (environment, source) = lighting.EnvironmentFor(renderer.lightLayers);
        var lights = lighting.WriteLocalLights(renderer.bounds, renderer.lightLayers, rows.AsSpan(17));
        var features = (lights > 0 ? ShaderFeatures.LocalLight : 0) | (lights > 1 ? ShaderFeatures.MoreLocalLights : 0);
        if (lighting.KeyReaches(renderer))
        {
            // A mixed sun is already in the lightmap: only dynamic shadows remain to be subtracted.
            if (renderer.bakedLighting != null && lighting.Key!.mixed) features |= lighting.ShadowCoverage.Overlaps(renderer.bounds) ? MixedShadow : 0;
            else features |= ShaderFeatures.KeyLight | Softness;
        }
        rows[13] = new(lights, 1, renderer.bakedLighting?.Range ?? 0, source?.intensity ?? 0);
        if (renderer.bakedLighting is { } lightmap)
        {
            lightmap.Texture.Uploaded.Bind(7);
            return features | ShaderFeatures.Lightmap | (lods.ShowsDetailMap(renderer.bounds) ? ShaderFeatures.DetailMap : 0);
        }
        rows[13].Y = Lighting.WriteAmbient(renderer.bounds.Center, environment, source?.ambient ?? 0, rows.AsSpan(14));
        environment.Cube.Bind(1);
        return features;
    }

    private void Bind(int unit, Material material, string property) => (material.GetTexture(property)?.Uploaded ?? White).Bind(unit);

    /// <summary>Drops the features that a shader ignores, so that they make no variants.</summary>
    private static ShaderFeatures Relevant(Shader shader, ShaderFeatures features) =>
        shader == Shader.unlit || shader == Shader.lens || shader.isScenery ? features & ShaderFeatures.Skinned
        : (features & ShaderFeatures.Lightmap) != 0
            ? features & (LightFeatures | ShaderFeatures.Lightmap | ShaderFeatures.DetailMap | ShaderFeatures.MixedShadow)
        : shader.Source != "" ? features & (LightFeatures | ShaderFeatures.Skinned)
        : features;

    private GpuProgram ProgramFor(Shader shader, ShaderFeatures features)
    {
        features = Relevant(shader, features);
        if (programs.TryGetValue((shader, features), out var program)) return program;
        Log.Info($"Compiling shader {shader.name} ({features})");
        if (shader.isScenery)
            return programs[(shader, features)] = new("scenery.vs", "scenery.fs", Samplers, defines: shader == Shader.leaves ? "#define ALPHA_TEST\n" : "");
        var fragment = shader == Shader.unlit ? "unlit.fs" : shader == Shader.lens ? "lens.fs"
            : (features & ShaderFeatures.Lightmap) != 0 ? "lightmapped.fs" : "surface.fs";
        var defines = features.ToDefines() + (shader.Source == "" ? "" : "#define FINISH\n");
        return programs[(shader, features)] = new("surface.vs", fragment, Samplers, shader.Source, defines);
    }
}

/// <summary>Which meshes a draw covers when only some of them use MSAA.</summary>
internal enum MsaaFilter { All, Multisampled, SingleSampled }
