using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.UIElements;

/// <summary>Keeps a number that is typed within its bounds.</summary>
public sealed class InputNumberValidator : Component
{
    public float minValue, maxValue = 1;
    public int decimalPoint;
    private InputField field = null!;

    protected override void Awake() => field = GetComponent<InputField>()!;
    protected override void OnEnable() => field.onEndEdit.AddListener(Check);
    protected override void OnDisable() => field.onEndEdit.RemoveListener(Check);

    private void Check(string text)
    {
        bool reads = float.TryParse(text, CultureInfo.InvariantCulture, out float number);
        if (reads && number >= minValue && number <= maxValue) return;
        field.SetTextWithoutNotify((reads ? Math.Clamp(number, minValue, maxValue) : minValue).ToString("F" + decimalPoint, CultureInfo.InvariantCulture));
    }
}

/// <summary>A slider's number, to read and to type.</summary>
public sealed class SliderField : Component
{
    public Slider slider = null!;
    public int decimalPoint = 2;
    /// <summary>Shows how far along the slider is instead of its value, from 0 to 1 or to 100.</summary>
    public bool editNormalized, asPercent;
    private InputField field = null!;
    private float lastSliderValue = float.NaN;

    protected override void Awake()
    {
        field = GetComponent<InputField>()!;
        field.accepts = letter => char.IsAsciiDigit(letter) || letter is '.' or '-' && decimalPoint > 0;
    }
    protected override void OnEnable() => field.onEndEdit.AddListener(Take);
    protected override void OnDisable() => field.onEndEdit.RemoveListener(Take);

    protected override void LateUpdate()
    {
        if (slider.value == lastSliderValue) return;
        lastSliderValue = slider.value;
        Write();
    }

    private float Top => asPercent ? 100 : 1;

    private void Take(string text)
    {
        if (!float.TryParse(text, CultureInfo.InvariantCulture, out float number)) slider.value = slider.minValue;
        else if (editNormalized) slider.normalizedValue = Math.Clamp(number, 0, Top) / Top;
        else slider.value = Math.Clamp(number, slider.minValue, slider.maxValue);
        Write();
    }

    private void Write()
    {
        float shown = editNormalized ? slider.normalizedValue * Top : slider.value;
        field.SetTextWithoutNotify(shown.ToString("F" + decimalPoint, CultureInfo.InvariantCulture));
    }
}
