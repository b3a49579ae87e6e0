using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Drives the HUD's fire mode dial.</summary>
public static class FireModeDial
{
    private const float TurnSeconds = 0.125f, RestingAlpha = 0.55f;
    /// <summary>The needle's drawing points up, away from the mark that the angle is measured from.</summary>
    private const float offSet = 90;

    /// <summary>Shows only the fire modes that the gun has.</summary>
    public static void ShowModes(List<FiremodeUI> marks, GunObject gun)
    {
        foreach (FiremodeUI mark in marks) mark.sceneObject.SetActive(gun.firingModes.Exists(mode => mode.firingMode == mark.fireMode));
    }

    /// <summary>Highlights a fire mode and turns the needle to it. False if the dial doesn't have that mode.</summary>
    public static bool Select(RectTransform needle, List<FiremodeUI> marks, FIRING_MODE mode, bool instant = false)
    {
        foreach (FiremodeUI mark in marks)
            foreach (Graphic line in mark.marks) line.color = mark.fireMode == mode ? Style.Signal : Style.Text1.WithAlpha(RestingAlpha);
        if (marks.Find(mark => mark.fireMode == mode) is not { } chosen) return false;
        Vector2 direction = needle.anchoredPosition - chosen.rectTransform.anchoredPosition;
        needle.TweenLocalRotation(Angles.ToRotation(0, 0, MathF.Atan2(direction.Y, direction.X) * Angles.ToDegrees + offSet), instant ? 0 : TurnSeconds);
        return true;
    }
}
