using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// The 3D backdrop of the contest, weekly event and PVP pages: a blurred room with guns fitted into UI rectangles. It sits far from the rest of the scene and
/// has its own lights.
/// </summary>
public sealed class GunStage : Component
{
    public const string Address = "Gun Stage";
    private static GunStage? latest;
    /// <summary>The current scene's stage, created on first use.</summary>
    public static GunStage Shared
    {
        get
        {
            if (latest.IsAlive()) return latest;
            latest = Assets.Instantiate(Address).GetComponent<GunStage>()!;
            LightingManager.instance.contestDisplayLight = latest.sceneObject;
            return latest;
        }
    }

    public Camera eye = null!;
    [NotCloned] private readonly List<GunOnShow> guns = [];
    public IReadOnlyList<GunOnShow> Shown => guns;

    /// <summary>Shows a build inside a UI rectangle.</summary>
    public GunOnShow Show(GunBuild build, RectTransform frame, bool turning = false)
    {
        GunDisplay model = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[build.Gun]);
        model.Show(build);
        var gun = new SceneObject("Gun On Show", transform).AddComponent<GunOnShow>();
        gun.place = gun.sceneObject.AddComponent<FramedSubject>();
        (gun.place.view, gun.place.frame, gun.place.turn, gun.turning) =
            (eye, frame, turning ? GunOnShow.Beginning : GunOnShow.Rest, turning);
        gun.place.Hold(model.sceneObject, model.bounds);
        guns.Add(gun);
        return gun;
    }

    public void Clear()
    {
        foreach (GunOnShow gun in guns) SceneObject.Destroy(gun.sceneObject);
        guns.Clear();
    }

    /// <summary>Parses another player's build. The record is untrusted: an invalid one falls back to the stock gun.</summary>
    public static GunBuild Read(GunSlotData? record) =>
        record is not null && SavedBuild.TryRead(record, out GunBuild? build, out _) ? build : GunBuild.AsNew(SavedBuild.GunOf(record) ?? GunID.M4);
}

/// <summary>A gun on the stage, optionally spinning.</summary>
public sealed class GunOnShow : Component
{
    /// <summary>Spin speed in degrees per second: slow while the gun is seen side-on, fast while it is seen end-on.</summary>
    private const float SpeedAtSide = 7, SpeedAtEnd = 140;
    /// <summary>Euler angles. A spinning gun starts just short of side-on, so that its slow phase comes first.</summary>
    public static readonly Vector3 Rest = new(4, 14, 0), Beginning = new(4, -34, 0);
    public FramedSubject place = null!;
    public bool turning;

    protected override void Update()
    {
        if (!turning) return;
        float fromEnd = MathF.Pow(MathF.Sin(place.turn.Y * MathF.PI / 180), 6);
        place.turn += new Vector3(0, (SpeedAtSide + (SpeedAtEnd - SpeedAtSide) * fromEnd) * Time.deltaTime, 0);
    }
}
