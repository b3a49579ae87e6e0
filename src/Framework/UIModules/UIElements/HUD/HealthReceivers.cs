/*
 * Shows an object's health as a bar, a number or a screen effect. The bar and the number only
 * supply values, and their Receiver base classes poll the source and write to the element.
 * DamageEffect polls in its own LateUpdate and turns low health into one factor from 0 to 1, which
 * drives whichever of its image, volume and profile are set.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>A health bar.</summary>
public sealed class HealthSlider : FractionBarDrawer<ObjectHealth>
{
    protected override (float, float) GetValues(ObjectHealth from) => (from.GetHealth(), from.GetMaxHealth());
}

/// <summary>Health as a number.</summary>
public sealed class HealthPointsReceiver : NumberReceiver<ObjectHealth>
{
    /// <summary>Absolute points or a percentage.</summary>
    public enum DisplayType { Points, Present }
    public DisplayType display;

    /// <summary>
    /// The percentage scales 100 by the share of health left: 50 of 200 gives 100 / 200 * 50 = 25.
    /// </summary>
    protected override float Number(ObjectHealth from) =>
        display == DisplayType.Points ? from.GetHealth() : 100 / from.GetMaxHealth() * from.GetHealth();

    public DisplayType GetDisplayType() => display;
    public void SetDisplayType(DisplayType value) => display = value;
}

/// <summary>Low-health screen effect.</summary>
public class DamageEffect : Component
{
    public CharacterHealth? characterHealth;
    /// <summary>The effect starts below this health.</summary>
    public float startPoint = 50;
    public Image? image;
    public float maxAlpha = 1;
    public PostProcessVolume? postProcessVolume;
    public PostProcessProfile? postProcessProfile;

    protected override void LateUpdate()
    {
        if (!LifetimeExtensions.IsAlive(characterHealth)) return;
        // Rises from 0 at startPoint to 1 at the minimum health: with 50 and 0, a health of 20
        // gives -30 / -50 = 0.6, and 70 is clamped to 0. The equality test avoids a division by
        // zero.
        float minHealth = characterHealth!.GetMinHealth(),
            hurt = startPoint == minHealth ? 0 : Math.Clamp((characterHealth.GetHealth() - startPoint) / (minHealth - startPoint), 0, 1);
        if (image.IsAlive()) CalculateImage(image, hurt);
        if (postProcessVolume.IsAlive()) CalculateVolume(postProcessVolume, hurt);
        if (postProcessProfile is not null) CalculateProfile(postProcessProfile, hurt);
    }

    /// <summary>
    /// maxAlpha is a cap and not a scale: with 0.5, a factor of 0.3 stays 0.3 and 0.6 becomes 0.5.
    /// </summary>
    protected virtual void CalculateImage(Image image, float linearValue) => image.color = image.color.WithAlpha(Math.Clamp(linearValue, 0, maxAlpha));
    protected virtual void CalculateVolume(PostProcessVolume volume, float linearValue) => volume.weight = linearValue;
    /// <summary>Pulsing chromatic aberration, stronger at lower health.</summary>
    protected virtual void CalculateProfile(PostProcessProfile profile, float linearValue)
    {
        // At a steady factor of 0.6 the intensity swings between 0.6 and 1.2.
        if (profile.chromaticAberration is { } lens) lens.intensity = PingPong(Time.time * linearValue, linearValue) + linearValue;
    }
    /// <summary>
    /// A triangle wave from 0 to length and back: for length 0.6, times 0, 0.6 and 0.9 give 0, 0.6
    /// and 0.3. A zero length returns early because the remainder would be NaN.
    /// </summary>
    private static float PingPong(float time, float length) => length > 0 ? length - MathF.Abs(time % (2 * length) - length) : 0;
}
