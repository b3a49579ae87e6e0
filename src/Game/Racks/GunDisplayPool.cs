using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Object pool of the rack room's display guns, reused by gun type.</summary>
internal sealed class GunDisplayPool(Transform store)
{
    private readonly List<GunDisplay> idle = [];

    /// <summary>A display of a saved build; null if the record has no valid gun.</summary>
    public GunDisplay? GetPooledDisplayGun(GunSlotData build)
    {
        int known = idle.FindIndex(gun => gun.gunItemID == SavedBuild.GunOf(build));
        if (known < 0) return GunManager.instance.SpawnDisplay(build, store);
        GunDisplay display = idle[known];
        idle.RemoveAt(known);
        display.LoadToSlot(build);
        return display;
    }

    public void Release(GunDisplay? display)
    {
        if (display is null) return;
        display.sceneObject.SetActive(false);
        display.transform.SetParent(store, keepWorldPose: false);
        idle.Add(display);
    }
}
