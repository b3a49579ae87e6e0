/*
 * Checks the camera's conversions and matrices against one another instead of against stored
 * pictures: screen positions and rays, reversed depth, reprojection into the previous frame, and
 * culling with its sort order and signature. Each test first opens a HeadlessGame and only then
 * creates scene objects. Make supplies a tilted camera and Ball a small rendered sphere; the tests
 * place points in the camera's own space, so the expected distance is known whatever the pose.
 */
using System.Numerics;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine.Tests.Rendering;

public class CameraTests
{
    /// <summary>
    /// The pose is off every axis on purpose of the checks: with a camera at the origin, swapped
    /// axes or a wrong sign could cancel out. A flatSize of zero gives a perspective camera with a
    /// field of view of 50, and anything above zero an orthographic one.
    /// </summary>
    private static Camera Make(ViewRect viewport, float flatSize = 0)
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.transform.SetPositionAndRotation(new(3, 2, -5), Angles.ToRotation(12, -35, 4));
        (camera.viewport, camera.orthographicSize, camera.fieldOfView) = (viewport, flatSize, 50);
        return camera;
    }

    [Theory]
    [InlineData(0, 0, 1, 1, 0)]
    [InlineData(0.5f, 0, 0.5f, 1, 0)] // the right half of a split screen
    [InlineData(0, 0.25f, 1, 0.5f, 2)] // orthographic
    public void A_point_and_the_ray_through_its_pixel_meet(float x, float y, float width, float height, float flatSize)
    {
        using var game = new HeadlessGame();
        var camera = Make(new(x, y, width, height), flatSize);
        // The point lies 6 units ahead of the camera, which is why the Z of its screen position
        // must come out as 6 in either projection.
        var point = camera.transform.TransformPoint(new(0.4f, 0.7f, 6));

        var pixel = camera.WorldToScreen(point);
        Assert.Equal(6, pixel.Z, 3);
        Assert.InRange(pixel.X, x * Screen.width, (x + width) * Screen.width);
        Assert.True(pixel.Y > (y + height / 2) * Screen.height); // above the middle, as pixels count upwards
        var ray = camera.ScreenPointToRay(new(pixel.X, pixel.Y));
        // For a direction of unit length, the length of this cross product is the distance between
        // the point and the ray's line, so it needs no knowledge of where along the ray the point
        // lies.
        Assert.InRange(Vector3.Cross(ray.Direction, point - ray.Origin).Length(), 0, 0.001f);
        // The way back depends on pixel.Z, since X and Y alone describe a whole ray.
        Assert.InRange(Vector3.Distance(camera.ScreenToWorld(pixel), point), 0, 0.001f);
    }

    [Theory, InlineData(0), InlineData(2)] // perspective and orthographic
    public void Reversed_depth_runs_from_one_to_zero_and_tells_distant_surfaces_a_centimetre_apart(float flatSize)
    {
        using var game = new HeadlessGame();
        Camera camera = Make(new(0, 0, 1, 1), flatSize);
        (camera.nearClip, camera.farClip) = (0.02f, 2500);
        Assert.Equal(1, DepthAt(0.02f), 3);
        Assert.Equal(0, DepthAt(2500), 6);
        // In perspective these depths are near 0.00006 and differ by about 2e-9. Floats that close
        // to zero are fine enough to hold that, whereas close to one, where steps are about 6e-8,
        // both would round to the same value.
        Assert.True(DepthAt(300) > DepthAt(300.01f));

        float DepthAt(float distance)
        {
            Vector3 point = camera.transform.TransformPoint(new(0, 0, distance));
            // Vectors are rows here, so the matrix on the left applies first: world to camera,
            // then projection. The division by W below is what makes perspective depth comparable.
            var clip = Vector4.Transform(new Vector4(point, 1), camera.worldToCamera * camera.reversedProjection);
            return clip.Z / clip.W;
        }
    }

    [Fact]
    public void Reprojection_finds_a_point_in_the_previous_frame_unless_the_camera_was_cut()
    {
        using var game = new HeadlessGame();
        Camera camera = Make(new(0, 0, 1, 1));
        // The viewport position is stored before the camera moves, because it is what the
        // reprojection must find again later.
        Vector3 point = camera.transform.TransformPoint(new(0.4f, 0.7f, 6)), drawn = camera.WorldToViewport(point);
        var history = new CameraHistory();
        history.Update(camera);
        // After a single update there is no earlier frame to compare with, so the history can't be
        // valid yet.
        Assert.False(history.IsValid);
        camera.transform.SetPositionAndRotation(new(3.2f, 2, -4.6f), Angles.ToRotation(9, -28, 0));
        history.Update(camera);
        Assert.True(history.IsValid && history.HasMoved);
        // Reprojection starts from the space of the camera as it is now, after the move, and its
        // rows yield clip coordinates of the frame before.
        var seen = new Vector4(Vector3.Transform(point, camera.worldToCamera), 1);
        float w = Vector4.Dot(seen, history.Reprojection.W);
        // Clip coordinates run from -1 to 1 after the division by w, and halving and shifting
        // brings them to the 0 to 1 of the viewport.
        Assert.Equal(drawn.X, 0.5f + 0.5f * Vector4.Dot(seen, history.Reprojection.X) / w, 3);
        Assert.Equal(drawn.Y, 0.5f + 0.5f * Vector4.Dot(seen, history.Reprojection.Y) / w, 3);
        history.Update(camera);
        Assert.True(history.IsValid && !history.HasMoved);
        // A jump of about 27 units counts as a cut, while the earlier step of about 0.45 units did
        // not.
        camera.transform.position = new(30, 2, 0);
        history.Update(camera);
        Assert.False(history.IsValid);
    }

    [Fact]
    public void Culling_keeps_what_is_in_the_frustum_and_layers_sorts_front_to_back_and_detects_changes()
    {
        using var game = new HeadlessGame();
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        var far = Ball(new(0, 0, 9), 0);
        var near = Ball(new(0.5f, 0, 4), 0);
        Ball(new(0, 0, -4), 0);      // behind
        Ball(new(9, 0, 4), 0);       // beside
        Ball(new(0, 0, 5), layer: 3);
        camera.cullingMask = ~(1 << 3);

        var queue = new DrawQueue();
        // The far ball was created first, so this order can only come from sorting by distance.
        Assert.Equal([near, far], Cull());
        var before = queue.Signature;
        Cull();
        Assert.Equal(before, queue.Signature);
        far.transform.position += Vector3.UnitX;
        Cull();
        Assert.NotEqual(before, queue.Signature);
        // The signature is taken anew, so that the next difference is due to the colour alone and
        // not to the earlier move.
        before = queue.Signature;
        near.material.color = Color.red;
        Cull();
        Assert.NotEqual(before, queue.Signature);

        Renderer[] Cull()
        {
            queue.Cull(camera.worldToCamera * camera.projection, camera.transform.position, camera.cullingMask, shadowsOnly: false);
            // The copy keeps this result independent of the queue, which the next call fills
            // again.
            return queue.Items.ToArray();
        }
    }

    private static MeshRenderer Ball(Vector3 at, int layer)
    {
        var ball = new SceneObject("Ball") { layer = layer }.AddComponent<MeshRenderer>();
        ball.transform.position = at;
        ball.mesh = Shapes.Sphere(0.5f, 8);
        ball.sharedMaterial = new Material(Shader.lit);
        return ball;
    }
}
