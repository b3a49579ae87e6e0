using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Packs per-object shader constants: the rows of "object" in surface.vs and surface.fs.</summary>
internal static class ObjectUniforms
{
    public const int Rows = 29;

    public static void WriteMatrix(in Matrix4x4 matrix, Span<Vector4> rows)
    {
        rows[0] = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        rows[1] = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        rows[2] = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
    }

    /// <summary>Pattern space and its axes in the world: millimetres, with x along the model's forward axis.</summary>
    public static void WritePattern(MeshRenderer renderer, in Matrix4x4 matrix, Span<Vector4> rows)
    {
        var toPattern = renderer.sharedMaterial?.shader == Shader.lens ? renderer.mesh!.ToPattern : renderer.mesh!.ToPattern * renderer.patternTransform;
        WriteMatrix(toPattern, rows);
        Matrix4x4.Invert(toPattern, out var fromPattern);
        var toWorld = fromPattern * matrix;
        rows[3] = new(Vector3.Normalize(new(toWorld.M11, toWorld.M12, toWorld.M13)), 0);
        rows[4] = new(Vector3.Normalize(new(toWorld.M21, toWorld.M22, toWorld.M23)), 0);
        rows[5] = new(Vector3.Normalize(new(toWorld.M31, toWorld.M32, toWorld.M33)), 0);
    }

    /// <summary>For the sight lens shader.</summary>
    public static void WriteLens(Material material, Bounds pane, Span<Vector4> rows)
    {
        rows[0] = new(Linear(material.GetColor(Material.RedDotColor)), 1);
        // At size 1 a reflex sight's reticle is seven degrees wide, large enough to read its numbers. A scope's reticle lies on the glass, and spans it at size
        // 0.5.
        bool showsCamera = material.mainTexture != null;
        var size = material.GetFloat(Material.RedDotSize, 0.5f);
        var opacity = material.GetTexture(Material.RedDotTex) != null ? material.GetColor(Material.RedDotColor).a : 0;
        var scale = showsCamera ? (0.5f + 0.9f * size) * material.GetFloat(Material.ScopeReticleScale, 1) : size * 0.12f;
        rows[1] = new(scale, opacity, showsCamera ? 1 : 0, material.color.r);
        rows[3] = new(pane.Size.X * 500, pane.Size.Y * 500, 0, 0);
    }

    /// <returns>The shader features that the material needs.</returns>
    public static ShaderFeatures WriteMaterial(Material material, bool hasUv, Span<Vector4> rows)
    {
        bool hasBaseMap = material.mainTexture != null, hasNormalMap = material.GetTexture(Material.BumpMap) != null;
        bool hasGlossMap = material.GetTexture(Material.MetallicGlossMap) != null;
        bool isEmissive = material.IsEmissive, hasEmissionMap = material.GetTexture(Material.EmissionMap) != null;
        bool overridesSurface = hasBaseMap || hasGlossMap || material.HasProperty(Material.Metallic) || material.HasProperty(Material.Smoothness);
        rows[0] = new(Linear(material.color), material.color.a);
        rows[1] = new(overridesSurface ? material.GetFloat(Material.Metallic) : -1, material.GetFloat(Material.Smoothness, 0.5f),
            hasNormalMap ? material.GetFloat(Material.BumpScale, 1) : 0, hasGlossMap ? 1 : 0);
        rows[2] = new(isEmissive ? Linear(material.GetColor(Material.EmissionColor)) : Vector3.Zero, hasEmissionMap ? 1 : 0);
        rows[3] = new(material.mainTextureScale, material.mainTextureOffset.X, material.mainTextureOffset.Y);

        var features = ShaderFeatures.None;
        if (overridesSurface || isEmissive || hasNormalMap || material.HasProperty(Material.BaseColor)) features |= ShaderFeatures.Material;
        if (hasBaseMap) features |= ShaderFeatures.BaseMap;
        if (hasNormalMap || hasGlossMap || hasEmissionMap) features |= ShaderFeatures.ExtraMaps;
        if (hasUv && features != ShaderFeatures.None) features |= ShaderFeatures.MeshUv;
        return features;
    }

    public static Vector3 Linear(Color c) => new(c.r * c.r, c.g * c.g, c.b * c.b);
}
