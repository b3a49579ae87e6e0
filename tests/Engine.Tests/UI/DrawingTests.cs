/*
 * Checks when a canvas rebuilds its draw list, by counting redraws, and what that list contains.
 * Prepare and Overlay.Collect are called by hand after game.Frame, in the order of a real frame.
 * The cases are an idle canvas beside a changing one, a reset of the shared glyph atlas in the
 * middle of a frame, and a canvas in the world seen by its camera.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Engine.Tests.UI;

public class DrawingTests
{
    [Fact]
    public void Only_a_changed_canvas_is_redrawn_and_an_idle_one_makes_no_garbage()
    {
        using var game = new HeadlessGame();
        Canvas still = Canvas.Make("Still"), busy = Canvas.Make("Busy");
        Text label = Widgets.LabelOf(Widgets.Button(still.transform, "Button", "Text"));
        ScrollRect list = Widgets.List(still.transform, "List").At(Corner.Left, 0, 0, 300, 300);
        Widgets.RankRow(list.content!, "1", "Name", "2", Style.Text1, own: true);
        Text counter = Widgets.Label(busy.transform, "Counter", "0", Style.Value);
        // The first frames build everything and let the layout settle, so that counting starts
        // from rest.
        Draw(10);
        int before = still.Redraws, busyBefore = busy.Redraws;
        counter.text = "1";
        Draw(5);
        // Five frames follow the change of text, but only the first of them may redraw.
        Assert.Equal((before, busyBefore + 1), (still.Redraws, busy.Redraws));
        Assert.Equal(0, Garbage.Of(() => Draw(100)));
        // The label's parent moves, not the label, so a change further up the hierarchy must reach
        // the canvas as well.
        label.transform.parent!.localPosition += Vector3.UnitX;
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

    [Fact]
    public void A_frame_in_which_the_glyph_atlas_is_reset_still_shows_the_canvases_below()
    {
        using var game = new HeadlessGame();
        Canvas hud = Canvas.Make("Hud"), countdown = Canvas.Make("Countdown", order: 1);
        Widgets.Label(hud.transform, "Ammo", "30", Style.Value);
        Text digit = Widgets.Label(countdown.transform, "Digit", "3", Style.Value);
        var lists = new List<DrawList>();
        int generation = GlyphAtlas.Generation, redraws;
        do
        {
            // Each new size needs new glyph images, so the atlas fills up until it has to start
            // over, which its generation shows.
            digit.fontSize += 8;
            game.Frame();
            // Read again in each round before collecting, so that the check below counts only the
            // redraw caused by the reset.
            redraws = hud.Redraws;
            Overlay.Collect(lists);
        } while (generation == GlyphAtlas.Generation);
        // Nothing in the HUD changed, but its glyphs pointed into the old atlas, so it must be
        // drawn once more in that very frame.
        Assert.Equal(redraws + 1, hud.Redraws);
        Assert.Equal(2, lists.Count);
    }

    [Fact]
    public void A_world_space_canvas_is_projected_by_its_own_camera_only()
    {
        using var game = new HeadlessGame();
        var eye = new SceneObject("Eye").AddComponent<Camera>();
        Canvas sign = Canvas.MakeInWorld("Sign", new SceneObject("Post").transform, new(200, 100), 0.01f);
        Widgets.Panel(sign.transform, "Board").Filling();
        sign.transform.position = new(1, 2, 10);
        game.Frame();
        // Without a camera of its own, a canvas in the world has nothing to be projected by and
        // yields no list.
        Assert.Null(sign.Prepare(1280, 720));
        sign.worldCamera = eye;
        DrawList drawn = sign.Prepare(1280, 720)!;
        // The canvas is 200 by 100 units at a scale of 0.01 around (1, 2, 10), so its upper right
        // corner is at (1 + 1, 2 + 0.5).
        Vector3 corner = eye.WorldToViewport(new(2, 2.5f, 10)); // two metres wide, one high
        var max = new Vector2(float.MinValue);
        for (int i = 0; i < drawn.VertexCount; i++)
        {
            Vector4 at = Vector4.Transform(new Vector4(drawn.Vertices[i].position, 0, 1), drawn.ToClip!.Value);
            // Dividing by W and mapping -1 to 1 onto 0 to 1 gives viewport coordinates, so the
            // largest ones must match the corner seen by the camera.
            max = Vector2.Max(max, new Vector2(at.X, at.Y) / at.W / 2 + new Vector2(0.5f));
        }
        Assert.Equal(corner.X, max.X, 0.01f);
        Assert.Equal(corner.Y, max.Y, 0.01f);
        eye.sceneObject.SetActive(false);
        Assert.Null(sign.Prepare(1280, 720));
    }
}
