using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>How the player builds his guns, so that lists show his own.</summary>
public static class OwnBuilds
{
    /// <summary>The build that lies in the menu, or the first on a rack; none of a gun that he hasn't saved yet.</summary>
    public static GunBuild? Of(GunID gun)
    {
        if (MainMenuManager.Exists && MainMenuManager.instance.menuGunSlotDisplay is { } shown && shown.gunItemID == gun) return shown.build;
        if (!GunRackManager.Exists) return null;
        foreach (GunRackData rack in GunRackManager.instance.activeGunData)
            foreach (GunSlotData? slot in rack.gunSlotDatas)
                if (slot is not null && SavedBuild.TryRead(slot, out GunBuild? saved, out _) && saved.Gun == gun) return saved;
        return null;
    }

    /// <summary>The gun that he thinks of when something is said of his gun: the one on his bench, or the best he has.</summary>
    public static GunBuild Favourite
    {
        get
        {
            GunSlotData? bench = MainMenuManager.Exists && MainMenuManager.instance.menuGunSaveData is { } chosen
                ? GunRackManager.instance.BuildAt(chosen.rackIndex, chosen.rackSlotIndex) : null;
            if (bench is not null && SavedBuild.TryRead(bench, out GunBuild? saved, out _)) return saved;
            GunID gun = GunManager.instance.allGunsData.Where(static gun => gun.unlocked).MaxBy(static gun => gun.gunLevel)?.gunID ?? GunID.M1911;
            return Of(gun) ?? GunBuild.AsNew(gun);
        }
    }

    /// <summary>The same gun in one finish from end to end.</summary>
    public static GunBuild In(this GunBuild build, CamoID finish)
    {
        foreach (PART_CATEGORY kind in Enum.GetValues<PART_CATEGORY>())
            if (build[kind].Index >= 0) build = build.With(kind, build[kind].Finished(-1, _ => new(finish)));
        return build;
    }

    /// <summary>Its picture for a list.</summary>
    public static Sprite? PictureOf(GunID gun) => Of(gun) is { } build ? IBuildPictures.All.Of(build) : null;
}

/// <summary>Takes pictures of builds for lists; one for equal builds.</summary>
public interface IBuildPictures
{
    const string Address = "Build Pictures";
    static IBuildPictures All => Assets.Load<IBuildPictures>(Address);
    /// <summary>From the side, on nothing.</summary>
    Sprite Of(GunBuild build);
    /// <summary>Square, for the profile.</summary>
    Sprite PortraitOf(GunBuild build);
}
