using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The colour picker, for tintable finishes and the reticle.</summary>
public sealed partial class WorkshopManager
{
    private const float CopyPasteSeconds = 0.25f;

    public RectTransform basicBuildColorBG = null!;
    public ColorPicker colorPicker = null!;
    public InputField colorPickerInputField = null!;
    public Button colorPickerCopyPasteButton = null!;
    /// <summary>The panel with the buttons to copy and to paste.</summary>
    public RectTransform colorPickerCopyPasteButtonHolder = null!;
    public Image colorPickerReviewImage = null!;
    /// <summary>The last colour that was used on a part, and the one that was copied: RRGGBB.</summary>
    private string tempColorPickerHex = PartFinish.White, copiedColorPickerHex = PartFinish.White;

    private void BindColors()
    {
        ShowCode(tempColorPickerHex);
        colorPicker.onColorChanged.AddListener(UpdateActiveGunPartColorChange);
        colorPickerInputField.accepts = static c => c == '#' || char.IsAsciiHexDigit(c);
        colorPickerInputField.onEndEdit.AddListener(OnColorCodeEntered);
        colorPickerInputField.keyHandler = static key =>
        {
            // Enter only leaves the field; it must not reach the page's Done button. Escape does, and the code counts all the same.
            bool enter = key is KeyCode.Enter or KeyCode.NumpadEnter;
            if (enter || key == KeyCode.Escape) Focus.Set(null);
            return enter;
        };
        colorPickerCopyPasteButton.OnClick(AudioManager.instance.PlayButton1SFX,
            () => ToggleColorCopyPasteUI(!colorPickerCopyPasteButtonHolder.sceneObject.activeSelf));
    }

    private void OnColorCodeEntered(string text)
    {
        if (text.TrimStart('#').Length == 6 && Color.TryParse(text, out Color color)) UseColor(color);
        else ShowCode(GunObject.ToHex(colorPicker.color));
    }

    private void ToggleColorCopyPasteUI(bool state)
    {
        RectTransform panel = colorPickerCopyPasteButtonHolder;
        if (!state && !panel.sceneObject.activeSelf) return;
        panel.SetActive(true);
        colorPickerCopyPasteButton.altShortcut = state ? KeyCode.Escape : KeyCode.None; // closes the panel before the page
        if (state)
        {
            colorPickerInputField.Select();
            panel.DoOpenPanelAnimation(null, CopyPasteSeconds);
        }
        else panel.DOClosePanelAnimation(() => panel.SetActive(false), CopyPasteSeconds);
    }

    /// <summary>A click beside the panel closes it.</summary>
    private void CheckForCamoColorCopyPasteClick() { if (camoChanging) ToggleColorCopyPasteUI(false); }

    public void OnCopyColorHex()
    {
        copiedColorPickerHex = GunObject.ToHex(colorPicker.color);
        ToggleColorCopyPasteUI(false);
    }

    public void OnPasteColorHex()
    {
        UseColor(Util.ParseColor(copiedColorPickerHex));
        ToggleColorCopyPasteUI(false);
    }

    private void UseColor(Color color)
    {
        colorPicker.SetWithoutNotify(color);
        UpdateActiveGunPartColorChange(color);
    }

    /// <summary>Tints the selected piece, or the reticle on the reticle page.</summary>
    public void UpdateActiveGunPartColorChange(Color color)
    {
        if (activeGun is not { } gun) return;
        if (reticleChanging) UpdateActiveGunReticleColorChange(color);
        else if (!camoChanging || activeFinish.type != CAMO_TYPE.COLOR) return;
        else
        {
            gun.ChangePartColor(currentActiveGunCategoryIndex, activeCategory.currentActivePartIndex, color, currentSeperateIndex);
            tempColorPickerHex = GunObject.ToHex(color);
        }
        ShowCode(GunObject.ToHex(color));
    }

    public void UpdateActiveGunReticleColorChange(Color color) => activeGun?.ChangeReticleColor(color);

    /// <summary>Sets the picker's colour without applying it.</summary>
    private void ShowColor(string hex)
    {
        colorPicker.SetWithoutNotify(Util.ParseColor(hex));
        ShowCode(hex);
    }

    private void ShowCode(string hex)
    {
        colorPickerReviewImage.color = Util.ParseColor(hex);
        if (!colorPickerInputField.isFocused) colorPickerInputField.SetTextWithoutNotify(hex);
    }
}
