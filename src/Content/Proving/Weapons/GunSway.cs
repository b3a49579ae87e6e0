/*
 * Adds a "Handling" child to a held weapon, with one component for sway and one for stance
 * offsets. Each moves its own hinge of the arms, so the two motions add up instead of overwriting
 * each other. The child is activated last, once effects, hinges and presets are in place.
 */
using System.Numerics;
using Tolerance.Content.Characters.Arms;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Weapon sway, and position offsets for crouching and for being airborne.</summary>
internal static class GunSway
{
    private const float Smoothing = 9;

    public static void Add(SceneObject held, FirstPersonArms arms)
    {
        var on = new SceneObject("Handling", held.transform);
        on.SetActive(false);
        on.AddComponent<WeaponEffectsSystem>().effects =
            [new WeaponSwayEffect { hinge = arms.AddHinge("Sway"), positionAmount = new(0.010f, 0.006f), rotationAmount = new(2.2f, 1.6f) }];
        var stance = on.AddComponent<OverrideWeaponTransformation>();
        (stance.hinge, stance.positionSmooth, stance.rotationSmooth) = (arms.AddHinge("Stance"), Smoothing, Smoothing);
        // The offset is stored under the combined flags, so crouching while idle and crouching
        // while walking each need an entry; the same goes for InAir with and without Jumped below.
        foreach (ControllerState low in new[] { ControllerState.Idle, ControllerState.Walking })
            stance.presets.Add(low | ControllerState.Crouched, Offset(new(-0.012f, 0.008f, -0.018f), new(0, 0, 6)));
        foreach (ControllerState high in new[] { ControllerState.InAir, ControllerState.InAir | ControllerState.Jumped })
            stance.presets.Add(high, Offset(new(0, -0.014f, -0.012f), new(-2.5f, 0, 3)));
        on.SetActive(true);
    }

    private static OverrideWeaponTransformation.Preset Offset(Vector3 position, Vector3 rotation) =>
        new() { position = position, eulerAngles = rotation, positionSmooth = Smoothing, rotationSmooth = Smoothing };
}
