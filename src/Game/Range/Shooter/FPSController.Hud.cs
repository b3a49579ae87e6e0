/*
 * Connects the range HUD to the controller and keeps it showing the equipped gun. BindHud comes
 * first, since it records where the crosshair's arms rest and sets up the hit marker that other
 * methods use. ShowGun then refreshes the readouts and buttons for a newly equipped gun, after
 * which shots, reloads and hits update single parts.
 */
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

// The range HUD's readouts and buttons.
public sealed partial class FPSController
{
    private const float CrosshairScale = 0.6f, CrosshairPerMetre = 25, HitSeconds = 0.25f;

    private float crosshairSpread, defaultCrosshairSpread, hipFireCrosshairSpread;
    private Vector2[] crosshairRest = [];
    private CanvasGroup hitMarker = null!;

    /// <summary>
    /// UpdateCrosshair addresses the rest positions by number, so this order of up, down, left,
    /// right must stay.
    /// </summary>
    private RectTransform[] CrosshairLines => [crosshairUp, crosshairDown, crosshairLeft, crosshairRight];

    /// <summary>
    /// To be run once: a second run would add the listeners again and take the arms' spread
    /// positions for their rest positions.
    /// </summary>
    private void BindHud()
    {
        crosshairRest = [.. CrosshairLines.Select(arm => arm.anchoredPosition)];
        hitMarker = hitCrosshairUp.parent!.sceneObject.GetOrAddComponent<CanvasGroup>();
        hitMarker.blocksRaycasts = false;
        HoldButton trigger = shootButtonET.sceneObject.GetOrAddComponent<HoldButton>();
        (trigger.Pressed, trigger.Released) = (OnShootButtonDown, OnShootButtonUp);
        reloadButton.onClick.AddListener(OnReloadButton);
        aimDownSightButton2.onClick.AddListener(OnADS2Button);
        inspectGunButton.onClick.AddListener(Inspect);
        fireModeButton.onClick.AddListener(ChangeFiringMode);
        zoom3xButton.onClick.AddListener(DoZoom);
        openZoomSliderButton.onClick.AddListener(() => ToggleSlider(true));
        closeZoomSliderButton.onClick.AddListener(() => ToggleSlider(false));
        zoomSlider.onValueChanged.AddListener(OnZoomSlid);
        openSettingsButton.OnClick(AudioManager.instance.PlayButton1SFX, () => SettingsManager.instance.ToggleSettingsUI(true, false));
    }

    /// <summary>
    /// Reads traits, currentBulletCount and the firing mode, so these must already belong to the
    /// new gun.
    /// </summary>
    private void ShowGun(GunObject gun)
    {
        FireModeDial.ShowModes(fireModeUIList, gun);
        fireModeButton.SetActive(traits.IsFirearm);
        shootButtonImg.icon = traits.Icon;
        UpdateAmmoUI();
        UpdateFiringModeUI();
        foreach (Button button in (Button[])[aimDownSightButton1, aimDownSightButton2]) button.sceneObject.SetActive(!traits.IsThrown);
        reloadButton.sceneObject.SetActive(!traits.IsThrown);
        reloadButton.highlighted = false;
        inspectGunButton.highlighted = false;
        InitializeCrosshair(gun);
        AssignActiveGunAccessoriesToButton(toggleGunAccessoryButtons, gun);
        for (int i = 0; i < toggleGunAccessoryButtons.Length; i++) ToggleGunAccessory(i, 0, false);
    }

    public void UpdateAmmoUI()
    {
        ammoCountText.text = currentBulletCount.ToString(System.Globalization.CultureInfo.InvariantCulture);
        magazineText.text = $"/ {magazineMaxBulletCount}";
    }

    public void UpdateFiringModeUI()
    {
        if (FireModeDial.Select(fireModeNeedle, fireModeUIList, currentFiringMode)) AudioManager.instance.PlayFireSelector();
    }

    /// <summary>Sizes the crosshair to the gun's hip-fire spread.</summary>
    private void InitializeCrosshair(GunObject gun)
    {
        // A HipSpread of 0.2 gives 0.2 * 1 * 25 = 5, so the default value is 10 and the hip-fire
        // value 12.5; reduced hip-fire spread makes them a tenth. Without kicks they are 0.
        float spread = (gun.kicks?.HipSpread ?? 0) * HipSpreadFactor(gun) * CrosshairPerMetre;
        crosshairSpread = defaultCrosshairSpread = 2 * spread;
        hipFireCrosshairSpread = 2.5f * spread;
        hitMarker.alpha = 0;
    }

    /// <summary>Eases the crosshair toward a spread: wider on each shot, then back.</summary>
    private void UpdateCrosshair(float _spread, bool _hipFire)
    {
        // The same values also set the speed per second. From 6, a hip-fire value of 12.5 heads
        // for 0.6 * 12.5 = 7.5; a frame of 0.016 s covers 12.5 * 0.016 = 0.2 of the gap and gives
        // 6.3. The clamp keeps a long frame from overshooting.
        float rate = _hipFire ? hipFireCrosshairSpread : defaultCrosshairSpread;
        crosshairSpread += (CrosshairScale * _spread - crosshairSpread) * Math.Clamp(rate * Time.deltaTime, 0, 1);
        crosshairUp.anchoredPosition = crosshairRest[0] + new Vector2(0, crosshairSpread);
        crosshairDown.anchoredPosition = crosshairRest[1] - new Vector2(0, crosshairSpread);
        crosshairLeft.anchoredPosition = crosshairRest[2] - new Vector2(crosshairSpread, 0);
        crosshairRight.anchoredPosition = crosshairRest[3] + new Vector2(crosshairSpread, 0);
    }

    private void ToggleCrosshair(bool _state) => crosshairUp.parent!.sceneObject.SetActive(_state);

    /// <summary>Flashes the hit marker.</summary>
    public void ToggleCrosshairHit()
    {
        Transform marker = hitMarker.transform;
        marker.sceneObject.SetActive(true);
        // The easing holds the marker bright at first: halfway, at 0.125 s, alpha is still 1 - 0.5
        // * 0.5 = 0.75.
        Tweens.Value(1, 0, HitSeconds, value => hitMarker.alpha = value, hitMarker, "alpha").SetEase(Ease.InQuad);
        marker.localScale = new(1.35f);
        marker.TweenScale(1, HitSeconds * 0.5f);
    }
}
