using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Screens;

/// <summary>The panel with a gun's bars, radar and grade, 440 by 684.</summary>
public static class GunProfilePanel
{
    public const float Width = 440, Height = 684;
    private const float Radius = 105;

    public static UI_StatsRadarChart Build(Transform parent)
    {
        Plate panel = Widgets.Panel(parent, "Gun Profile");
        panel.rectTransform.SetSize(new(Width, Height));
        var chart = panel.sceneObject.AddComponent<UI_StatsRadarChart>();
        RectTransform content = Widgets.Group(panel.transform, "Content").Filling();
        (chart.damageValueText, chart.damageValueSlider) = Statistic(content, "Damage", 24, true);
        (chart.accuracyValueText, chart.accuracyValueSlider) = Statistic(content, "Accuracy", 74, true);
        (chart.rangeValueText, chart.rangeValueSlider) = Statistic(content, "Range", 124, true);
        (chart.rpmValueText, _) = Statistic(content, "Fire rate", 174, false);

        RectTransform center = Widgets.Group(content, "Radar").At(Corner.Bottom, 0, 208, 0, 0);
        foreach (float fraction in new[] { 1, 0.66f, 0.33f }) Web(center, Radius * fraction);
        chart.radar = Widgets.Add<RadarShape>(center, "Shape").At(Corner.Center, 0, 0, 0, 0);
        (chart.radar.raycastTarget, chart.radar.radius, chart.radar.color, chart.radar.centerColor) =
            (false, Radius, Style.Signal.WithAlpha(0.75f), Style.Signal.WithAlpha(0.2f));
        chart.vertexDotPrefab = Dot(center);
        chart.statDisplays = [.. Enumerable.Range(0, RadarShape.Points).Select(i => AxisLabel(center, i))];
        chart.statNames = ["Close quarters", "Assault", "Marksman", "Sniper", "Support"];

        Plate badge = Widgets.Add<Plate>(content, "Grade").At(Corner.TopRight, 28, 222, 64, 64);
        (badge.cut, badge.raycastTarget) = (Style.ChipCut, false);
        (chart.gunRatingObj, chart.gunRatingBG) = (badge.sceneObject, badge);
        chart.gunRatingText = Widgets.Label(badge.transform, "Letter", "", Style.ScreenTitle with { align = TextAlign.Center }, Style.OnBone).Filling();
        chart.tierListColor = [.. Enum.GetNames<EngagementProfileRating>().Select(grade => Color.Hex(GameTables.Shipped.Engagement.TierListColor[grade]))];
        badge.sceneObject.SetActive(false);

        chart.lockPanel = Cover(panel.transform, "Locked", "Run the trials with this gun to see its profile");
        chart.loadingPanel = Cover(panel.transform, "Loading", "Loading");
        return chart;
    }

    private static (Text, Slider) Statistic(Transform parent, string name, float y, bool bar)
    {
        Widgets.Label(parent, name, name, Style.Label, Style.Text2).AcrossTop(28, y, 28, 30);
        Text value = Widgets.Label(parent, name + " Value", "0",
            Style.Label with { weight = FontWeight.SemiBold, align = TextAlign.Right, tabularDigits = true }).AcrossTop(28, y, 28, 30);
        Slider line = Widgets.Bar(parent, name + " Bar").AcrossTop(28, y + 35, 28, 6);
        line.sceneObject.SetActive(bar);
        return (value, line);
    }

    private static void Web(Transform parent, float radius)
    {
        RadarShape ring = Widgets.Add<RadarShape>(parent, "Web").At(Corner.Center, 0, 0, 0, 0);
        (ring.raycastTarget, ring.radius, ring.color, ring.centerColor) = (false, radius, Style.Line.WithAlpha(0.07f), Style.Line.WithAlpha(0.07f));
        ring.Set([1, 1, 1, 1, 1]);
    }

    private static RectTransform Dot(Transform parent)
    {
        Plate dot = Widgets.Add<Plate>(parent, "Dot").At(Corner.Center, 0, 0, 10, 10);
        (dot.raycastTarget, dot.color) = (false, Style.Text1);
        dot.transform.localRotation = Angles.ToRotation(0, 0, 45);
        dot.sceneObject.SetActive(false);
        return dot.rectTransform;
    }

    private static Text AxisLabel(Transform parent, int axis)
    {
        (float sin, float cos) = MathF.SinCos(axis * MathF.Tau / RadarShape.Points);
        Text label = Widgets.Label(parent, "Axis " + axis, "", Style.Hint with { align = TextAlign.Center, anchor = TextAnchor.Middle, lineHeight = 1.15f });
        label.At(Corner.Center, sin * (Radius + 48), -cos * (Radius + 34), 150, 52);
        return label;
    }

    private static SceneObject Cover(Transform parent, string name, string text)
    {
        Plate cover = Widgets.Add<Plate>(parent, name).Filling(2, 2, 2, 2);
        (cover.color, cover.cut) = (Style.Ink8, Style.PanelCut);
        Widgets.Icon(cover.transform, name == "Locked" ? "lock" : "stats", Style.Text2).At(Corner.Center, 0, -60, 44, 44);
        Widgets.Label(cover.transform, "Text", text, Style.Label with { align = TextAlign.Center, wrap = true, anchor = TextAnchor.Top }, Style.Text2)
            .At(Corner.Center, 0, 40, 320, 120);
        cover.sceneObject.SetActive(false);
        return cover.sceneObject;
    }
}
