/*
 * Fills one card of a crate opening and moves it from hidden to face up. Assign sets the content
 * and leaves the object inactive, Fly activates it with its back showing, and Flip swaps the back
 * for the face. SnapFaceUp jumps straight to the face-up pose instead. Fly and SnapFaceUp both end
 * at restPosition, which the first Assign records, so Assign has to come before either.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A card in the crate opening: it flies in face down, flips and then shows its badges.</summary>
public sealed class CrateItemGainAnimation : Component
{
    private const float FlightSeconds = 0.44f, HalfFlipSeconds = 0.09f, BadgeSeconds = 0.1f, BackAlpha = 0.5f;

    public Text crateItemGainName = null!, rarityText = null!, refundText = null!;
    public Image crateItemGainIMG = null!, crateBGIMG = null!, cardBackRarity = null!;
    public SceneObject upgradeIndicatorUI = null!, newGunIndicatorUI = null!, refundUI = null!, cardBack = null!;
    [NotCloned] private Vector3 restPosition;
    [NotCloned] private bool pivotCentered;

    public RARITY rarity { get; private set; }

    public void Assign(string gunName, Sprite? gunSprite, RARITY gunRarity)
    {
        (crateItemGainName.text, crateItemGainIMG.sprite, rarity) = (gunName, gunSprite, gunRarity);
        rarityText.text = rarity.Label();
        RarityColors.Tint(crateBGIMG, rarity, 0.42f);
        // The back is tinted too, to tease the rarity.
        RarityColors.Tint(cardBackRarity, rarity, BackAlpha);
        ToggleUpgradeIndicator(false);
        ToggleNewGunIndicator(false);
        ToggleRefundUI(false);
        // Runs on the first Assign only, so a card that is assigned again in mid-flight can't
        // record a passing position as its resting place.
        if (!pivotCentered) { pivotCentered = true; RevealAnimations.CenterPivot((RectTransform)transform); restPosition = transform.localPosition; }
        sceneObject.SetActive(false);
    }

    /// <summary>Flies in face down from a screen position.</summary>
    public void Fly(Vector3 from, float roll)
    {
        // The flight runs in world space because it starts at a point outside the card's parent,
        // so the local resting place is converted once here.
        Vector3 to = transform.parent!.TransformPoint(restPosition);
        float arcHeight = Screen.height * 0.16f;
        sceneObject.SetActive(true);
        cardBack.SetActive(true);
        new Tween(FlightSeconds, progress =>
        {
            // The sine adds height that is zero at both ends and greatest at half progress: 0.16
            // of the screen, or about 173 on a height of 1080. Capping progress at 1 keeps the
            // sine from turning negative and dipping the card below its target.
            transform.position = Vector3.Lerp(from, to, progress) + new Vector3(0, MathF.Sin(MathF.PI * Math.Min(progress, 1)) * arcHeight, 0);
            transform.localScale = new(0.1f + 0.9f * progress);
            transform.localRotation = Angles.ToRotation(0, 0, roll * (1 - progress));
        }, target: transform, channel: "fly").SetEase(Ease.OutCubic);
    }

    /// <summary>
    /// Narrows the card to zero width, hides the back while the card is edge-on and the swap can't
    /// be seen, then widens it again. The two halves take 0.09 and 0.144 seconds.
    /// </summary>
    public void Flip() => transform.TweenScale(new Vector3(0, 1.06f, 1), HalfFlipSeconds).SetEase(Ease.InQuad).OnComplete(() =>
    {
        cardBack.SetActive(false);
        transform.TweenScale(Vector3.One, HalfFlipSeconds * 1.6f).SetEase(Ease.OutBack);
    });

    /// <summary>Snaps face up to its final position.</summary>
    public void SnapFaceUp()
    {
        // Comes before the pose is set, since a flight or flip still running would overwrite it.
        Tween.Kill(transform);
        sceneObject.SetActive(true);
        cardBack.SetActive(false);
        (transform.localPosition, transform.localScale, transform.localRotation) = (restPosition, Vector3.One, Quaternion.Identity);
    }

    public void ToggleUpgradeIndicator(bool state) => Toggle(upgradeIndicatorUI, state);
    public void ToggleNewGunIndicator(bool state) => Toggle(newGunIndicatorUI, state);
    public void SetRefundText(string text) => refundText.text = text;

    /// <summary>A surplus card can't be used for an upgrade, so the refund replaces that badge.</summary>
    public void ToggleRefundUI(bool state)
    {
        Toggle(refundUI, state);
        // Only showing the refund touches the upgrade badge; hiding the refund doesn't bring it
        // back.
        if (state) ToggleUpgradeIndicator(false);
    }

    private static void Toggle(SceneObject badge, bool state)
    {
        badge.SetActive(state);
        // Starting from zero makes the badge pop in again each time it is switched on.
        badge.transform.localScale = Vector3.Zero;
        if (state) badge.transform.DoScale(1, null, BadgeSeconds);
    }
}
