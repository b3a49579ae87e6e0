using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws what a camera sees: shadows, surfaces, what is see-through.</summary>
internal sealed unsafe class Painter
{
    private readonly FrameBlock block = new();
    private readonly DrawQueue queue = new();
    private readonly Lighting lighting = new();
    private readonly SeeThroughPass seeThrough;
    private ShadowMap shadows = new(1024);

    public readonly SurfacePass Surfaces = new();
    public readonly Finisher Finisher = new();

    public Painter() => seeThrough = new(Surfaces);

    /// <summary>A number that changes when the camera's picture would.</summary>
    public ulong Look(Camera camera)
    {
        var signature = new Signature();
        var eye = camera.transform.position;
        var toClip = camera.worldToCamera * camera.projection;
        queue.Fill(toClip, eye, camera.cullingMask, shadowsOnly: false);
        signature.Add(queue.Signature);
        signature.Add(camera.Id);
        signature.Add(toClip);
        signature.Add(new Vector4(camera.exposure, camera.vignette, camera.saturation, camera.postProcessing ? 1 : 0));
        signature.Add(new Vector4(camera.focusDistance, camera.aperture, (int)camera.clear, 0));
        signature.Add(new Vector4(camera.viewport.X, camera.viewport.Y, camera.viewport.Width, camera.viewport.Height));
        signature.Add(camera.background.ToVector());
        signature.Add(camera.haze.ToVector());
        signature.Add(camera.hazeDistance);
        foreach (var light in Stage.Lights)
        {
            signature.Add(light.Id);
            signature.Add(light.transform.Version);
            signature.Add(new Vector4(light.Power, light.range));
            signature.Add(new Vector4(light.spotAngle, light.softness, light.shadowArea, light.shadows ? 1 : 0));
        }
        foreach (var studio in Stage.Studios) signature.Add(new Vector4(studio.intensity, studio.ambient, studio.distance, studio.Id));
        lighting.ChooseKey(eye, camera.transform.forward);
        if (lighting.Key is { } key)
            signature.Add(shadows.Find(ShadowMap.Place(key, eye, camera.transform.forward), key.transform.position, camera.cullingMask));
        return signature.Value;
    }

    /// <param name="sample">Which of several pictures of the same moment this is; 0 for a single one.</param>
    public void Paint(Camera camera, Easel easel, int sample)
    {
        var target = easel.Light;
        Vector3 eye = camera.transform.position, forward = camera.transform.forward;
        var toClip = camera.worldToCamera * camera.projection;
        queue.Fill(toClip, eye, camera.cullingMask, shadowsOnly: false);
        lighting.ChooseKey(eye, forward);
        var (x, y) = Jitter.Of(sample);
        var data = Describe(camera, toClip * Matrix4x4.CreateTranslation(2 * x / target.Width, 2 * y / target.Height, 0), target, sample);
        block.Set(data);
        Gl.Disable(Gl.Blend);
        Gl.DepthFunc(Gl.Lequal);
        Gl.DepthMask(1);
        Gl.Enable(Gl.CullFaceMode);
        Gl.FrontFace(Gl.Cw);
        Gl.CullFace(Gl.Back);
        StageClock.Start();
        if (lighting.Key is { } key) shadows.Draw(shadows.Find(data.ToShadow, key.transform.position, camera.cullingMask), key.type == LightType.Sun ? key.shadowArea / shadows.Size / 2 : 0.002f);
        StageClock.Mark("shadow");

        Open(camera, target);
        var background = ObjectData.Linear(camera.background) * camera.background.a;
        Gl.ClearColor(background.X, background.Y, background.Z, camera.background.a);
        if (camera.clear != ClearMode.Nothing) Gl.Clear(Gl.DepthBufferBit | (camera.clear == ClearMode.Color ? Gl.ColorBufferBit : 0));
        if (camera.clear == ClearMode.Sky) Finisher.DrawSky(camera);
        // Most of a pixel is exact enough for what moves; what stands still may take its time.
        var exactness = sample > 0 || Graphics.quality == Quality.High ? 0.25f : Graphics.quality == Quality.Medium ? 0.7f : 1;
        Surfaces.Draw(queue.Items, lighting, shadows.Depth, new(eye, camera.projection.M22 * target.Height / 2, exactness, camera.flatSize > 0, Finisher.Lens(camera, target.Height)));
        StageClock.Mark("surfaces");
        Gl.Disable(Gl.ScissorTest);
        if (Graphics.quality == Quality.High) Finisher.Occlude(easel);
        if (camera.focusDistance > 0) Finisher.Focus(camera, easel);
        Open(camera, target);
        seeThrough.Draw(queue.Items, camera, lighting);
        Gl.Disable(Gl.ScissorTest);
        StageClock.Mark("see-through");
    }

    /// <summary>Draws into the camera's part of a target from now on.</summary>
    private static void Open(Camera camera, GpuTarget target)
    {
        target.Bind();
        int left = Pixels(camera.viewport.X, target.Width), bottom = Pixels(camera.viewport.Y, target.Height);
        int width = Pixels(camera.viewport.X + camera.viewport.Width, target.Width) - left, height = Pixels(camera.viewport.Y + camera.viewport.Height, target.Height) - bottom;
        Gl.Viewport(left, bottom, width, height);
        Gl.Scissor(left, bottom, width, height);
        Gl.Enable(Gl.ScissorTest);
        Gl.Enable(Gl.DepthTest);

        static int Pixels(float part, int whole) => (int)(part * whole + 0.5f);
    }

    private FrameData Describe(Camera camera, in Matrix4x4 toClip, GpuTarget target, int sample)
    {
        Vector3 eye = camera.transform.position, forward = camera.transform.forward;
        var data = new FrameData
        {
            ToClip = toClip, Eye = new(eye, (float)(Time.timeAsDouble % 3600)), Screen = new(target.Width, target.Height, 1f / target.Width, 1f / target.Height),
            Clip = new(camera.nearClip, camera.farClip, 1 / camera.projection.M11, 1 / camera.projection.M22),
            Haze = new(ObjectData.Linear(camera.haze), camera.hazeDistance > 0 ? 1 / camera.hazeDistance : 0),
        };
        var (studio, heading) = (Stage.Studios.Count > 0 ? Stage.Studios[0] : null, new Vector2(0, 1));
        if (studio is { followsCamera: true } && forward.X * forward.X + forward.Z * forward.Z > 1e-6f) heading = Vector2.Normalize(new(forward.X, forward.Z));
        data.Studio = new(heading.Y, heading.X, 1, StudioPicture.Steps - 1);
        data.Middle = new(eye + forward, studio == null ? 0 : 1 / MathF.Max(studio.distance * 10, 0.01f));
        if (lighting.Key is not { } key) return data;

        if (shadows.Size != ShadowSize) shadows = new(ShadowSize);
        data.ToShadow = ShadowMap.Place(key, eye, forward);
        var sun = key.type == LightType.Sun;
        data.Key = sun ? new(-key.transform.forward, 0) : new(key.transform.position, 1);
        data.KeyLight = new(key.Power, sun ? 0 : 1 / (key.range * key.range));
        var (scale, offset) = Lighting.Cone(key);
        data.KeyCone = new(key.transform.forward, scale == 0 ? -2 : -offset / scale);
        data.KeyShadow = new(0.002f, scale == 0 ? 1 : scale, 1, 0);
        // Every picture of a still scene looks elsewhere for shadows, so that together they have soft edges.
        var (sine, cosine) = MathF.SinCos(0.4f + sample * 2.4f);
        var reach = (sample == 0 ? 1.1f : 3f * MathF.Sqrt((sample - 0.5f) / Jitter.Count)) / shadows.Size;
        data.ShadowTaps = new Vector4(cosine, sine, -cosine, -sine) * reach;
        return data;
    }

    private static int ShadowSize => Graphics.quality switch { Quality.Low => 512, Quality.Medium => 1024, _ => 2048 };
}
