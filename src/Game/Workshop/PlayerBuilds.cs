using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Looks up the player's saved builds, so that lists can show them instead of stock guns.</summary>
public static class PlayerBuilds
{
    /// <summary>The menu's build of this gun, or else the first on a rack; null if none is saved.</summary>
    public static GunBuild? Of(GunID gun)
    {
        if (MainMenuManager.current?.menuGunSlotDisplay is { } shown && shown.gunItemID == gun) return shown.build;
        if (!GunRackManager.Exists) return null;
        foreach (GunRackData rack in GunRackManager.instance.activeGunData)
            foreach (GunSlotData? slot in rack.gunSlotDatas)
                if (slot is not null && SavedBuild.TryRead(slot, out GunBuild? saved, out _) && saved.Gun == gun) return saved;
        return null;
    }

    /// <summary>The menu gun, or else the player's highest-level gun.</summary>
    public static GunBuild Favourite
    {
        get
        {
            GunSlotData? bench = MainMenuManager.current?.menuGunSaveData is { } chosen
                ? GunRackManager.instance.BuildAt(chosen.rackIndex, chosen.rackSlotIndex) : null;
            if (bench is not null && SavedBuild.TryRead(bench, out GunBuild? saved, out _)) return saved;
            GunID gun = GunManager.instance.allGunsData.Where(static gun => gun.unlocked).MaxBy(static gun => gun.gunLevel)?.gunID ?? GunID.M1911;
            return Of(gun) ?? GunBuild.Default(gun);
        }
    }

    /// <summary>The same build with one finish on every part.</summary>
    public static GunBuild WithFinish(this GunBuild build, CamoID finish)
    {
        foreach (PART_CATEGORY kind in Enum.GetValues<PART_CATEGORY>())
            if (build[kind].Index >= 0) build = build.With(kind, build[kind].WithFinish(-1, _ => new(finish)));
        return build;
    }
}

/// <summary>Renders thumbnails of builds; equal builds share one.</summary>
public interface IBuildThumbnails
{
    const string Address = "Build Pictures";
    static IBuildThumbnails All => Assets.Load<IBuildThumbnails>(Address);
    /// <summary>Side view on a transparent background.</summary>
    Sprite Of(GunBuild build);
}
