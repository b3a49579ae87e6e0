/*
 * Feeds scripted touches to a SwipeDetector on a surface that fills the canvas, and checks the
 * drag, momentum, pinch and tap values it offers after a frame. Touch sends one event and runs one
 * frame; tests that need several events within one frame call the player directly. The drag value
 * belongs to a single frame, so the number of frames run is part of what is tested. The last test
 * passes the same detector to an OrbitCamera, which turns by it.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Tests.Shell;

public sealed class SwipeTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly ScriptedInput player = new();
    private readonly SwipeDetector swipe = Widgets.Add<HitArea>(Canvas.Make("Canvas").transform, "Surface").Filling().sceneObject.AddComponent<SwipeDetector>();
    private int pinches;

    public SwipeTests() => swipe.Initialize(() => pinches++);
    public void Dispose() => game.Dispose();

    private void Touch(int finger, RawInputKind kind, float x, float y) { player.Touch(finger, kind, new(x, y)); game.Frame(); }

    [Fact]
    public void A_mostly_horizontal_drag_snaps_to_its_axis_pauses_with_the_finger_and_has_momentum()
    {
        Touch(0, RawInputKind.TouchDown, 300, 300);
        Touch(0, RawInputKind.TouchMove, 320, 300);
        // Both moves fall into one frame: from (320, 300) to (350, 310) is (30, 10), and the
        // smaller vertical part is dropped, which leaves (30, 0).
        player.Touch(0, RawInputKind.TouchMove, new(330, 303));
        player.Touch(0, RawInputKind.TouchMove, new(350, 310));
        game.Frame();
        Assert.Equal(new Vector2(30, 0), swipe.dragVector);
        Assert.Equal(DraggedDirection.Right, swipe.GetDragDirection());
        game.Frame();
        Assert.Equal(Vector2.Zero, swipe.dragVector);
        // After a pause the drag distance starts again from zero.
        Touch(0, RawInputKind.TouchMove, 400, 310);
        Touch(0, RawInputKind.TouchMove, 650, 310);
        Touch(0, RawInputKind.TouchUp, 650, 310);
        float momentum = swipe.dragReleaseMomentum;
        Assert.InRange(momentum, 4, 6);
        game.Advance(0.5f);
        // Momentum falls to 1/e in half a second, from 5 to about 1.84 for instance.
        Assert.Equal(momentum * MathF.Exp(-1), swipe.dragReleaseMomentum, 0.05f);
        game.Advance(3);
        // After 3.5 seconds e^-7 would still leave about 0.005 of 5, so a small rest has to be cut
        // off to exactly zero.
        Assert.Equal(0, swipe.dragReleaseMomentum);
        Assert.False(swipe.tapped);
        // A drag that rests before the release has none.
        Touch(0, RawInputKind.TouchDown, 300, 300);
        Touch(0, RawInputKind.TouchMove, 400, 300);
        Touch(0, RawInputKind.TouchMove, 650, 300);
        game.Advance(0.2f);
        Touch(0, RawInputKind.TouchUp, 650, 300);
        Assert.Equal(0, swipe.dragReleaseMomentum);
    }

    /// <summary>Turns by the drag in every frame, as the bench and the simulator do.</summary>
    private sealed class Turned : Component
    {
        public SwipeDetector swipe = null!;
        public float pixels;
        protected override void Update() => pixels += swipe.dragVector.X;
    }

    [Fact]
    public void A_slow_drag_moves_as_far_as_a_fast_one()
    {
        Turned turned = new SceneObject("Gun").AddComponent<Turned>();
        turned.swipe = swipe;
        Touch(0, RawInputKind.TouchDown, 300, 300);
        for (int x = 320; x <= 400; x += 20)
        {
            Touch(0, RawInputKind.TouchMove, x, 300);
            // The extra frame has no movement; a drag value that outlived its frame would be added
            // twice and give 200 instead of 100.
            game.Frame();
        }
        Assert.Equal(100, turned.pixels);
    }

    [Fact]
    public void Fingers_that_close_pinch_and_lifting_one_ends_it()
    {
        Touch(0, RawInputKind.TouchDown, 300, 300);
        Touch(1, RawInputKind.TouchDown, 500, 300);
        player.Touch(1, RawInputKind.TouchMove, new(400, 300));
        game.Frame();
        // Finger 1 goes from 500 to 400, so the gap shrinks from 200 to 100; the gap left and the
        // change are both 100 here.
        Assert.Equal((true, 100f), (swipe.pinching, swipe.pinchDistance));
        Touch(1, RawInputKind.TouchUp, 400, 300);
        Assert.Equal((false, 1), (swipe.pinching, pinches));
    }

    [Fact]
    public void Two_quick_taps_are_a_double_tap_until_the_next_press()
    {
        player.Tap(new Vector2(300, 300));
        game.Frame();
        Assert.Equal((true, false), (swipe.tapped, swipe.doubleTapped));
        player.Tap(new Vector2(300, 300));
        game.Frame();
        Assert.True(swipe.doubleTapped);
        player.Press(new(300, 300));
        game.Frame();
        Assert.False(swipe.doubleTapped);
    }

    [Fact]
    public void A_later_double_tap_has_the_full_time_again()
    {
        // Three rounds in a row show that the time used up by one pair does not shorten the next;
        // the 0.3 seconds between taps are within the limit.
        for (int i = 0; i < 3; i++)
        {
            player.Tap(new Vector2(300, 300));
            game.Advance(0.3f);
            player.Tap(new Vector2(300, 300));
            game.Frame();
            Assert.True(swipe.doubleTapped);
            game.Advance(1);
        }
    }

    [Fact]
    public void A_view_that_still_turns_stops_once_a_gun_part_is_dragged()
    {
        Camera eye = new SceneObject("Eye").AddComponent<Camera>();
        var orbit = new OrbitCamera(eye, swipe);
        Drag(held: false);
        float released = eye.transform.localEulerAngles.Y;
        orbit.Advance(held: false);
        Assert.NotEqual(released, eye.transform.localEulerAngles.Y);
        Drag(held: true);
        float dropped = eye.transform.localEulerAngles.Y;
        // With held set during the drag, the same release leaves no turning behind, not even the
        // rest from the first drag.
        orbit.Advance(held: false);
        Assert.Equal(dropped, eye.transform.localEulerAngles.Y);

        void Drag(bool held)
        {
            Touch(0, RawInputKind.TouchDown, 300, 300);
            foreach (int x in new[] { 330, 400 })
            {
                Touch(0, RawInputKind.TouchMove, x, 300);
                orbit.Advance(held);
            }
            Touch(0, RawInputKind.TouchUp, 400, 300);
        }
    }
}
