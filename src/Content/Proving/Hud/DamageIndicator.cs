using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.HUD;

namespace Tolerance.Content.Proving;

/// <summary>Arcs around the crosshair that point to whoever is hitting the player.</summary>
internal sealed class DamageIndicator : Component
{
    private const float Radius = 210, Seconds = 1.6f;

    private sealed class Mark(RectTransform hinge, Plate[] strokes, Text far)
    {
        private int metres = -1;
        public RectTransform Hinge => hinge;
        public Gunner? Shooter;
        public float Since = float.NegativeInfinity;
        public void Fade(float alpha)
        {
            foreach (Plate stroke in strokes) stroke.color = Style.Loss.WithAlpha(alpha);
            far.alpha = alpha;
        }
        public void Measure(float distance)
        {
            if (metres == (int)distance) return;
            far.text = $"{metres = (int)distance} m";
        }
    }

    private Mark[] marks = [];

    public static void Build(Transform canvas, ObjectHealth health)
    {
        var shown = Widgets.Group(canvas, "Shot Direction").At(Corner.Center, 0, 0, 0, 0).sceneObject.AddComponent<DamageIndicator>();
        shown.marks = [.. Enumerable.Range(0, 3).Select(_ => Draw(shown.transform))];
        health.OnTakeDamageCallback += _ => shown.Point();
    }

    private static Mark Draw(Transform middle)
    {
        RectTransform hinge = Widgets.Group(middle, "Mark").At(Corner.Center, 0, 0, 0, 0);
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
        // The shooter's distance, kept upright as the arc rotates.
        Text far = Widgets.Label(hinge, "Distance", "", Style.Label with { align = TextAlign.Center }, Style.Text1).At(Corner.Center, 0, -Radius, 90, 24);
        far.sceneObject.AddComponent<UIBillboardEffect>().targetReference = middle;
        (far.sceneObject.AddComponent<RectTransformPlacer>().relativeObject, far.outline, far.outlineColor) = (hinge, 2, Style.Ink9.WithAlpha(0.5f));
        var mark = new Mark(hinge, strokes, far);
        mark.Fade(0);
        return mark;
    }

    /// <summary>Takes the gunner with the most recoil left as the shooter.</summary>
    private void Point()
    {
        if (SceneObject.FindAll<Gunner>().MaxBy(static gunner => gunner.recoil) is not { recoil: > 0.001f } shooter) return;
        Mark mark = marks.FirstOrDefault(mark => mark.Shooter == shooter) ?? marks.MinBy(static mark => mark.Since)!;
        (mark.Shooter, mark.Since) = (shooter, Time.time);
    }

    protected override void LateUpdate()
    {
        foreach (Mark mark in marks)
        {
            if (!mark.Shooter.IsAlive()) continue;
            float left = 1 - (Time.time - mark.Since) / Seconds;
            mark.Fade(Math.Clamp(left * 1.5f, 0, 0.9f));
            if (left <= 0) { mark.Shooter = null; continue; }
            if (Camera.main is not { } eye) continue;
            Vector3 way = eye.transform.InverseTransformPoint(mark.Shooter.transform.position);
            mark.Measure(way.Length());
            mark.Hinge.localRotation = Angles.ToRotation(0, 0, -MathF.Atan2(way.X, way.Z) * Angles.ToDegrees);
        }
    }
}
