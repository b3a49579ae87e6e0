/*
 * Checks recoil patterns, camera shakes and the field of view settings against known numbers. The
 * shaker tests get a camera shaker and a game from Begin, start a shake through the static
 * CameraShaker.Shake and read the shaker's local position as frames pass. Envelopes, attenuation
 * and settings are tried directly, without a shaker. A shake has to end exactly at its rest pose,
 * so that the camera doesn't drift after many shots.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Framework.Tests;

public class RecoilAndShakeTests
{
    /// <summary>
    /// The index moves first and is then read, so Pass starts at -1 to reach entry 0 and stays on
    /// the last entry. Loop starts at 0, reads entry 1 first and wraps from 2 back to 0.
    /// </summary>
    [Theory]
    [InlineData(RecoilPattern.Iteration.Pass, -1, new[] { 0f, 1, 2, 2, 2 })]
    [InlineData(RecoilPattern.Iteration.Loop, 0, new[] { 1f, 2, 0, 1, 2 })]
    public void The_recoil_index_advances_before_it_is_read(RecoilPattern.Iteration iteration, int start, float[] kicks)
    {
        var pattern = new RecoilPattern { recoilIteration = iteration, recoil = [new(0, 0), new(1, 0), new(2, 0)] };
        int index = start, spread = 5;
        // The expected values only set the number of calls here; each call moves the shared index
        // on by one.
        Assert.Equal(kicks, kicks.Select(_ => pattern.FetchRecoil(ref index).X));
        // Without spread entries the result is zero and the index keeps its 5.
        Assert.Equal((RecoilPattern.BulletSpread.zero, 5), (pattern.FetchSpread(ref spread), spread));
    }

    /// <summary>
    /// The caller must dispose the game. The shaker hangs under a head at (3, 4, 5), so an effect
    /// that mixed up world and local positions would show at once.
    /// </summary>
    private static (CameraShaker shaker, HeadlessGame game) Begin(int framesPerSecond = 60)
    {
        var game = new HeadlessGame(framesPerSecond);
        var holder = new SceneObject("Head");
        holder.transform.position = new(3, 4, 5);
        return (new SceneObject("Shaker", holder.transform).AddComponent<CameraShaker>(), game);
    }

    [Theory, InlineData(60), InlineData(144)]
    public void A_recoil_shakes_and_comes_to_rest(int framesPerSecond)
    {
        (CameraShaker shaker, HeadlessGame game) = Begin(framesPerSecond);
        using (game)
        {
            CameraShaker.Shake(new BounceShake(new()));
            float farthest = 0;
            // As many frames as there are in a second, so both rates cover the same time.
            for (int frame = 0; frame < framesPerSecond; frame++)
            {
                game.Frame();
                farthest = MathF.Max(farthest, shaker.transform.localPosition.Length());
            }
            Assert.InRange(farthest, 0.02f, 0.051f);
            // Compared without a tolerance, because any remainder would add up over repeated
            // shots.
            Assert.Equal((Vector3.Zero, Quaternion.Identity), (shaker.transform.localPosition, shaker.transform.localRotation));
        }
    }

    [Fact]
    public void An_envelope_attacks_quickly_and_decays()
    {
        var envelope = new Envelope(new(10, 0, 1.5f, Degree.Cubic), 1, Envelope.EnvelopeControlMode.Auto);
        using var game = new HeadlessGame(100);
        float top = 0, lasted = 0;
        // The game runs at 100 frames a second, so its clock moves by the same 0.01 s as each
        // update. The loop ends only when the envelope finishes by itself.
        while (!envelope.IsFinished()) { game.Frame(); envelope.Update(0.01f); top = MathF.Max(top, envelope.GetIntensity()); lasted += 0.01f; }
        Assert.Equal(1, top);
        Assert.InRange(lasted, 0.7f, 0.85f); // 0.1 s up, 0.67 s down

        var steered = new Envelope(new(), 1, Envelope.EnvelopeControlMode.Manual);
        // Five seconds pass and it still isn't finished: a manual envelope goes on until Finish is
        // called, and a new target after that can't revive it.
        for (int i = 0; i < 500; i++) steered.Update(0.01f);
        Assert.False(steered.IsFinished());
        steered.Finish();
        steered.SetTargetAmplitude(1); // too late
        for (int i = 0; i < 101; i++) steered.Update(0.01f);
        Assert.True(steered.IsFinished());
    }

    /// <summary>
    /// Full strength at 5, a quarter at 35 and none at 60, with the default settings.
    /// </summary>
    [Theory, InlineData(5, 1), InlineData(35, 0.25f), InlineData(60, 0)]
    public void Shakes_weaken_with_distance(float distance, float strength) =>
        Assert.Equal(strength, Attenuator.Strength(new(), Vector3.Zero, new(distance, 0, 0)), 0.001f);

    [Fact]
    public void A_kick_pushes_away_from_its_source_and_back()
    {
        (CameraShaker shaker, HeadlessGame game) = Begin();
        using (game)
        {
            Kick();
            game.Advance(0.05f);
            // The source at (3, 4, 0) is 5 units behind the head along Z, so the push goes towards
            // positive Z, by about 0.1 at most.
            Assert.InRange(shaker.transform.localPosition.Z, 0.05f, 0.11f);
            game.Advance(0.5f);
            Assert.Equal(Vector3.Zero, shaker.transform.localPosition);
            Kick();
            game.Advance(0.05f);
            // Switching off must put the camera back at once; no frame runs before the check.
            shaker.enabled = false; // in the middle of it
            Assert.Equal(Vector3.Zero, shaker.transform.localPosition);
        }

        static void Kick() => CameraShaker.Shake(new KickShake(
            new(new(new(0.1f), Vector3.Zero), 0.05f, Curve.EaseInOut(), 0.2f, Curve.EaseInOut(), null), new Vector3(3, 4, 0), false));
    }

    [Fact]
    public void The_shake_builder_stays_around_its_local_position()
    {
        using var game = new HeadlessGame();
        var parent = new SceneObject();
        parent.transform.position = new(50, 0, 0);
        var lamp = new SceneObject("Lamp", parent.transform);
        lamp.transform.localPosition = new(0, 2, 0);
        lamp.SetActive(false);
        var builder = lamp.AddComponent<CameraShakeBuilder>();
        var build = new CameraShakeBuilder.Build();
        build.SetDelay(1);
        builder.builds = [build];
        builder.strengthMultiplier = 3;
        lamp.SetActive(true);
        game.Advance(0.1f);
        // The parent is at 50, so a shake around a world position would be far outside this range.
        // The lower bound shows that the lamp is already moving after 0.1 s.
        Assert.InRange(Vector3.Distance(lamp.transform.localPosition, new(0, 2, 0)), 0.001f, 0.2f);
    }

    [Fact]
    public void Field_of_view_settings_are_clamped()
    {
        var record = new FieldOfViewSettings(200, 0);
        // A width of 200 is cut to 179, and a duration of 0 is raised to 0.01.
        Assert.Equal((179f, 0.01f), (record.GetValue(), record.GetDuration()));
        record.SetValue(-80);
        Assert.Equal(-80, record.CalculateFieldOfView(70));
        record.Additive = true;
        // Additive settings change the given width: 70 - 80 is -10, which is raised to the
        // smallest width of 0.01.
        Assert.Equal(0.01f, record.CalculateFieldOfView(70));
    }
}
