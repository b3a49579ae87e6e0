using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>How much life is left, of all there can be.</summary>
public sealed class HealthSlider : ShareDrawer<ObjectHealth>
{
    protected override (float, float) Share(ObjectHealth from) => (from.GetHealth(), from.GetMaxHealth());
}

/// <summary>The same as a number.</summary>
public sealed class HealthPointsReceiver : NumberReceiver<ObjectHealth>
{
    /// <summary>The points as they are, or in percent.</summary>
    public enum DisplayType { Points, Present }
    public DisplayType display;

    public DisplayType GetDisplayType() => display;
    public void SetDisplayType(DisplayType value) => display = value;
    protected override float Number(ObjectHealth from) =>
        display == DisplayType.Points ? from.GetHealth() : 100 / from.GetMaxHealth() * from.GetHealth();
}

/// <summary>Lets one who is badly hurt see worse.</summary>
public class DamageEffect : Component
{
    public CharacterHealth? characterHealth;
    /// <summary>Above this health there is nothing to be seen.</summary>
    public float startPoint = 50;
    public Image? image;
    public float maxAlpha = 1;
    public PostProcessVolume? postProcessVolume;
    public PostProcessProfile? postProcessProfile;

    protected override void LateUpdate()
    {
        if (!Life.IsAlive(characterHealth)) return;
        float least = characterHealth!.GetMinHealth(),
            hurt = startPoint == least ? 0 : Math.Clamp((characterHealth.GetHealth() - startPoint) / (least - startPoint), 0, 1);
        if (image.IsAlive()) CalculateImage(image, hurt);
        if (postProcessVolume.IsAlive()) CalculateVolume(postProcessVolume, hurt);
        if (postProcessProfile is not null) CalculateProfile(postProcessProfile, hurt);
    }

    protected virtual void CalculateImage(Image image, float linearValue) => image.color = image.color.WithAlpha(Math.Clamp(linearValue, 0, maxAlpha));
    protected virtual void CalculateVolume(PostProcessVolume volume, float linearValue) => volume.weight = linearValue;
    /// <summary>The picture's colours come apart and together again, the wider the less life is left.</summary>
    protected virtual void CalculateProfile(PostProcessProfile profile, float linearValue)
    {
        if (profile.chromaticAberration is { } lens) lens.intensity = PingPong(Time.time * linearValue, linearValue) + linearValue;
    }
    private static float PingPong(float way, float length) => length > 0 ? length - MathF.Abs(way % (2 * length) - length) : 0;
}
