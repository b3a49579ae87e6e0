/*
 * Points arcs around the screen's centre at the gunners who hit the player. Build creates three
 * arcs and subscribes OnDamaged to the health's damage callback, which gives an arc a shooter and
 * a time stamp. LateUpdate reads both to turn and fade the arc, and clears the shooter once the
 * time is up, which frees the arc for others.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>Arcs around the crosshair that point to whoever is hitting the player.</summary>
internal sealed class DamageIndicator : Component
{
    private const float Radius = 210, Seconds = 1.6f;

    private sealed class DamageArc(RectTransform hinge, Plate[] strokes)
    {
        public RectTransform Hinge => hinge;
        public Gunner? Shooter;
        /// <summary>
        /// Negative infinity makes an arc that was never used the oldest, so MinBy in OnDamaged
        /// picks it before it takes over one that is showing.
        /// </summary>
        public float Since = float.NegativeInfinity;
        public void Fade(float alpha) { foreach (Plate stroke in strokes) stroke.color = Style.Loss.WithAlpha(alpha); }
    }

    private DamageArc[] arcs = [];

    public static void Build(Transform canvas, ObjectHealth health)
    {
        var shown = Widgets.Group(canvas, "Shot Direction").At(Corner.Center, 0, 0, 0, 0).sceneObject.AddComponent<DamageIndicator>();
        shown.arcs = [.. Enumerable.Range(0, 3).Select(_ => BuildArc(shown.transform))];
        health.OnTakeDamageCallback += _ => shown.OnDamaged();
    }

    private static DamageArc BuildArc(Transform center)
    {
        RectTransform hinge = Widgets.Group(center, "Mark").At(Corner.Center, 0, 0, 0, 0);
        // An arc of three segments, the middle one thickest.
        Plate[] strokes = [.. new[] { -1, 0, 1 }.Select(i =>
        {
            float turn = i * 11;
            (float sine, float cosine) = MathF.SinCos(turn * Angles.ToRadians);
            Plate stroke = Widgets.Add<Plate>(hinge, "Stroke").At(Corner.Center, sine * Radius, -cosine * Radius, 38, i == 0 ? 10 : 6);
            stroke.raycastTarget = false;
            stroke.transform.localRotation = Angles.ToRotation(0, 0, -turn);
            return stroke;
        })];
        var arc = new DamageArc(hinge, strokes);
        arc.Fade(0);
        return arc;
    }

    /// <summary>Takes the gunner with the most recoil left as the shooter.</summary>
    private void OnDamaged()
    {
        // With no gunners MaxBy returns null, and the pattern rejects that as well as a recoil
        // near zero, so such damage shows no arc.
        if (SceneObject.FindAll<Gunner>().MaxBy(static gunner => gunner.recoil) is not { recoil: > 0.001f } shooter) return;
        DamageArc arc = arcs.FirstOrDefault(arc => arc.Shooter == shooter) ?? arcs.MinBy(static arc => arc.Since)!;
        (arc.Shooter, arc.Since) = (shooter, Time.time);
    }

    protected override void LateUpdate()
    {
        foreach (DamageArc arc in arcs)
        {
            if (!arc.Shooter.IsAlive()) continue;
            float left = 1 - (Time.time - arc.Since) / Seconds;
            // With the factor 1.5 the arc stays at 0.9 until left falls to 0.6, 0.64 seconds after
            // the hit, and then fades evenly to 0.
            arc.Fade(Math.Clamp(left * 1.5f, 0, 0.9f));
            if (left <= 0) { arc.Shooter = null; continue; }
            if (Camera.main is not { } eye) continue;
            Vector3 direction = eye.transform.InverseTransformPoint(arc.Shooter.transform.position);
            // A gunner straight ahead gives 0 degrees, and one directly to the right gives
            // Atan2(1, 0), so the hinge turns by -90.
            arc.Hinge.localRotation = Angles.ToRotation(0, 0, -MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees);
        }
    }
}
