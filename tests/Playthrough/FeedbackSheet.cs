/*
 * Drives each reachable control through its states with scripted input and compares the pictures.
 * Collect crops the screen to the control, takes the idle picture first as the baseline, and
 * records in WithoutFeedback each state whose Difference from it is too small. Sheet then lays out
 * all the pictures for viewing. Reachable also serves Monkey, which picks its targets from it.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Playthrough;

/// <summary>Captures every control on a page in four states (idle, hovered, pressed, focused) and lists those without visible feedback.</summary>
internal sealed class FeedbackSheet(ScriptedInput input, Action<float> advance, Func<PixelTexture> take)
{
    private const int Margin = 12, Width = 300, Height = 96, Columns = 4;
    /// <summary>The least visible change, in 8-bit levels averaged over the most changed tenth of the pixels.</summary>
    private const float MinDifference = 10;
    /// <summary>
    /// The order must match the pictures in Collect: state i is compared with picture i + 1,
    /// because picture 0 is the idle one.
    /// </summary>
    private static readonly string[] States = ["hover", "press", "focus"];

    public List<string> WithoutFeedback { get; } = [];

    public PixelTexture Collect()
    {
        List<(string Name, PixelTexture[] Pictures)> rows = [];
        foreach (Selectable control in Reachable())
        {
            Vector2 at = PointerDispatcher.CenterOf(control.sceneObject);
            (int left, int top, int width, int height) = ScreenRectOf(control);
            // The order matters: the press starts with the pointer already over the control, and
            // focus comes last, after the pointer has left.
            PixelTexture[] images = [Rest(), Under(), Held(), Keyed()];
            rows.Add((control.name, images));
            for (int i = 0; i < States.Length; i++)
                if (Difference(images[0], images[i + 1]) < MinDifference) WithoutFeedback.Add($"{control.name}: {States[i]}");

            PixelTexture Rest() { input.MoveTo(Vector2.Zero); return Cut(); }
            PixelTexture Under() { input.MoveTo(at); return Cut(); }
            PixelTexture Held()
            {
                input.Press(at);
                PixelTexture held = Cut();
                // Release elsewhere, so that it doesn't click.
                input.MoveTo(Vector2.Zero);
                input.Release(Vector2.Zero);
                return held;
            }
            PixelTexture Keyed()
            {
                // Lets the look of the press fade first, so that it isn't taken for focus
                // feedback.
                advance(0.2f);
                Focus.Set(control, show: true);
                PixelTexture keyed = Cut();
                Focus.Set(null);
                return keyed;
            }
            PixelTexture Cut()
            {
                // Gives the control time to show its new state before the capture.
                advance(0.2f);
                return ContactSheet.Crop(take(), left, top, width, height);
            }
        }
        return Sheet(rows.ConvertAll(static row => row.Pictures));
    }

    /// <summary>
    /// A control counts only if it is interactable and a click on its centre would reach it, which
    /// leaves out those covered by something else.
    /// </summary>
    public static List<Selectable> Reachable() =>
        [.. World.RootObjects.SelectMany(static top => top.GetComponentsInChildren<Selectable>())
            .Where(static control => control.IsInteractable() && ReceivesClicks(control))];

    /// <summary>
    /// The topmost hit may be a child such as a label, so its nearest Selectable upwards is
    /// compared.
    /// </summary>
    private static bool ReceivesClicks(Selectable control) =>
        PointerDispatcher.HitTest(PointerDispatcher.CenterOf(control.sceneObject)) is { } top && top.GetComponentInParent<Selectable>() == control;

    private static (int Left, int Top, int Width, int Height) ScreenRectOf(Selectable control)
    {
        var rect = (RectTransform)control.transform;
        Vector3 low = rect.TransformPoint(new(rect.rect.Min, 0)), high = rect.TransformPoint(new(rect.rect.Max, 0));
        // Y grows upwards in the transform but downwards in the image, hence the flip: on a screen
        // 720 high, a top edge at 700 becomes 20, and 8 with the margin. Clamping to the screen
        // keeps Crop inside the capture.
        int left = Math.Max(0, (int)low.X - Margin), top = Math.Max(0, (int)(Screen.height - high.Y) - Margin);
        return (left, top, Math.Min(Screen.width, (int)high.X + Margin) - left, Math.Min(Screen.height, (int)(Screen.height - low.Y) + Margin) - top);
    }

    private static float Difference(PixelTexture one, PixelTexture other)
    {
        // Each pixel counts with its most changed colour channel; alpha is ignored. Only the top
        // tenth after sorting is averaged, so a thin outline isn't diluted: if 50 of 1000 pixels
        // change by 40, the top 100 average 20.
        int[] steps = new int[one.Pixels.Length];
        for (int i = 0; i < steps.Length; i++)
            for (int channel = 0; channel < 24; channel += 8)
                steps[i] = Math.Max(steps[i], Math.Abs((int)(one.Pixels[i] >> channel & 255) - (int)(other.Pixels[i] >> channel & 255)));
        Array.Sort(steps);
        return (float)steps.AsSpan(steps.Length * 9 / 10).ToArray().Average();
    }

    /// <summary>Two controls per row, each in its four states.</summary>
    private static PixelTexture Sheet(List<PixelTexture[]> rows)
    {
        var sheet = new PixelTexture(Width * Columns * 2, Height * ((rows.Count + 1) / 2));
        Array.Fill(sheet.Pixels, 0xFF404040);
        for (int r = 0; r < rows.Count; r++)
            for (int c = 0; c < Columns; c++)
            {
                PixelTexture image = rows[r][c];
                // The smallest whole factor that fits the cell: 700 x 100 needs 3 for the width
                // and 2 for the height, so 3 is used. Small images aren't enlarged.
                int downscale = Math.Max(1, Math.Max((image.width + Width - 1) / Width, (image.height + Height - 1) / Height));
                for (int y = 0; y < image.height / downscale; y++)
                    for (int x = 0; x < image.width / downscale; x++)
                        sheet.Pixels[(r / 2 * Height + y) * sheet.width + (r % 2 * Columns + c) * Width + x] =
                            image.Pixels[y * downscale * image.width + x * downscale];
            }
        return sheet;
    }
}
