using System.Collections;
using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using VantorFPSRuntime.WeaponModules;
using Pool = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Showroom;

/// <summary>Throws the spent cases of many guns onto the floor of the indoor range, to see that they lie on it.</summary>
internal sealed class CaseFloor : Component
{
    public const string Scene = "Spent Cases";
    private const int Cases = 200;
    private static readonly GunID[] Guns = [GunID.M4, GunID.MB590, GunID.GLOCK, GunID.AK, GunID.M2010, GunID.DEAGLE, GunID.SVD, GunID.M1911];
    private static readonly Vector3 Middle = new(0, 1.3f, 3);

    public static void Register() => Scenes.Register(Scene, static () =>
    {
        Assets.Instantiate(RangeHall.Address);
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.fieldOfView, camera.exposure) = (42, 0.95f);
        camera.transform.position = Middle with { Y = 0.45f, Z = 1.9f };
        camera.transform.LookAt(Middle with { Y = 0 });
        new SceneObject("Thrower").AddComponent<CaseFloor>();
    });

    protected override void Start() => StartRoutine(Throw());

    private static IEnumerator Throw()
    {
        for (int i = 0; i < Cases; i++)
        {
            Vector3 from = Middle + Rng.InsideUnitSphere * 0.25f;
            Pool.GetRuntimeInstance()!.CreateOrPop<BulletShell>(Ammunition.CaseOf(Guns[i % Guns.Length]), from, Angles.ToRotation(0, Rng.Range(0, 360), 0))!
                .Throw(Vector3.Normalize(Rng.InsideUnitSphere with { Y = 0.3f }), Rng.Range(0.002f, 0.01f));
            if (i % 4 == 3) yield return null;
        }
    }
}
