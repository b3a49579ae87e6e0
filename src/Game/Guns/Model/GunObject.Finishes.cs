namespace Tolerance.Game.Guns;

/// <summary>Finishes, colours and reticles on a gun.</summary>
public sealed partial class GunObject
{
    private const float MinReticleSize = 0.1f, MaxReticleSize = 1;

    public ReticleID currentActiveReticleIndex => build.Reticle.Reticle;
    public float currentReticleSize => build.Reticle.Size;
    /// <summary>RRGGBB.</summary>
    public string currentReticleColorHex => build.Reticle.Color;

    public static string ToHex(Color color)
    {
        uint rgba = color.ToRgba32();
        return $"{rgba & 255:X2}{rgba >> 8 & 255:X2}{rgba >> 16 & 255:X2}";
    }

    /// <summary>Looks up the default finish in the gun's own list and any other in the shared one; falls back to that list's first entry.</summary>
    public CamoData GetCamoData(CamoID camoID)
    {
        List<CamoData> list = GunManager.instance.camoAssets.camoData[camoID == CamoID.DEFAULT ? itemID : GunID.UNASSIGNED];
        return list.Find(camo => camo.camoID == camoID) ?? list[0];
    }

    /// <summary>Applies an untinted finish to a category's parts, or to one piece of them.</summary>
    /// <param name="seperateIndex">-1 for the whole part.</param>
    public void ChangePartCamo(int categoryIndex, GunID gunID, CamoID camoID, int seperateIndex)
    {
        if (camoID == CamoID.UNASIGNED || GetGunPartCategoryData(categoryIndex) is not { } category
            || GunManager.instance.GetCamo(camoID, gunID) is not { } camo) return;
        SetPartBuild(category.partCategory, category.built.WithFinish(seperateIndex, _ => new(camoID))); // also resets tint and variant
        foreach (GunPartData part in category.gunParts) part.model.ApplyCamo(seperateIndex, camo);
    }

    /// <summary>Tints the selected pieces that have a tintable finish.</summary>
    public void ChangePartColor(int categoryIndex, int partIndex, Color color, int seperateIndex) =>
        ChangePieces(categoryIndex, seperateIndex, finish => GetCamoData(finish.Camo).type == CAMO_TYPE.COLOR,
            finish => finish with { Color = ToHex(color) }, (part, piece) => part.Tint(piece, color));

    /// <summary>Applies a variant to the selected pieces that have the same finish as the first of them.</summary>
    public void ChangePartCamoTexture(int categoryIndex, Texture? texture, int variantIndex, int seperateIndex)
    {
        if (texture is null || GetGunPartCategoryData(categoryIndex) is not { } category) return;
        CamoID camo = category.built.Finishes[Math.Max(seperateIndex, 0)].Camo;
        ChangePieces(categoryIndex, seperateIndex, finish => finish.Camo == camo,
            finish => finish with { Variant = variantIndex }, (part, piece) => part.ApplyVariant(piece, texture));
    }

    private void ChangePieces(int categoryIndex, int seperateIndex, Predicate<PartFinish> changes, Func<PartFinish, PartFinish> change,
        Action<PartModel, int> show)
    {
        if (GetGunPartCategoryData(categoryIndex) is not { } category) return;
        for (int piece = 0; piece < category.built.Finishes.Count; piece++)
        {
            if (seperateIndex >= 0 && piece != seperateIndex || !changes(category.built.Finishes[piece])) continue;
            SetPartBuild(category.partCategory, category.built.WithFinish(piece, change));
            foreach (GunPartData part in category.gunParts) show(part.model, piece);
        }
    }

    public void ChangeReticle(ReticleData? reticle) { if (reticle is not null) Show(build.Reticle with { Reticle = reticle.reticleID }); }
    public void ChangeReticleColor(Color color) => Show(build.Reticle with { Color = ToHex(color) });

    /// <param name="load">Takes the value as the new size instead of adding it.</param>
    public void ChangeReticleSize(float valueToAdd, bool load)
    {
        if (GetGunPartCategoryData(PART_CATEGORY.SIGHT) is null) return;
        Show(build.Reticle with { Size = Math.Clamp(load ? valueToAdd : currentReticleSize + valueToAdd, MinReticleSize, MaxReticleSize) });
    }

    private void Show(ReticleBuild reticle)
    {
        build = build with { Reticle = reticle };
        ShowReticle();
    }

    /// <summary>Applies the reticle to the equipped sight only; other sights get it when equipped.</summary>
    private void ShowReticle() => Util.ChangeReticle(GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT)?.lensRenderer,
        currentActiveReticleIndex, currentReticleColorHex, currentReticleSize);

    /// <summary>Resets all parts, finishes and the reticle to the default build.</summary>
    public void ResetDefaultGunParts() => Show(GunBuild.Default(itemID));
}
