using System.Numerics;
using Tolerance.Content.Finishes;
using Tolerance.Content.Reticles;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Registers guns, finishes and reticles as assets: each gun at "Guns/ID", and all of them in the gun manager's template.</summary>
public static class GunCatalogue
{
    private const int IconSize = 128, FinishSize = 256, ShopImageSize = 448, ReticlePreviewSize = 768;

    public static void Register()
    {
        Ammunition.RegisterShared();
        foreach (GunID id in GameTables.GunIds)
        {
            Ammunition.Register(id);
            Assets.RegisterTemplate($"Guns/{id}", () => GunTemplates.Live(id));
            Assets.RegisterTemplate($"Guns/{id} Display", () => GunTemplates.Display(id));
        }
        Assets.Register(IBuildThumbnails.Address, static () => new BuildThumbnails());
        Assets.RegisterTemplate(GunObject.SniperCameraAddress, SniperCamera);
        Assets.RegisterTemplate(GunManager.Address, () =>
        {
            var manager = new SceneObject(GunManager.Address).AddComponent<GunManager>();
            foreach (GunID id in GameTables.GunIds)
            {
                manager.gunAssets.gunData[id] = Assets.Load<SceneObject>($"Guns/{id}").GetComponent<GunObject>()!;
                manager.gunAssets.displays[id] = Assets.Load<SceneObject>($"Guns/{id} Display").GetComponent<GunDisplay>()!;
                ModelThumbnails.Assign(manager.gunAssets.gunData[id], manager.gunAssets.displays[id]);
                manager.camoAssets.camoData[id] = manager.gunAssets.gunData[id].camos = [Plain()];
            }
            manager.camoAssets.camoData[GunID.UNASSIGNED] = [.. GameTables.Shipped.Camos.Camos.Where(camo => camo.CamoID != CamoID.DEFAULT).Select(Finish)];
            manager.reticleAssets.reticleData = [.. GameTables.Shipped.Reticles.Reticles.Select(Reticle)];
            EngagementTable profiles = GameTables.Shipped.Engagement;
            manager.sceneObject.AddComponent<EngagementProfileManager>().engagementProfileDatas =
                [.. profiles.EngagementProfileDatas.Select(entry =>
                    new EngagementProfileData { profileName = entry.ProfileName, profileType = entry.ProfileType,
                    profileMaxValue = entry.ProfileMaxValue })];
            return manager.sceneObject;
        });
    }

    /// <summary>Builds the guns on worker threads, while the main thread still builds the pages before them.</summary>
    public static void Preload()
    {
        foreach (GunID id in GameTables.GunIds)
        {
            Assets.PreloadAsync($"Guns/{id}", lowPriority: false).Forget($"Preloading {id}");
            Assets.PreloadAsync($"Guns/{id} Display", lowPriority: false).Forget($"Preloading the display model of {id}");
        }
    }

    private static CamoData Plain()
    {
        CamoData camo = Describe(GameTables.Shipped.Camo(CamoID.DEFAULT));
        camo.matDict = GameTables.Shipped.Camos.BaseMaterials.ToDictionary(entry => entry.Key,
            entry => new MaterialData(new Material(Shader.lit, entry.Key), entry.Value.Smoothness));
        return camo;
    }

    private static CamoData Finish(CamoEntry entry)
    {
        CamoData camo = Describe(entry);
        if (FinishCache.Shader(entry.CamoID) is { } animated) camo.shaderMat = new Material(animated, entry.CamoName);
        if (!PatternCatalogue.Entries.TryGetValue(entry.CamoID, out PatternCatalogue.Entry? pattern)) return camo;
        (camo.tiling, camo.offset) = (new Vector2(1 / pattern.Tile), new Vector2(0, -pattern.OffsetY / pattern.Tile));
        var finish = new AsyncFinish(entry.CamoID);
        camo.paint = variant =>
        {
            FinishMaps maps = finish.Maps(variant);
            return new(maps.BaseMap, maps.MetallicMap, maps.NormalMap, maps.EmissionMap);
        };
        for (int i = 0; i < (entry.Variants?.Count ?? 0); i++)
        {
            int variant = i;
            camo.variantDict[i] = new CamoVariant(entry.Variants![i].Name, () => camo.paint(variant)!.baseMap,
                () => AsyncThumbnail.Of(FinishSize, size => FinishIcons.Draw(entry.CamoID, variant, size), withPlaceholder: true));
        }
        return camo;
    }

    private static CamoData Describe(CamoEntry entry) => new()
    {
        camoName = entry.CamoName, camoID = entry.CamoID, type = entry.Type, rarity = entry.Rarity, itemUnlockMethod = entry.ItemUnlockMethod,
        unlockPrice = entry.UnlockPrice,
        iapPackage = entry.IapPackage ?? "", offer = entry.Offer,
        drawIcon = () => AsyncThumbnail.Of(FinishSize, size => FinishIcons.Draw(entry.CamoID, size: size), withPlaceholder: true),
        drawShopSprite = () => AsyncThumbnail.Of(ShopImageSize, size => FinishIcons.Draw(entry.CamoID, size: size), withPlaceholder: true),
    };

    private static ReticleData Reticle(ReticleEntry entry)
    {
        ReticleShape drawing = ReticleShape.Parse(entry.Draw);
        return new()
        {
            reticleName = entry.ReticleName, reticleID = entry.ReticleID, type = entry.Type, rarity = entry.Rarity, itemUnlockMethod = entry.ItemUnlockMethod,
            unlockPrice = entry.UnlockPrice, iapPackage = entry.IapPackage ?? "", offer = entry.Offer,
            draw = () => ReticleTextures.ForLens(drawing),
            drawIcon = () => AsyncThumbnail.Of(IconSize, size => ReticleTextures.Icon(drawing, size)),
            drawShopSprite = () => AsyncThumbnail.Of(ReticlePreviewSize, size => ReticleTextures.Icon(drawing, size), mipmaps: true),
        };
    }

    private static SceneObject SniperCamera()
    {
        var camera = new SceneObject("Sniper Camera").AddComponent<Camera>();
        (camera.targetTexture, camera.nearClip, camera.farClip, camera.postProcessing, camera.depth) = (new RenderTexture(640, 640), 0.7f, 600, false, -1);
        camera.sceneObject.AddComponent<LensAlwaysUpright>();
        return camera.sceneObject;
    }
}
