/*
 * Shows a line of text on a plate that expands, holds and closes again through two delayed calls,
 * both counted from the start of Show.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A short message that hides itself.</summary>
public sealed class ToastPanel
{
    private const float MoveSeconds = 0.4f;

    public required SceneObject Root { get; init; }
    public required RectTransform Plate { get; init; }
    public required Text Line { get; init; }
    /// <summary>Icon and text; the plate takes their width.</summary>
    public required LayoutGroup Content { get; init; }

    public void Show(string text, float holdSeconds = 1)
    {
        Line.text = text;
        Root.SetActive(true);
        Plate.SetActive(true);
        // A size tween left from an earlier toast could overwrite the width set next.
        Plate.StopSizeTween();
        Plate.SetWidth(Content.PreferredSize(0).X);
        Plate.DoExpandUIAnimation(MoveSeconds, null);
        Tweens.After(MoveSeconds + holdSeconds, () => Plate.DoExpandCloseUIAnimation(MoveSeconds, () => Plate.SetActive(false)), Plate, "end");
        // With the default hold, closing starts at 1.4 s and the root goes at 2.8 s, after the
        // closing animation.
        Tweens.After(2 * MoveSeconds + holdSeconds + 1, () => Root.SetActive(false), Plate, "ground");
    }
}
