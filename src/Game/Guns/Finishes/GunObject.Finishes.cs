namespace Tolerance.Game.Guns;

/// <summary>Finishes, colours and reticles on a gun.</summary>
public sealed partial class GunObject
{
    private const float SmallestReticle = 0.1f, LargestReticle = 1, UsualReticle = 0.5f;

    public ReticleID currentActiveReticleIndex = ReticleID.TENT;
    public float currentReticleSize = UsualReticle;
    /// <summary>RRGGBB after any change.</summary>
    public string currentReticleColorHex = "#FF0000";

    public static string ToHex(Color color)
    {
        uint rgba = color.ToRgba32();
        return FormattableString.Invariant($"{rgba & 255:X2}{rgba >> 8 & 255:X2}{rgba >> 16 & 255:X2}");
    }

    /// <summary>The plain finish from the gun's own list, any other from the shared one; its first where nothing fits.</summary>
    public CamoData GetCamoData(CamoID camoID)
    {
        List<CamoData> list = GunManager.instance.camoAssets.camoData[camoID == CamoID.DEFAULT ? itemID : GunID.UNASSIGNED];
        return list.Find(camo => camo.camoID == camoID) ?? list[0];
    }

    /// <summary>Covers a kind of part without taking note of it, as saved builds are put together.</summary>
    /// <param name="topPart">Of parts in two pieces, the first; otherwise the second.</param>
    public void ChangePartCamo(PART_CATEGORY category, CamoData camo, bool topPart)
    {
        if (camo.camoID == CamoID.UNASIGNED) return;
        foreach (GunPartData part in GetGunPartCategoryData(category)?.gunParts ?? []) part.model.Cover(PieceOf(part, topPart), camo);
    }

    public void ChangePartColor(PART_CATEGORY category, Color color, bool topPart)
    {
        foreach (GunPartData part in GetGunPartCategoryData(category)?.gunParts ?? []) part.model.Tint(PieceOf(part, topPart), color);
    }

    private static int PieceOf(GunPartData part, bool top) => !part.seperateCamo ? -1 : top || part.seperateButNotReally ? 0 : 1;

    /// <summary>Covers a kind of part, or one piece of it, in the finish's own colours.</summary>
    /// <param name="seperateIndex">-1 for the whole part.</param>
    public void ChangePartCamo(int categoryIndex, GunID gunID, CamoID camoID, int seperateIndex)
    {
        if (camoID == CamoID.UNASIGNED || GetGunPartCategoryData(categoryIndex) is not { } category || GunManager.instance.GetCamo(camoID, gunID) is not { } camo) return;
        Note(category.currentCategoryColorHex, seperateIndex, GunPartCategoryData.White);
        Note(category.currentActiveCamoIndex, seperateIndex, camoID);
        Note(category.currentActiveCamoVariantIndex, seperateIndex, 0); // variants belong to their finish
        foreach (GunPartData part in category.gunParts) part.model.Cover(seperateIndex, camo);
    }

    public void ChangePartColor(int categoryIndex, int partIndex, Color color, int seperateIndex)
    {
        if (GetGunPartCategoryData(categoryIndex) is not { } category) return;
        Note(category.currentCategoryColorHex, seperateIndex, ToHex(color));
        foreach (GunPartData part in category.gunParts) part.model.Tint(seperateIndex, color);
    }

    public void ChangePartCamoTexture(int categoryIndex, Texture? texture, int variantIndex, int seperateIndex)
    {
        if (texture is null || GetGunPartCategoryData(categoryIndex) is not { } category) return;
        Note(category.currentActiveCamoVariantIndex, seperateIndex, variantIndex);
        foreach (GunPartData part in category.gunParts) part.model.Repaint(seperateIndex, texture);
    }

    private static void Note<T>(List<T> entries, int piece, T value)
    {
        for (int i = 0; i < entries.Count; i++) if (piece < 0 || i == piece) entries[i] = value;
    }

    public void ChangeReticle(ReticleData? reticle)
    {
        if (reticle is null) return;
        currentActiveReticleIndex = reticle.reticleID;
        ShowReticle();
    }

    public void ChangeReticleColor(Color color)
    {
        currentReticleColorHex = ToHex(color);
        ShowReticle();
    }

    /// <param name="load">Takes the value as the new size instead of adding it.</param>
    public void ChangeReticleSize(float valueToAdd, bool load)
    {
        if (GetGunPartCategoryData(PART_CATEGORY.SIGHT) is null) return;
        currentReticleSize = Math.Clamp(load ? valueToAdd : currentReticleSize + valueToAdd, SmallestReticle, LargestReticle);
        ShowReticle();
    }

    /// <summary>Only the fitted sight shows it; another one takes it over when it is fitted.</summary>
    private void ShowReticle()
    {
        if (GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT) is not { } sight) return;
        // A dot sight's marks would be coarse bars in a scope, which has its own hairs until the player chooses others.
        bool ownHairs = sight.customCamLens && GunManager.Exists && GunManager.instance.GetReticle(currentActiveReticleIndex)?.type != ReticleType.SCOPED_STYLE;
        Util.ChangeReticle(sight.lensRenderer, ownHairs ? ReticleID.CROSSHAIR : currentActiveReticleIndex, currentReticleColorHex, currentReticleSize);
    }

    /// <summary>Every part, finish and reticle as the gun comes out of its crate. The live statistics follow when asked for.</summary>
    public void ResetDefaultGunParts()
    {
        ChangeParts(() =>
        {
            foreach (GunPartCategoryData category in partsCategories)
            {
                category.workshopSettings.savedRailConfig = 1;
                foreach (GunPartData part in category.gunParts) part.railSliderValue = 1;
                Choose(category, category.defaultActivePartIndex);
            }
        });
        for (int i = 0; i < partsCategories.Count; i++) ChangePartCamo(i, itemID, CamoID.DEFAULT, -1);
        ChangeReticle(GunManager.instance.GetReticle(ReticleID.PLUS));
        ChangeReticleColor(Color.red);
        ChangeReticleSize(UsualReticle, true);
    }
}
