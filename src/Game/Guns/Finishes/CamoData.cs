using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>The pictures that a finish covers a surface with.</summary>
public sealed record CamoMaps(Texture baseMap, Texture? metallicMap, Texture? normalMap, Texture? emissionMap);

/// <summary>One finish. Its pictures are painted when something first wears it.</summary>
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

    /// <summary>Draws the finish's small picture, when a tile first shows it.</summary>
    public Func<Sprite>? drawIcon;
    private Sprite? icon;
    public Sprite? camoIconSprite => icon ??= drawIcon?.Invoke();
    /// <summary>The same in large, for the shop and for rewards.</summary>
    public Func<Sprite>? drawShopPicture;
    private Sprite? shopPicture;
    public Sprite? camoShopSprite => shopPicture ??= drawShopPicture?.Invoke();

    /// <summary>Only on a gun's own plain finish: what its parts are made of, by material key.</summary>
    public Dictionary<string, MaterialData> matDict = [];
    /// <summary>Paints the finish in one of its variants.</summary>
    public Func<int, CamoMaps?> paint = _ => null;
    public float smoothness = 1, normalMapIntensity = 1;
    public Color emissionColor = Color.white;
    public Vector2 tiling = Vector2.One, offset;
    /// <summary>Takes the place of the surface's own material, for finishes that move.</summary>
    public Material? shaderMat;
    public Dictionary<int, CamoVariant> variantDict = [];

    /// <summary>The picture of a variant, or none for the finish's first.</summary>
    public Texture? VariantTexture(int variant) => variant > 0 ? variantDict.GetValueOrDefault(variant)?.texture : null;
}

public sealed record MaterialData(Material material, float smoothness = 0.8f);

/// <summary>Other colours of a finish.</summary>
public sealed class CamoVariant(string name, Func<Texture> paint, Func<Sprite> drawIcon)
{
    private Sprite? icon;
    public string name { get; } = name;
    public Texture texture => paint();
    public Sprite sprite => icon ??= drawIcon();
}
