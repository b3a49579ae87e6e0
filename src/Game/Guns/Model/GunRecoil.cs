using System.Numerics;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>Converts a gun's recoil table into the shooting system's recoil patterns.</summary>
internal static class GunRecoil
{
    /// <summary>The simulator's gun lies still, so its shots spread only by what its accuracy lacks: by so many degrees if it had none.</summary>
    private const float RestSpread = 0.6f;

    /// <param name="accuracy">The live rating in percent. The shooting system multiplies spread by it, so it is divided out here: accuracy must not widen
    /// the spread.</param>
    public static RecoilMapping Of(RecoilEntry entry, float accuracy)
    {
        accuracy = MathF.Max(accuracy, 1);
        var mapping = new RecoilMapping();
        mapping.Add(ControllerState.FPS, Pattern(entry, entry.HipSpread / accuracy));
        mapping.Add(ControllerState.Simulator, Pattern(entry, RestSpread * MathF.Max(100 - accuracy, 0) / accuracy));
        return mapping;
    }

    private static RecoilPattern Pattern(RecoilEntry entry, float spread)
    {
        Vector2[] kicks = [.. entry.Kick.Select(kick => new Vector2(kick.Sideways, kick.Up))];
        float strength = kicks.Average(kick => kick.Length()) / 4;
        return new()
        {
            recoil = kicks,
            spread = [new(new(-spread, spread), new(-spread, spread))],
            shakeSettings = new BounceShake.Settings(0.004f * strength, 0.35f * strength, 25, 3),
            hipFireCamShakeStrength = 1, adsCamShakeStrength = 0.5f,
        };
    }
}
