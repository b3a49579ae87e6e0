using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>A finish's texture maps.</summary>
public sealed record CamoMaps(Texture baseMap, Texture? metallicMap, Texture? normalMap, Texture? emissionMap);

/// <summary>A finish. Its textures are generated on first use.</summary>
public sealed class CamoData : IAsset
{
    public string camoName = "";
    public CamoID camoID = CamoID.UNASIGNED;
    public CAMO_TYPE type;
    public RARITY rarity;
    public ItemUnlockMethod itemUnlockMethod = ItemUnlockMethod.LUCKY_BOX;
    public int unlockPrice, unlocksAtLevel;
    public string unavailableReason = "", iapPackage = "";
    /// <summary>The featured offer that sells it, if one does.</summary>
    public string? offer;

    /// <summary>Generates the icon on first use.</summary>
    public Func<Sprite>? drawIcon;
    private Sprite? icon;
    public Sprite? camoIconSprite => icon ??= drawIcon?.Invoke();
    /// <summary>Generates the large image for the shop and rewards on first use.</summary>
    public Func<Sprite>? drawShopSprite;
    private Sprite? shopSprite;
    public Sprite? camoShopSprite => shopSprite ??= drawShopSprite?.Invoke();

    /// <summary>Only on a gun's default finish: its parts' materials, by material key.</summary>
    public Dictionary<string, MaterialData> matDict = [];
    /// <summary>Generates the textures for a variant.</summary>
    public Func<int, CamoMaps?> paint = _ => null;
    public float smoothness = 1, normalMapIntensity = 1;
    public Color emissionColor = Color.white;
    public Vector2 tiling = Vector2.One, offset;
    /// <summary>Replaces the surface's material, for animated finishes.</summary>
    public Material? shaderMat;
    public Dictionary<int, CamoVariant> variantDict = [];

    /// <summary>A variant's texture; null for variant 0, the base finish.</summary>
    public Texture? VariantTexture(int variant) => variant > 0 ? variantDict.GetValueOrDefault(variant)?.texture : null;
}

public sealed record MaterialData(Material material, float smoothness = 0.8f);

/// <summary>An alternative colour scheme of a finish.</summary>
public sealed class CamoVariant(string name, Func<Texture> paint, Func<Sprite> drawIcon)
{
    private Sprite? icon;
    public string name { get; } = name;
    public Texture texture => paint();
    public Sprite sprite => icon ??= drawIcon();
}
