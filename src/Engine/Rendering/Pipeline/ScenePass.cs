/*
 * Draws a camera's view, and separately hashes what goes into it so that a caller can tell whether
 * an earlier image still holds. Render culls the scene into one draw queue, chooses the key light,
 * packs the frame uniforms and feeds the same queue to the passes. BuildUniforms must run after
 * ChooseKey and before DrawShadows, since it may replace the shadow map and sets the matrix that
 * the casters are drawn with. SignatureOf uses the same queue, lighting and shadow map, so Render
 * culls again. GL state carries over from step to step, which makes their order matter.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Renders one view into HDR targets: shadow map, opaque meshes, sky, MSAA resolve, ambient occlusion, depth of field, transparent objects.</summary>
internal sealed unsafe class ScenePass
{
    private readonly FrameUniformBuffer uniforms = new();
    private readonly DrawQueue queue = new();
    private readonly Lighting lighting = new();
    private readonly MsaaResolvePass msaaResolve;
    private readonly SkyPass sky;
    private readonly AmbientOcclusionPass ambientOcclusion;
    private readonly DepthOfFieldPass depthOfField;
    private readonly TransparentPass transparent;
    /// <summary>
    /// Only a starting size: BuildUniforms puts in a new map whenever the size differs from
    /// ShadowSize and there is a key light.
    /// </summary>
    private ShadowMap shadows = new(1024);
    /// <summary>
    /// Kept between calls, so that every sample of a still image sees the time of the last moving
    /// frame.
    /// </summary>
    private float shaderTime;

    public readonly OpaquePass Opaque = new();
    public readonly PostProcessor PostProcessor = new();

    /// <summary>Whether each view also compiles the shader variants that its scene may need later.</summary>
    public bool WarmsUp { get; set; }

    public ScenePass()
    {
        var triangle = new FullscreenTriangle();
        (msaaResolve, sky, ambientOcclusion, depthOfField, transparent) = (new(triangle), new(triangle), new(triangle), new(triangle), new(Opaque));
    }

    /// <summary>A hash of everything that affects the view's image.</summary>
    public ulong SignatureOf(CameraView view)
    {
        var camera = view.Camera;
        var signature = new Signature();
        var eye = camera.transform.position;
        var viewProjection = camera.worldToCamera * camera.projection;
        // Comes first because it also sets the queue's Signature and LightLayers, which the lines
        // below read.
        queue.Cull(viewProjection, eye, view.Layers, shadowsOnly: false);
        signature.Add(queue.Signature);
        signature.Add(camera.Id);
        signature.Add(viewProjection);
        // Post-processing without aberration gives 1 and no post-processing gives 0, so switching
        // it changes the hash even when the aberration is 0.
        signature.Add(new Vector4(camera.exposure, camera.vignette, camera.saturation, camera.postProcessing ? 1 + camera.chromaticAberration : 0));
        signature.Add(new Vector4(camera.focusDistance, camera.aperture, (int)view.Clear, 0));
        signature.Add(new Vector4(camera.viewport.X, camera.viewport.Y, camera.viewport.Width, camera.viewport.Height));
        signature.Add(camera.background.ToVector());
        signature.Add(camera.fogColor.ToVector());
        signature.Add(camera.fogDistance);
        foreach (var light in RenderScene.Lights)
        {
            // A light that shares no layer with the culled renderers is left out, so moving it
            // doesn't invalidate the image.
            if ((light.lightLayers & queue.LightLayers) == 0) continue;
            signature.Add(light.Id);
            signature.Add(light.transform.Version);
            signature.Add(new Vector4(light.Radiance, light.range));
            signature.Add(new Vector4(light.spotAngle, light.softness, light.shadowArea, light.shadows ? 1 : 0));
        }
        foreach (var dome in RenderScene.Skies) signature.Add(dome.Id);
        foreach (var environment in RenderScene.Environments)
            signature.Add(new Vector4(environment.intensity, environment.ambient, environment.distance, environment.Id));
        lighting.ChooseKey(eye, camera.transform.forward);
        // Something outside the view can still throw a shadow into it, so the casters seen from
        // the light are hashed too.
        if (lighting.Key is { } key && (key.lightLayers & queue.LightLayers) != 0)
            signature.Add(shadows.Cull(ShadowMap.MatrixFor(key, eye, camera.transform.forward), key.transform.position, CasterMask(camera)));
        return signature.Value;
    }

    /// <param name="sample">The sample of a still image, from 1; 0 for a moving frame.</param>
    /// <param name="jitter">A moving frame's TAA offset in pixels.</param>
    public void Render(CameraView view, SceneTargets targets, int sample, (float X, float Y) jitter = default)
    {
        var camera = view.Camera;
        var target = targets.Scene;
        Vector3 eye = camera.transform.position, forward = camera.transform.forward;
        var viewProjection = camera.worldToCamera * camera.projection;
        queue.Cull(viewProjection, eye, view.Layers, shadowsOnly: false);
        lighting.ChooseKey(eye, forward);
        var (x, y) = sample == 0 ? jitter : Jitter.Of(sample);
        // Culling keeps the ordinary projection; only drawing uses the reversed one.
        var drawn = ReversedDepth.IsSupported ? camera.worldToCamera * camera.reversedProjection : viewProjection;
        // Clip space is 2 wide, so a pixel is 2 / Width: half a pixel at a width of 1000 shifts by
        // 0.001. Applied after the projection, the shift is scaled by w and so is the same at
        // every depth.
        var data = BuildUniforms(camera, drawn * Matrix4x4.CreateTranslation(2 * x / target.Width, 2 * y / target.Height, 0), target, sample);
        uniforms.Set(data);
        Gl.Disable(Gl.Blend);
        ReversedDepth.Enable(false);
        // Depth clears obey this mask too, so it must be on before the targets are cleared.
        Gl.DepthMask(1);
        Gl.Enable(Gl.CullFaceMode);
        Gl.FrontFace(Gl.Cw);
        Gl.CullFace(Gl.Back);
        DrawShadows(camera, data.ShadowMatrix);
        // Follows DrawShadows, whose Cull call chooses the casters for this matrix. Without a key
        // light the coverage counts as empty, whatever the list holds.
        lighting.ShadowCoverage.Update(shadows.Casters, data.ShadowMatrix, lighting.Key);
        ReversedDepth.Enable(true);

        // Moving frames tolerate about a pixel of LOD error; still images have time for finer meshes.
        var pixelError = sample > 0 ? 0.1f : Graphics.quality switch { Quality.High => 0.25f, _ => 1 };
        // Dynamic resolution lowers the pixel count only: a slow machine keeps every marking and serration of a gun.
        if (sample == 0 && camera.targetTexture == null) pixelError *= Graphics.renderScale;
        var focus = DepthOfFieldPass.FocusOf(view, target.Height);
        // The second argument is the pixels that one unit covers at distance 1: M22 = 1 and a
        // height of 1080 give 540. Scaling the error by renderScale keeps its size on screen: half
        // a pixel at half resolution is one full pixel.
        var lods = new LodSelector(eye, camera.projection.M22 * target.Height / 2, pixelError, camera.orthographicSize > 0, focus);

        // Still images are supersampled; moving frames need MSAA to keep thin edges from breaking up.
        var msaa = sample == 0 && UsesMsaa(camera);
        if (msaa)
        {
            BindViewport(camera, targets.Multisampled);
            // Samples that no mesh covers keep zero colour and zero alpha.
            Gl.ClearColor(0, 0, 0, 0);
            Gl.Clear(Gl.DepthBufferBit | Gl.ColorBufferBit);
            Opaque.Draw(queue.Items, lighting, shadows.Depth, lods, MsaaFilter.Multisampled);
            if (WarmsUp) Opaque.WarmUp(view.Layers, MsaaFilter.Multisampled);
            // W is 0 for the multisampled draw and 1 for the single-sampled rest of a moving
            // frame. Only the local copy changes here, so the uniforms must be set again.
            data.KeyShadow.W = 1;
            uniforms.Set(data);
        }
        BindViewport(camera, target);
        // The target holds linear colour multiplied by alpha and divided by HdrScale, so the clear
        // colour must match; alpha itself isn't scaled.
        var background = ObjectUniforms.Linear(camera.background) * camera.background.a / TextureFormat.HdrScale;
        Gl.ClearColor(background.X, background.Y, background.Z, camera.background.a);
        // For a sky only depth is cleared, as the sky is drawn over the colour later. Nothing
        // keeps both, so the view goes on top of what the target holds.
        if (view.Clear != ClearMode.Nothing) Gl.Clear(Gl.DepthBufferBit | (view.Clear == ClearMode.Color ? Gl.ColorBufferBit : 0));
        if (msaa) msaaResolve.Draw(targets.Multisampled, edges: false);
        Opaque.Draw(queue.Items, lighting, shadows.Depth, lods, msaa ? MsaaFilter.SingleSampled : MsaaFilter.All);
        if (WarmsUp) Opaque.WarmUp(view.Layers, msaa ? MsaaFilter.SingleSampled : MsaaFilter.All);
        if (view.Clear == ClearMode.Sky) sky.Draw(camera);
        if (msaa) msaaResolve.Draw(targets.Multisampled, edges: true);
        // The rectangle is in full-size pixels and doesn't fit smaller targets: for the right half
        // of a 1920-pixel image it starts at 960, just past the edge of the half-size occlusion
        // target.
        Gl.Disable(Gl.ScissorTest);
        if (Graphics.ambientOcclusion) ambientOcclusion.Draw(targets);
        if (camera.focusDistance > 0) depthOfField.Draw(view, queue.Items, targets);
        // Transparent objects come after occlusion and depth of field, so neither pass works on
        // them. The target is bound again because those passes may have bound others.
        BindViewport(camera, target);
        transparent.Draw(queue.Items, camera, lighting);
        Gl.Disable(Gl.ScissorTest);
        ReversedDepth.Enable(false);
    }

    /// <summary>Updates the shadow map. The bound frame uniforms must hold the same matrix.</summary>
    private void DrawShadows(Camera camera, in Matrix4x4 shadowMatrix)
    {
        if (lighting.Key is not { } key) return;
        var casters = shadows.Cull(shadowMatrix, key.transform.position, CasterMask(camera));
        // For a sun the allowed mesh error is one texel of the map: an area of 40 over 1024 texels
        // gives about 0.04 units.
        shadows.Draw(casters, key.type == LightType.Sun ? key.shadowArea / shadows.Size : 0.002f);
    }

    /// <summary>Binds a target with the camera's viewport and scissor rectangle.</summary>
    private static void BindViewport(Camera camera, GpuTarget target)
    {
        target.Bind();
        var (left, bottom, width, height) = ViewportOf(camera, target);
        Gl.Viewport(left, bottom, width, height);
        Gl.Scissor(left, bottom, width, height);
        // The viewport doesn't limit glClear but the scissor does, so without it a small view
        // would wipe its neighbours. It is only ever turned on here; Render turns it off.
        if (width < target.Width || height < target.Height) Gl.Enable(Gl.ScissorTest);
        Gl.Enable(Gl.DepthTest);
    }

    /// <summary>The camera's viewport in the target's pixels.</summary>
    private static (int Left, int Bottom, int Width, int Height) ViewportOf(Camera camera, GpuTarget target)
    {
        // Edges are rounded, not sizes, so that neighbouring views meet exactly. Two halves of
        // 1001 pixels share the edge 501 and are 501 and 500 wide; rounding each width would give
        // 1002.
        int left = Pixels(camera.viewport.X, target.Width), bottom = Pixels(camera.viewport.Y, target.Height);
        int right = Pixels(camera.viewport.X + camera.viewport.Width, target.Width), top = Pixels(camera.viewport.Y + camera.viewport.Height, target.Height);
        return (left, bottom, right - left, top - bottom);

        static int Pixels(float fraction, int size) => (int)(fraction * size + 0.5f);
    }

    /// <summary>
    /// Besides filling the uniforms, this updates shaderTime and may replace the shadow map. It
    /// reads lighting.Key, so ChooseKey must have run for this view.
    /// </summary>
    private FrameUniforms BuildUniforms(Camera camera, in Matrix4x4 viewProjection, GpuTarget target, int sample)
    {
        Vector3 eye = camera.transform.position, forward = camera.transform.forward;
        // The remainder is taken in double: below 3600 a float still resolves about 0.25 ms. The
        // time jumps back to 0 every hour.
        if (sample == 0) shaderTime = (float)(Time.timeAsDouble % 3600); // shader animation freezes while a still image accumulates
        var data = new FrameUniforms
        {
            ViewProjection = viewProjection, Eye = new(eye, shaderTime), Screen = new(target.Width, target.Height, 1f / target.Width, 1f / target.Height),
            Clip = FrameUniforms.ClipOf(camera),
            Fog = new(ObjectUniforms.Linear(camera.fogColor), camera.fogDistance > 0 ? 1 / camera.fogDistance : 0),
        };
        if (RenderScene.Skies.Count > 0) RenderScene.Skies[0].WriteUniforms(ref data);
        data.KeyShadow.W = sample == 0 && !UsesMsaa(camera) ? 1 : 0;
        var (environment, heading) = (lighting.EnvironmentFor(camera.lightLayers).Source, new Vector2(0, 1));
        // Looking straight up or down leaves no horizontal direction, and normalizing zero would
        // give NaN, so the default heading stays.
        if (environment is { followsCamera: true } && forward.X * forward.X + forward.Z * forward.Z > 1e-6f)
            heading = Vector2.Normalize(new(forward.X, forward.Z));
        data.Environment = new(heading.Y, heading.X, 1, EnvironmentMap.MipCount - 1);
        data.EnvironmentCenter = new(eye + forward, environment == null ? 0 : 1 / MathF.Max(environment.distance * 10, 0.01f));
        // Without a key light the fields below keep their defaults, and the map keeps its size.
        if (lighting.Key is not { } key) return data;

        // Must precede the tap radius below, which is divided by the map's size.
        if (shadows.Size != ShadowSize) shadows = new(ShadowSize);
        data.ShadowMatrix = ShadowMap.MatrixFor(key, eye, forward);
        var sun = key.type == LightType.Sun;
        // W tells the two kinds apart: 0 for a direction towards a sun, 1 for a position.
        data.KeyPosition = sun ? new(-key.transform.forward, 0) : new(key.transform.position, 1);
        data.KeyColor = new(key.Radiance, sun ? 0 : 1 / (key.range * key.range));
        var (scale, offset) = Lighting.Cone(key);
        // A ramp c * scale + offset reaches zero at c = -offset / scale: 20 and -17 give 0.85. A
        // scale of 0 can't be divided by, so -2 is used, which is lower than any cosine.
        data.KeyCone = new(key.transform.forward, scale == 0 ? -2 : -offset / scale);
        data.KeyShadow = new(0.002f, scale == 0 ? 1 : scale, 1, data.KeyShadow.W);
        // Each sample of a still image uses other PCF taps, which add up to a soft penumbra.
        var (sine, cosine) = MathF.SinCos(0.4f + sample * 2.4f);
        // In texels, then divided into map units. The square root spreads a still image's taps
        // evenly over a disc's area: of 16 samples, the first lies about 0.5 texels out and the
        // last almost 3.
        var radius = (sample == 0 ? Graphics.shadows.Soft ? 0 : 1.1f : 3f * MathF.Sqrt((sample - 0.5f) / Jitter.Count)) / shadows.Size;
        data.ShadowTaps = new Vector4(cosine, sine, -cosine, -sine) * radius;
        return data;
    }

    private static bool UsesMsaa(Camera camera) => Graphics.quality >= camera.msaaQuality;

    /// <summary>
    /// A resolution of 0 turns shadows off through an empty caster mask, while the map keeps one
    /// texel so that dividing by its size stays valid.
    /// </summary>
    private static int ShadowSize => Math.Max(Graphics.shadows.Resolution, 1);
    /// <summary>The layers that cast shadows in a camera's view.</summary>
    private static int CasterMask(Camera camera) => Graphics.shadows.Resolution > 0 ? camera.cullingMask | camera.shadowOnlyLayers : 0;
}
