using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.UIElements;

/// <summary>Validates a numeric field when editing ends. Focusing the field selects its text.</summary>
public abstract class NumberFieldValidator : Component
{
    protected InputField field = null!;

    protected override void Awake()
    {
        field = GetComponent<InputField>()!;
        field.selectAllOnFocus = true;
    }
    protected override void OnEnable() => field.onEndEdit.AddListener(Validate);
    protected override void OnDisable()
    {
        if (field.isFocused) Validate(field.text); // the page closes while the player types
        field.onEndEdit.RemoveListener(Validate);
    }

    /// <summary>Corrects the entered text.</summary>
    protected abstract void Validate(string text);
}

/// <summary>Clamps the entered number to a range.</summary>
public sealed class InputNumberValidator : NumberFieldValidator
{
    public float minValue, maxValue = 1;
    public int decimalPoint;

    protected override void Validate(string text)
    {
        bool reads = float.TryParse(text, CultureInfo.InvariantCulture, out float number);
        if (reads && number >= minValue && number <= maxValue) return;
        field.SetTextWithoutNotify((reads ? Math.Clamp(number, minValue, maxValue) : minValue).ToString("F" + decimalPoint, CultureInfo.InvariantCulture));
    }
}

/// <summary>Clears a frame rate that doesn't start with 1 to 9, and caps one above the maximum.</summary>
public sealed class InputFrameRateValidator : NumberFieldValidator
{
    public int maxFrameRate = 60;

    protected override void Validate(string text)
    {
        if (field.text != text) return; // the setting has already put the current limit back
        if (text.Length == 0 || text[0] is < '1' or > '9') field.SetTextWithoutNotify("");
        else if (int.TryParse(text, CultureInfo.InvariantCulture, out int rate) && rate > maxFrameRate)
            field.SetTextWithoutNotify(maxFrameRate.ToString(CultureInfo.InvariantCulture));
    }
}

/// <summary>An editable number field linked to a slider.</summary>
public sealed class SliderField : Component
{
    public Slider slider = null!;
    public int decimalPoint = 2;
    /// <summary>Shows the slider's normalised value, from 0 to 1 or as a percentage.</summary>
    public bool editNormalized, asPercent;
    private InputField field = null!;
    private float lastSliderValue = float.NaN;

    protected override void Awake()
    {
        field = GetComponent<InputField>()!;
        field.selectAllOnFocus = true;
        field.accepts = letter => char.IsAsciiDigit(letter) || letter == '-' || letter == '.' && !TakesWholeNumbers;
    }
    protected override void OnEnable() => field.onEndEdit.AddListener(OnEndEdit);
    protected override void OnDisable()
    {
        if (field.isFocused) OnEndEdit(field.text); // the page closes while the player types
        field.onEndEdit.RemoveListener(OnEndEdit);
    }

    protected override void LateUpdate()
    {
        if (slider.value == lastSliderValue) return;
        slider.value = Rounded(slider.value);
        lastSliderValue = slider.value;
        Write();
    }

    private bool TakesWholeNumbers => slider.step > 0 && slider.step % 1 == 0;
    /// <summary>Rounds to the displayed precision.</summary>
    private float Rounded(float number) => decimalPoint > 0 ? MathF.Round(number, decimalPoint) : number;
    private float NormalizedMax => asPercent ? 100 : 1;

    private void OnEndEdit(string text)
    {
        if (!float.TryParse(text, CultureInfo.InvariantCulture, out float number)) slider.value = slider.minValue;
        else if (editNormalized) slider.normalizedValue = Math.Clamp(Rounded(number), 0, NormalizedMax) / NormalizedMax;
        else slider.value = Math.Clamp(Rounded(number), slider.minValue, slider.maxValue);
        Write();
    }

    private void Write()
    {
        float shown = editNormalized ? slider.normalizedValue * NormalizedMax : slider.value;
        field.SetTextWithoutNotify(shown.ToString("F" + decimalPoint, CultureInfo.InvariantCulture));
    }
}
