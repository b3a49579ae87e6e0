using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Showroom;

/// <summary>Shows other guns on whatever page stands before the gun stage.</summary>
public static class StagedGuns
{
    /// <param name="first">The place of the first gun among all guns; the page's other frames get those after it.</param>
    public static void Change(int first)
    {
        GunStage stage = GunStage.Shared;
        RectTransform[] frames = [.. stage.Shown.Select(gun => gun.place.frame)];
        stage.Clear();
        for (int i = 0; i < frames.Length; i++)
        {
            int gun = (first + i) % GameTables.GunIds.Count;
            stage.Show(Builds.Make(GameTables.GunIds[gun], 1 + gun % 3, gun % 2 == 0 ? CamoID.DEFAULT : CamoID.WOODLAND), frames[i]);
        }
    }
}
