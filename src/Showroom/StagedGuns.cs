using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>Swaps the guns on the menu's stand, or on whichever screen uses the gun stage.</summary>
public static class StagedGuns
{
    /// <param name="first">The index of the first gun; the screen's other frames get the following ones.</param>
    public static void Change(int first)
    {
        if (AreaRouter.instance.Current == GameArea.Menu) { PutOnStand(GameTables.GunIds[first]); return; }
        GunStage stage = GunStage.Shared;
        RectTransform[] frames = [.. stage.Shown.Select(gun => gun.framing.frame)];
        stage.Clear();
        for (int i = 0; i < frames.Length; i++)
        {
            int gun = (first + i) % GameTables.GunIds.Count;
            stage.Show(SampleBuilds.Make(GameTables.GunIds[gun], 1 + gun % 3, gun % 2 == 0 ? CamoID.DEFAULT : CamoID.WOODLAND), frames[i]);
        }
    }

    private static void PutOnStand(GunID id)
    {
        MenuStage stage = MenuStage.current!;
        foreach (Transform before in stage.gunDisplayTrasform.Children) before.sceneObject.SetActive(false);
        GunDisplay gun = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[id], stage.gunDisplayTrasform);
        gun.sceneObject.SetActive(true);
        gun.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        stage.LayOut(gun.sceneObject);
    }
}
