/*
 * Builds a child object under a gun that shows its sight's picture while aiming. GunSights.Add
 * chooses by the part's customCamLens: a scope gets a ScopeFade with the gun's sniper camera,
 * while another sight gets a ReticleTransition that fades the red-dot colour of the lens
 * materials. A part whose lensRenderer isn't a MeshRenderer gets nothing.
 */
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.UIModules.UIElements.Animation;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Shows a scope's image or a sight's reticle only while the player aims through it.</summary>
internal static class GunSights
{
    private const float Seconds = 0.18f;

    public static void Add(GunObject gun, GunPartData sight, IPlayerMotor player)
    {
        if (sight.lensRenderer is not MeshRenderer lens) return;
        var on = new SceneObject("Sight", gun.transform);
        // Kept inactive until the fields are set, because ReticleTransition.Awake already reads
        // lens through Fade.
        on.SetActive(false);
        if (sight.customCamLens)
        {
            ScopeFade scope = player is PlayerController ? on.AddComponent<ScopeUtility>() : on.AddComponent<WeaponSniperSightHandler>();
            (scope.sightCamera, scope.renderTextureObj, scope.sightTextureObj) = (gun.sniperCamera!, lens.sceneObject, lens.sceneObject);
            (scope.durationUp, scope.durationDown) = (Seconds, Seconds);
            on.AddComponent<SniperSight>().plugComponents = [sight.camLensCover!.GetComponent<MeshRenderer>()!];
        }
        else
        {
            var reticle = on.AddComponent<ReticleTransition>();
            (reticle.lens, reticle.duration) = (lens, Seconds);
            on.AddComponent<HolographicSight>().transition = reticle;
        }
        on.SetActive(true);
    }
}

/// <summary>Fades a sight's reticle in and out.</summary>
internal sealed class ReticleTransition : Transition
{
    public MeshRenderer lens = null!;

    protected override void Awake()
    {
        base.Awake();
        // A share of 1 jumps straight to alpha 0, so the reticle starts hidden.
        Fade(0, 1);
    }
    protected override void OnFadeIn(float smooth) => Fade(1, smooth);
    protected override void OnFadeOut(float smooth) => Fade(0, smooth);

    private void Fade(float towards, float share)
    {
        foreach (Material glass in lens.materials)
        {
            Color now = glass.GetColor(Material.RedDotColor);
            // Starts from the current alpha, not from the fade's beginning: from 0.4 towards 1, a
            // share of 0.5 gives 0.7.
            glass.SetColor(Material.RedDotColor, now.WithAlpha(float.Lerp(now.a, towards, share)));
        }
    }
}
