using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The red damage flash. After a lost round it stays at half strength until the next one begins.</summary>
public sealed class ScreenFlash : Component
{
    private const float Half = 0.5f;

    public Image flashImage = null!;
    public float flashDuration = 0.5f, flashAlpha;
    public bool flashing = true;

    public void TriggerFlash() => Show(flashAlpha = 1);
    public void ResetFlash()
    {
        flashing = true;
        Show(0);
    }

    protected override void Update()
    {
        if (flashAlpha <= (flashing ? 0 : Half)) return;
        flashAlpha -= Time.deltaTime / flashDuration;
        Show(flashAlpha);
    }

    private void Show(float alpha) => flashImage.color = new(1, 0, 0, MathF.Max(alpha, 0));
}
