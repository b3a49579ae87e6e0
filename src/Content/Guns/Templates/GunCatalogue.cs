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
    private const int IconSize = 128, FinishSize = 256, ShopPictureSize = 448, ReticlePreviewSize = 768;

    public static void Register()
    {
        Ammunition.RegisterShared();
        foreach (GunID id in GameTables.GunIds)
        {
            Ammunition.Register(id);
            Assets.RegisterTemplate($"Guns/{id}", () => GunTemplates.Live(id));
            Assets.RegisterTemplate($"Guns/{id} Display", () => GunTemplates.Display(id));
        }
        Assets.Register(IBuildPictures.Address, static () => new BuildPictures());
        Assets.RegisterTemplate(GunObject.SniperCameraAddress, SniperCamera);
        Assets.RegisterTemplate(GunManager.Address, () =>
        {
            var manager = new SceneObject(GunManager.Address).AddComponent<GunManager>();
            foreach (GunID id in GameTables.GunIds)
            {
                manager.gunAssets.gunData[id] = Assets.Load<SceneObject>($"Guns/{id}").GetComponent<GunObject>()!;
                manager.gunAssets.displays[id] = Assets.Load<SceneObject>($"Guns/{id} Display").GetComponent<GunDisplay>()!;
                ModelPictures.Give(manager.gunAssets.gunData[id], manager.gunAssets.displays[id]);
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
        if (Finishes.Finishes.Shader(entry.CamoID) is { } living) camo.shaderMat = new Material(living, entry.CamoName);
        if (!PatternBook.Pages.TryGetValue(entry.CamoID, out PatternBook.Page? page)) return camo;
        (camo.tiling, camo.offset) = (new Vector2(1 / page.Tile), new Vector2(0, -page.Above / page.Tile));
        var finish = new LaterFinish(entry.CamoID);
        camo.paint = variant =>
        {
            FinishMaps maps = finish.Maps(variant);
            return new(maps.BaseMap, maps.MetallicMap, maps.NormalMap, maps.EmissionMap);
        };
        for (int i = 0; i < (entry.Variants?.Count ?? 0); i++)
        {
            int variant = i;
            camo.variantDict[i] = new CamoVariant(entry.Variants![i].Name, () => camo.paint(variant)!.baseMap,
                () => LaterPicture.Of(FinishSize, size => FinishIcons.Draw(entry.CamoID, variant, size), roughFirst: true));
        }
        return camo;
    }

    private static CamoData Describe(CamoEntry entry) => new()
    {
        camoName = entry.CamoName, camoID = entry.CamoID, type = entry.Type, rarity = entry.Rarity, itemUnlockMethod = entry.ItemUnlockMethod,
        unlockPrice = entry.UnlockPrice,
        iapPackage = entry.IapPackage ?? "", offer = entry.Offer,
        drawIcon = () => LaterPicture.Of(FinishSize, size => FinishIcons.Draw(entry.CamoID, size: size), roughFirst: true),
        drawShopPicture = () => LaterPicture.Of(ShopPictureSize, size => FinishIcons.Draw(entry.CamoID, size: size), roughFirst: true),
    };

    private static ReticleData Reticle(ReticleEntry entry)
    {
        ReticleDrawing drawing = ReticleDrawing.Parse(entry.Draw);
        return new()
        {
            reticleName = entry.ReticleName, reticleID = entry.ReticleID, type = entry.Type, rarity = entry.Rarity, itemUnlockMethod = entry.ItemUnlockMethod,
            unlockPrice = entry.UnlockPrice, iapPackage = entry.IapPackage ?? "", offer = entry.Offer,
            draw = () => ReticlePictures.ForLens(drawing),
            drawIcon = () => LaterPicture.Of(IconSize, size => ReticlePictures.Icon(drawing, size)),
            drawShopPicture = () => LaterPicture.Of(ReticlePreviewSize, size => ReticlePictures.Icon(drawing, size), mipmaps: true),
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
