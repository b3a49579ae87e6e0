/*
 * Gives a text label feedback on its content: ScaleShake replays a scale animation when the string
 * changes, and BlendColor sets the colour from the number it reads. Both take the Text on their
 * own object in Awake and work independently.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.UIModules.UIElements.Animation;

/// <summary>Punches a label's scale when its text changes. The curve rises above 1 and returns.</summary>
public sealed class ScaleShake : Component
{
    public float duration = 0.25f;
    public Curve curve = Curve.EaseInOut();
    private Text text = null!;
    private Vector3 initialScale;
    private string? previousText;
    [NotCloned] private CoroutineObject? shaking;

    protected override void Awake() => (text, initialScale, shaking) = (GetComponent<Text>()!, transform.localScale, new(this));

    protected override void LateUpdate()
    {
        // previousText starts as null, so the first text seen also triggers a shake.
        if (text.text == previousText) return;
        previousText = text.text;
        shaking!.Start(Shake, force: true);
    }

    private IEnumerator Shake()
    {
        for (float t = 0; t < 1;)
        {
            t += Time.unscaledDeltaTime / duration;
            float size = curve.Evaluate(t);
            // The curve value is both the scale and the blend factor: 1.2 goes straight to 1.2
            // times the initial scale, while 0.5 goes halfway from the present scale to half size.
            // A curve ending at 1 restores the initial scale.
            transform.localScale = Vector3.Lerp(transform.localScale, initialScale * size, Math.Clamp(size, 0, 1));
            yield return null;
        }
    }
}

/// <summary>Colours a numeric label by its value.</summary>
public sealed class BlendColor : Component
{
    public float minNumber, maxNumber = 1;
    public Color minNumberColor = new(1, 0, 0), maxNumberColor = Color.white;
    private Text text = null!;

    protected override void Awake() => text = GetComponent<Text>()!;
    protected override void Update()
    {
        // Text that isn't a number keeps its last colour. The invariant culture takes a point as
        // the decimal sign, whatever the player's locale.
        if (!float.TryParse(text.text, CultureInfo.InvariantCulture, out float number)) return;
        // Equal limits would divide by zero, so they give the minimum colour. From 0 to 30, 15
        // gives 0.5 and 45 is held at 1.
        float t = maxNumber == minNumber ? 0 : Math.Clamp((number - minNumber) / (maxNumber - minNumber), 0, 1);
        text.color = Color.Lerp(minNumberColor, maxNumberColor, t);
    }
}
