using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>How much life is left, of all there can be.</summary>
public sealed class HealthSlider
    : ShareDrawer<ObjectHealth> { protected override (float, float) Share(ObjectHealth from) => (from.GetHealth(), from.GetMaxHealth()); }

/// <summary>The same as a number.</summary>
public sealed class HealthPointsReceiver : CountReceiver<ObjectHealth>
{
    public enum DisplayType { Points, Present }
    public DisplayType display;
    protected override int Count(ObjectHealth from) =>
        (int)MathF.Ceiling(display == DisplayType.Points ? from.GetHealth() : 100 / from.GetMaxHealth() * from.GetHealth());
}

/// <summary>Reddens the picture for one who is badly hurt.</summary>
public class DamageEffect : Component
{
    public CharacterHealth? characterHealth;
    /// <summary>Above this health there is nothing to be seen.</summary>
    public float startPoint = 50;
    public Image? image;
    public float maxAlpha = 1;

    protected override void LateUpdate()
    {
        if (!Life.IsAlive(characterHealth)) return;
        float least = characterHealth!.GetMinHealth(),
            hurt = startPoint == least ? 0 : Math.Clamp((characterHealth.GetHealth() - startPoint) / (least - startPoint), 0, 1);
        if (image is not null) CalculateImage(image, hurt);
    }
    protected virtual void CalculateImage(Image image, float linearValue) => image.color = image.color.WithAlpha(Math.Clamp(linearValue, 0, maxAlpha));
}
