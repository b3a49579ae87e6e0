using System.Numerics;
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
    private static GunStage? current;
    /// <summary>The current scene's stage, created on first use.</summary>
    public static GunStage Shared
    {
        get
        {
            if (current.IsAlive()) return current;
            current = Assets.Instantiate(Address).GetComponent<GunStage>()!;
            LightingManager.instance.contestDisplayLight = current.sceneObject;
            return current;
        }
    }

    public Camera camera = null!;
    [NotCloned] private readonly List<StagedGun> guns = [];
    public IReadOnlyList<StagedGun> Shown => guns;

    /// <summary>Shows a build inside a UI rectangle.</summary>
    /// <param name="turning">In degrees per second.</param>
    public StagedGun Show(GunBuild build, RectTransform frame, float turning = 0)
    {
        GunDisplay model = GunRackManager.instance.GetPooledDisplayGun(build.Gun, forget: true)!;
        model.Show(build);
        var gun = new SceneObject("Gun On Show", transform).AddComponent<StagedGun>();
        gun.framing = gun.sceneObject.AddComponent<FramedSubject>();
        (gun.framing.view, gun.framing.frame, gun.framing.eulerAngles, gun.turning) =
            (camera, frame, turning > 0 ? StagedGun.TurnStartAngles : StagedGun.RestAngles, turning);
        gun.framing.Hold(model.sceneObject, model.bounds);
        guns.Add(gun);
        return gun;
    }

    public void Clear()
    {
        foreach (StagedGun gun in guns) SceneObject.Destroy(gun.sceneObject);
        guns.Clear();
    }

    /// <summary>Parses another player's build. The record is untrusted: an invalid one falls back to the stock gun.</summary>
    public static GunBuild ParseBuild(GunSlotData? record) =>
        record is not null && SavedBuild.TryRead(record, out GunBuild? build, out _) ? build : GunBuild.Default(SavedBuild.GunOf(record) ?? GunID.M4);
}

/// <summary>A gun on the stage.</summary>
public sealed class StagedGun : Component
{
    /// <summary>Euler angles. A turning gun starts short of side-on.</summary>
    public static readonly Vector3 RestAngles = new(4, 14, 0), TurnStartAngles = new(4, -45, 0);
    public FramedSubject framing = null!;
    /// <summary>In degrees per second.</summary>
    public float turning;

    protected override void Update() => framing.eulerAngles += new Vector3(0, turning * Time.deltaTime, 0);
}
