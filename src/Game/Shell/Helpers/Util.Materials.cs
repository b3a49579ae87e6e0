using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Material helpers: finishes, colours and reticles.</summary>
public static partial class Util
{
    /// <summary>Sets a texture on all of a renderer's material instances.</summary>
    public static void ChangeTexture(Renderer? renderer, string name, Texture? texture)
    {
        if (renderer is null) return;
        foreach (Material material in renderer.materials) material.SetTexture(name, texture);
    }

    public static void ChangeColor(Renderer? renderer, string name, Color color)
    {
        if (renderer is null) return;
        foreach (Material material in renderer.materials) material.SetColor(name, color);
    }

    /// <summary>Applies a finish to a part.</summary>
    /// <param name="_matKey">The part's material key in the gun's default finish.</param>
    public static void ChangeMat(Renderer renderer, CamoData camo, string _matKey, GunID _gunID)
    {
        Material below = camo is { type: CAMO_TYPE.SHADER, shaderMat: { } living } ? living
            : GunManager.instance.GetCamo(CamoID.DEFAULT, _gunID)!.matDict[_matKey].material;
        Material[] materials = Array.ConvertAll(renderer.sharedMaterials, _ => new Material(below));
        if (camo.type != CAMO_TYPE.SHADER) foreach (Material material in materials) Paint(material, camo);
        renderer.materials = materials;
    }

    private static void Paint(Material material, CamoData camo)
    {
        if (camo.camoID != CamoID.DEFAULT && camo.paint(0) is { } maps)
        {
            material.SetTexture(Material.BaseMap, maps.baseMap);
            material.SetTexture(Material.MetallicGlossMap, maps.metallicMap);
            material.SetFloat(Material.Smoothness, camo.smoothness);
            material.SetTexture(Material.BumpMap, maps.normalMap);
            material.SetFloat(Material.BumpScale, maps.normalMap is null ? 1 : camo.normalMapIntensity);
            Switch(material, "_NORMALMAP", maps.normalMap is not null);
            Switch(material, "_EMISSION", maps.emissionMap is not null);
            if (maps.emissionMap is not null)
            {
                material.SetTexture(Material.EmissionMap, maps.emissionMap);
                material.SetColor(Material.EmissionColor, camo.emissionColor);
            }
        }
        material.mainTextureScale = camo.tiling;
        material.mainTextureOffset = camo.offset;
    }

    /// <summary>A copy that glows evenly, also under a finish that has no emission or a pattern of its own.</summary>
    public static Material WithGlow(Material original, Color glow)
    {
        var copy = new Material(original);
        copy.EnableKeyword("_EMISSION");
        copy.SetTexture(Material.EmissionMap, null);
        copy.SetColor(Material.EmissionColor, glow);
        return copy;
    }

    /// <summary>Shows a reticle on a sight's lens.</summary>
    /// <param name="colorHex">RRGGBB, with or without "#".</param>
    public static void ChangeReticle(Renderer? lens, ReticleID reticle, string colorHex, float size)
    {
        if (lens is null || !GunManager.Exists) return;
        // Red-dot reticles are designed for a small window and would look too thick at full size in a scope.
        const float redDotInScope = 0.5f;
        ReticleData? data = GunManager.instance.GetReticle(reticle);
        ChangeTexture(lens, Material.RedDotTex, data?.reticleTexture);
        ChangeColor(lens, Material.RedDotColor, ParseColor(colorHex));
        foreach (Material material in lens.materials)
        {
            material.SetFloat(Material.RedDotSize, size);
            material.SetFloat(Material.ScopeReticleScale, data?.type == ReticleType.RED_DOT ? redDotInScope : 1);
        }
    }

    /// <summary>Parses RRGGBB, with or without "#". Invalid text gives a transparent colour.</summary>
    public static Color ParseColor(string? hex) => Color.TryParse(hex, out Color color) ? color : Color.clear;

    private static void Switch(Material material, string keyword, bool on)
    {
        if (on) material.EnableKeyword(keyword); else material.DisableKeyword(keyword);
    }
}
