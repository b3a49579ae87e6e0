using System.Numerics;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine.Tests.Rendering;

public class CameraTests
{
    private static Camera Make(ViewRect viewport, float flatSize = 0)
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.transform.SetPositionAndRotation(new(3, 2, -5), Angles.ToRotation(12, -35, 4));
        (camera.viewport, camera.flatSize, camera.fieldOfView) = (viewport, flatSize, 50);
        return camera;
    }

    [Theory]
    [InlineData(0, 0, 1, 1, 0)]
    [InlineData(0.5f, 0, 0.5f, 1, 0)] // the right one of two
    [InlineData(0, 0.25f, 1, 0.5f, 2)] // without perspective
    public void A_point_and_the_ray_through_its_pixel_meet(float x, float y, float width, float height, float flatSize)
    {
        using var game = new HeadlessGame();
        var camera = Make(new(x, y, width, height), flatSize);
        var point = camera.transform.TransformPoint(new(0.4f, 0.7f, 6));

        var pixel = camera.WorldToScreen(point);
        Assert.Equal(6, pixel.Z, 3);
        Assert.InRange(pixel.X, x * Screen.width, (x + width) * Screen.width);
        Assert.True(pixel.Y > (y + height / 2) * Screen.height); // above the middle, as pixels count upwards
        var ray = camera.ScreenPointToRay(new(pixel.X, pixel.Y));
        Assert.InRange(Vector3.Cross(ray.Direction, point - ray.Origin).Length(), 0, 0.001f);
        Assert.InRange(Vector3.Distance(camera.ScreenToWorld(pixel), point), 0, 0.001f);
    }

    [Fact]
    public void A_view_knows_where_things_were_in_its_last_picture_unless_it_is_somewhere_else()
    {
        using var game = new HeadlessGame();
        Camera camera = Make(new(0, 0, 1, 1));
        Vector3 place = camera.transform.TransformPoint(new(0.4f, 0.7f, 6)), drawn = camera.WorldToViewport(place);
        var passage = new Passage();
        passage.Follow(camera);
        Assert.False(passage.GoesOn);
        camera.transform.SetPositionAndRotation(new(3.2f, 2, -4.6f), Angles.ToRotation(9, -28, 0));
        passage.Follow(camera);
        Assert.True(passage.GoesOn && passage.Moves);
        var seen = new Vector4(Vector3.Transform(place, camera.worldToCamera), 1);
        float by = Vector4.Dot(seen, passage.Back.By);
        Assert.Equal(drawn.X, 0.5f + 0.5f * Vector4.Dot(seen, passage.Back.Across) / by, 3);
        Assert.Equal(drawn.Y, 0.5f + 0.5f * Vector4.Dot(seen, passage.Back.Up) / by, 3);
        passage.Follow(camera);
        Assert.True(passage.GoesOn && !passage.Moves);
        camera.transform.position = new(30, 2, 0);
        passage.Follow(camera);
        Assert.False(passage.GoesOn);
    }

    [Fact]
    public void A_camera_draws_what_is_in_view_and_on_its_layers_nearest_first_and_notices_changes()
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
        Assert.Equal([near, far], Look());
        var before = queue.Signature;
        Look();
        Assert.Equal(before, queue.Signature);
        far.transform.position += Vector3.UnitX;
        Look();
        Assert.NotEqual(before, queue.Signature);
        before = queue.Signature;
        near.material.color = Color.red;
        Look();
        Assert.NotEqual(before, queue.Signature);

        Renderer[] Look()
        {
            queue.Fill(camera.worldToCamera * camera.projection, camera.transform.position, camera.cullingMask, shadowsOnly: false);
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
