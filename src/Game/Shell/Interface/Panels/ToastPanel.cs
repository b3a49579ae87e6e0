using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A one-line message that hides itself.</summary>
public sealed class ToastPanel
{
    private const float MoveSeconds = 0.4f, HoldSeconds = 1;

    public required SceneObject Root { get; init; }
    public required RectTransform Plate { get; init; }
    public required Text Line { get; init; }
    /// <summary>Icon and text; the plate takes their width.</summary>
    public required LayoutGroup Content { get; init; }

    public void Show(string text)
    {
        Line.text = text;
        Root.SetActive(true);
        Plate.SetActive(true);
        Plate.StopSizeTween();
        Plate.SetWidth(Content.PreferredSize(0).X);
        Plate.DoExpandUIAnimation(MoveSeconds, null);
        Tweens.After(MoveSeconds + HoldSeconds, () => Plate.DoExpandCloseUIAnimation(MoveSeconds, () => Plate.SetActive(false)), Plate, "end");
        Tweens.After(2 * MoveSeconds + 2 * HoldSeconds, () => Root.SetActive(false), Plate, "ground");
    }
}
