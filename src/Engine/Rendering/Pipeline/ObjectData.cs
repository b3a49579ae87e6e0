using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>What the surface shader wants to know about one thing; the rows are those of "object" in surface.vs and surface.fs.</summary>
internal static class ObjectData
{
    public const int Rows = 29;

    public static void WritePlace(in Matrix4x4 place, Span<Vector4> rows)
    {
        rows[0] = new(place.M11, place.M21, place.M31, place.M41);
        rows[1] = new(place.M12, place.M22, place.M32, place.M42);
        rows[2] = new(place.M13, place.M23, place.M33, place.M43);
    }

    /// <summary>The frame in which patterns lie: millimetres, x along the barrel, as the parts were drawn.</summary>
    public static void WritePattern(MeshRenderer renderer, in Matrix4x4 place, Span<Vector4> rows)
    {
        var toPattern = renderer.sharedMaterial?.shader == Shader.lens ? renderer.mesh!.ToPattern : renderer.mesh!.ToPattern * renderer.patternPlace;
        WritePlace(toPattern, rows);
        Matrix4x4.Invert(toPattern, out var back);
        var toWorld = back * place;
        rows[3] = new(Vector3.Normalize(new(toWorld.M11, toWorld.M12, toWorld.M13)), 0);
        rows[4] = new(Vector3.Normalize(new(toWorld.M21, toWorld.M22, toWorld.M23)), 0);
        rows[5] = new(Vector3.Normalize(new(toWorld.M31, toWorld.M32, toWorld.M33)), 0);
    }

    /// <summary>For sight glass.</summary>
    public static void WriteLens(Material material, Bounds pane, Span<Vector4> rows)
    {
        rows[0] = new(Linear(material.GetColor(Material.RedDotColor)), 1);
        // At size 1 the reticle's picture is seven degrees wide: a good part of the glass, so that figures can be read.
        // In a scope it is drawn on the glass, and reaches from rim to rim at middle size.
        bool scope = material.mainTexture != null;
        var size = material.GetFloat(Material.RedDotSize, 0.5f);
        var shown = material.GetTexture(Material.RedDotTex) != null ? material.GetColor(Material.RedDotColor).a : 0;
        rows[1] = new(scope ? (0.5f + 0.9f * size) * material.GetFloat(Material.ScopeReticleScale, 1) : size * 0.12f, shown, scope ? 1 : 0, material.color.r);
        rows[3] = new(pane.Size.X * 500, pane.Size.Y * 500, 0, 0);
    }

    /// <returns>What the shader has to do for this material.</returns>
    public static Features WriteMaterial(Material material, bool mapped, Span<Vector4> rows)
    {
        bool picture = material.mainTexture != null, bump = material.GetTexture(Material.BumpMap) != null;
        bool gloss = material.GetTexture(Material.MetallicGlossMap) != null, glowing = material.IsEmissive;
        bool ownSurface = picture || gloss || material.HasProperty(Material.Metallic) || material.HasProperty(Material.Smoothness);
        rows[0] = new(Linear(material.color), material.color.a);
        rows[1] = new(ownSurface ? material.GetFloat(Material.Metallic) : -1, material.GetFloat(Material.Smoothness, 0.5f),
            bump ? material.GetFloat(Material.BumpScale, 1) : 0, gloss ? 1 : 0);
        rows[2] = new(glowing ? Linear(material.GetColor(Material.EmissionColor)) : Vector3.Zero, 0);
        rows[3] = new(material.mainTextureScale, material.mainTextureOffset.X, material.mainTextureOffset.Y);

        var features = Features.None;
        if (ownSurface || glowing || bump || material.HasProperty(Material.BaseColor)) features |= Features.Paint;
        if (picture) features |= Features.BaseMap;
        if (bump || gloss || material.GetTexture(Material.EmissionMap) != null) features |= Features.MoreMaps;
        if (mapped && features != Features.None) features |= Features.Mapped;
        return features;
    }

    public static Vector3 Linear(Color c) => new(c.r * c.r, c.g * c.g, c.b * c.b);
}
