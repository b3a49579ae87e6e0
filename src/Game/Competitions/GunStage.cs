using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// A room out of focus and, before it, guns in the parts of the picture that a page leaves free. The pages of contest, events and duels
/// share it. It stands apart from all other places and has lamps of its own.
/// </summary>
public sealed class GunStage : Component
{
    public const string Address = "Gun Stage";
    private static GunStage? latest;
    /// <summary>The one of the present scene. It is built for the first page that needs it.</summary>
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

    /// <summary>Shows a build in a part of the page.</summary>
    public GunOnShow Show(GunBuild build, RectTransform frame, bool turning = false)
    {
        GunDisplay model = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[build.Gun]);
        model.Show(build);
        var gun = new SceneObject("Gun On Show", transform).AddComponent<GunOnShow>();
        gun.place = gun.sceneObject.AddComponent<FramedSubject>();
        (gun.place.view, gun.place.frame, gun.place.turn, gun.turning) = (eye, frame, turning ? GunOnShow.Beginning : GunOnShow.Rest, turning);
        gun.place.Hold(model.sceneObject, model.bounds);
        guns.Add(gun);
        return gun;
    }

    public void Clear()
    {
        foreach (GunOnShow gun in guns) SceneObject.Destroy(gun.sceneObject);
        guns.Clear();
    }

    /// <summary>Another player's record is whatever somebody has stored: one that can't be built shows the plain gun.</summary>
    public static GunBuild Read(GunSlotData? record) =>
        record is not null && SavedBuild.TryRead(record, out GunBuild? build, out _) ? build : GunBuild.AsNew(SavedBuild.GunOf(record) ?? GunID.M4);
}

/// <summary>A gun that turns, by itself or under a finger.</summary>
public sealed class GunOnShow : Component
{
    /// <summary>Degrees a second: it lingers where its sides are seen and passes quickly where only an end is.</summary>
    private const float SpeedAtSide = 7, SpeedAtEnd = 140;
    /// <summary>A gun that turns comes from its front, so that its side is seen first and for long.</summary>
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
