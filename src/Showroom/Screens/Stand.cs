using System.Globalization;
using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

/// <summary>Where a page stands with made-up content: the shell over it, a room behind it and a gun in its frame.</summary>
internal static class Stand
{
    public static UIManager Shell { get; private set; } = null!;
    public static GunManager Guns => GunManager.instance;

    public static void Begin(bool balances = true)
    {
        Shell = ShellScreens.Build();
        Shell.sceneObject.GetComponentsInChildren(Shell.fit.Scalers, includeInactive: true);
        Shell.AspectRatioHandling();
        Screen.Resized += Shell.AspectRatioHandling;
        if (!GunManager.Exists) Assets.Instantiate(GunManager.Address);
        if (Guns.allGunsData.Count == 0) Guns.Initialize().Forget("The gun catalogue");
        Shell.TogglePlayerCashGoldCanvas(balances);
        Shell.SetPlayerCashGoldCanvasOrder(Tolerance.Content.Screens.Order.Page + 1);
        Shell.balances.Cash.Label.text = Util.CASH_SPRITE + "48,250";
        Shell.balances.Gold.Label.text = Util.GOLD_SPRITE + "1,340";
        Shell.balances.Tickets.Label.text = Util.TICKET_SPRITE + "12";
    }

    /// <summary>Has a page follow the shape of the window, as its manager will.</summary>
    public static void Follow(params Canvas[] canvases) { foreach (Canvas canvas in canvases) Shell.IndividualCanvasAspectHandling(canvas); }

    /// <summary>The workshop or the shop far out of focus, and a camera for what stands before it.</summary>
    public static Camera Room(string backdrop = Backdrops.Workshop)
    {
        Assets.Instantiate(backdrop);
        return Eye();
    }

    public static Camera Eye()
    {
        var camera = new SceneObject("Show Camera").AddComponent<Camera>();
        camera.transform.localPosition = new(0, 0.28f, -1.6f);
        (camera.fieldOfView, camera.vignette) = (28, 0);
        Backdrops.StandBehind(camera);
        return camera;
    }

    /// <summary>Puts a gun of a certain build into the free part of a page.</summary>
    public static GunObject Show(GunID id, Camera view, RectTransform frame, Vector3 turn = default, params (PART_CATEGORY Category, int Part)[] parts)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        gun.ResetDefaultGunParts();
        foreach ((PART_CATEGORY category, int part) in parts) gun.ToggleActiveGunPart(category, part);
        Place(gun.sceneObject, gun.bounds, view, frame, turn);
        return gun;
    }

    public static void Place(GunDisplay gun, Camera view, RectTransform frame, Vector3 turn = default) => Place(gun.sceneObject, gun.bounds, view, frame, turn);

    public static FramedSubject Place(SceneObject subject, Bounds bounds, Camera view, RectTransform frame, Vector3 turn)
    {
        var place = new SceneObject("Holder").AddComponent<FramedSubject>();
        (place.view, place.frame, place.turn) = (view, frame, turn);
        place.Hold(subject, bounds);
        return place;
    }

    /// <summary>When everything has its place.</summary>
    public static void Later(Action act) => Wait(act).Forget("Setting a page up");
    private static async Task Wait(Action act) { await Tolerance.Engine.Wait.NextFrame(); await Tolerance.Engine.Wait.NextFrame(); act(); }

    public static string Number(float value) => value.ToString("N0", CultureInfo.InvariantCulture);
}
