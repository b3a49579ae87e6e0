using Tolerance.Engine.UI;

namespace Tolerance.Engine.Tests.UI;

public class DrawingTests
{
    [Fact]
    public void Only_a_changed_canvas_is_drawn_anew_and_an_idle_one_makes_no_garbage()
    {
        using var game = new HeadlessGame();
        Canvas still = Canvas.Make("Still"), busy = Canvas.Make("Busy");
        Text label = Widgets.LabelOf(Widgets.Button(still.transform, "Button", "Text"));
        ScrollRect list = Widgets.List(still.transform, "List").At(Corner.Left, 0, 0, 300, 300);
        Widgets.RankRow(list.content!, "1", "Name", "2", Style.Text1, own: true);
        Text counter = Widgets.Label(busy.transform, "Counter", "0", Style.Value);
        Draw(10);
        int before = still.Redraws, busyBefore = busy.Redraws;
        counter.text = "1";
        Draw(5);
        Assert.Equal((before, busyBefore + 1), (still.Redraws, busy.Redraws));
        Assert.Equal(0, Garbage.Of(() => Draw(100)));
        label.transform.parent!.localPosition += System.Numerics.Vector3.UnitX;
        Draw(1);
        Assert.Equal(before + 1, still.Redraws);

        void Draw(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                game.Frame();
                still.Prepare(1280, 720);
                busy.Prepare(1280, 720);
            }
        }
    }
}
