using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The guns that hang in the room. One that is given back waits out of sight for another build of its kind.</summary>
internal sealed class GunDisplayPool(Transform store)
{
    private readonly List<GunDisplay> idle = [];

    /// <summary>A gun that shows a saved build; null where the record names none.</summary>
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
