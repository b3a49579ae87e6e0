using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws what cameras see: shadows, surfaces, then the finishing of the picture.</summary>
internal sealed unsafe class Painter
{
    private readonly FrameBlock block = new();
    private readonly DrawQueue queue = new();
    private readonly Lighting lighting = new();
    private readonly ShadowMap shadows = new(1024);

    public readonly SurfacePass Surfaces = new();
    private readonly SeeThroughPass seeThrough;
    public readonly Finisher Finisher = new();

    public Painter() => seeThrough = new(Surfaces);

    /// <summary>A number that changes when the camera's picture would.</summary>
    public ulong Look(Camera camera)
    {
        var signature = new Signature();
        var toClip = camera.worldToCamera * camera.projection;
        var eye = camera.transform.position;
        queue.Fill(toClip, eye, camera.cullingMask, shadowsOnly: false);
        signature.Add(queue.Signature);
        signature.Add(camera.Id);
        signature.Add(new Vector4(toClip.M11, toClip.M12, toClip.M13, toClip.M14));
        signature.Add(new Vector4(toClip.M21, toClip.M22, toClip.M23, toClip.M24));
        signature.Add(new Vector4(toClip.M31, toClip.M32, toClip.M33, toClip.M34));
        signature.Add(new Vector4(toClip.M41, toClip.M42, toClip.M43, toClip.M44));
        signature.Add(new Vector4(camera.exposure, camera.vignette, camera.saturation, camera.focusDistance));
        signature.Add(new Vector4(camera.viewport.X, camera.viewport.Y, camera.viewport.Width, camera.viewport.Height));
        signature.Add(new Vector4(camera.background.r, camera.background.g, camera.background.b, camera.background.a));
        signature.Add(camera.postProcessing ? 1 : 0);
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

    public void Paint(Camera camera, Easel easel)
    {
        var target = easel.Light;
        Vector3 eye = camera.transform.position, forward = camera.transform.forward;
        var toClip = camera.worldToCamera * camera.projection;
        queue.Fill(toClip, eye, camera.cullingMask, shadowsOnly: false);
        lighting.ChooseKey(eye, forward);
        var data = Describe(camera, toClip, target);
        block.Set(data);
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.Lequal);
        Gl.DepthMask(1);
        Gl.Enable(Gl.CullFaceMode);
        Gl.FrontFace(Gl.Cw);
        Gl.CullFace(Gl.Back);
        StageClock.Start();
        if (lighting.Key is { } key) shadows.Draw(shadows.Find(data.ToShadow, key.transform.position, camera.cullingMask), 0.002f);
        StageClock.Mark("shadow");
        Open(camera, target);
        var background = ObjectData.Linear(camera.background);
        Gl.ClearColor(background.X, background.Y, background.Z, camera.background.a);
        if (camera.clear != ClearMode.Nothing) Gl.Clear(Gl.DepthBufferBit | (camera.clear == ClearMode.Color ? Gl.ColorBufferBit : 0));
        Surfaces.Draw(queue.Items, lighting, shadows.Depth, new(eye, camera.projection.M22 * target.Height / 2));
        StageClock.Mark("surfaces");
        if (camera.focusDistance > 0)
        {
            Gl.Disable(Gl.ScissorTest);
            Finisher.Focus(camera, easel);
            Open(camera, target);
        }
        seeThrough.Draw(queue.Items, camera, lighting);
        Gl.Disable(Gl.ScissorTest);
        StageClock.Mark("see-through");
    }

    /// <summary>Draws into the camera's part of a target from now on.</summary>
    private static void Open(Camera camera, GpuTarget target)
    {
        target.Bind();
        int left = (int)(camera.viewport.X * target.Width + 0.5f), bottom = (int)(camera.viewport.Y * target.Height + 0.5f);
        Gl.Viewport(left, bottom, camera.pixelWidth, camera.pixelHeight);
        Gl.Scissor(left, bottom, camera.pixelWidth, camera.pixelHeight);
        Gl.Enable(Gl.ScissorTest);
        Gl.Enable(Gl.DepthTest);
    }

    private FrameData Describe(Camera camera, in Matrix4x4 toClip, GpuTarget target)
    {
        Vector3 eye = camera.transform.position, forward = camera.transform.forward;
        var data = new FrameData
        {
            ToClip = toClip, Eye = new(eye, (float)(Time.timeAsDouble % 3600)), Screen = new(target.Width, target.Height, 1f / target.Width, 1f / target.Height),
            Clip = new(camera.nearClip, camera.farClip, 1 / camera.projection.M11, 1 / camera.projection.M22),
        };
        var heading = new Vector2(0, 1);
        if (Stage.Studios.Find(static s => s.followsCamera) is not null) heading = Vector2.Normalize(new(forward.X, forward.Z));
        var studio = Stage.Studios.Count > 0 ? Stage.Studios[0] : null;
        data.Studio = new(heading.Y, heading.X, 1, StudioPicture.Steps - 1);
        data.Middle = new(eye + forward, studio == null ? 0 : 1 / MathF.Max(studio.distance * 10, 0.01f));
        if (lighting.Key is not { } key) return data;
        data.ToShadow = ShadowMap.Place(key, eye, forward);
        var sun = key.type == LightType.Sun;
        data.Key = sun ? new(-key.transform.forward, 0) : new(key.transform.position, 1);
        data.KeyLight = new(key.Power, sun ? 0 : 1 / (key.range * key.range));
        var (scale, offset) = Lighting.Cone(key);
        data.KeyCone = new(key.transform.forward, scale == 0 ? -2 : -offset / scale);
        data.KeyShadow = new(1.6f / shadows.Size, 0.002f, scale == 0 ? 1 : scale, 1);
        return data;
    }
}
