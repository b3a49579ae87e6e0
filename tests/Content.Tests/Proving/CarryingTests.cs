/*
 * Checks that a carried crate neither swings nor lags in the player's view, for both kinds of
 * player body. The player and crate are built on flat ground and the crate is grabbed directly,
 * without aiming at it. AssertSteady then runs twice, first while walking straight ahead and then
 * while turning on the spot, and compares the crate's extremes as seen from the eye.
 */
using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Tests.Proving;

public sealed class CarryingTests : PlayerFixture
{
    [Theory, InlineData(false), InlineData(true)]
    public void A_crate_stays_still_in_the_hands_of_whoever_walks_or_looks_around(bool hasRigidbody)
    {
        new SceneObject("Ground") { transform = { position = new(0, -0.5f, 0) } }.AddComponent<BoxCollider>().size = new(100, 1, 100);
        Transform start = new SceneObject("Start").transform;
        // Both bodies are used through the same interface and are held to the same limits.
        IPlayerMotor player = hasRigidbody ? ProvingPlayer.BuildRigidbody(start, null) : ProvingPlayer.Build(start, null);
        SceneObject body = ((Component)player).sceneObject, crate = YardProps.Crate(new SceneObject("Post").transform, 0, 0, 0.71f, 1.9f, 0);
        body.SetActive(true);
        ProvingScene.MakeGrabbable(crate);
        game.Frame();
        body.GetComponent<GrabbingSystem>()!.Grab(crate.GetComponent<GrabJoint>());

        keys.KeyDown(KeyCode.W);
        AssertSteady(turn: 0);
        keys.KeyUp(KeyCode.W);
        AssertSteady(turn: 2);

        void AssertSteady(float turn)
        {
            (float nearest, float farthest, float left, float right) = (9, 0, 9, -9);
            // The extremes start out beyond any expected reading, so the first measured frame
            // replaces them.
            for (int frame = 0; frame < 90; frame++)
            {
                player.View.AddRotation(new(turn, 0));
                game.Frame();
                // The first 60 frames let the crate catch up with the new movement; the remaining
                // 30 are measured.
                if (frame < 60) continue;
                Transform eye = player.View.GetCamera().transform;
                // In the eye's own space, walking and turning cancel out. What remains is the
                // distance ahead and, from the sideways part of the crate's forward direction, how
                // far it twists.
                float distance = eye.InverseTransformPoint(crate.transform.position).Z, aside = eye.InverseTransformDirection(crate.transform.forward).X;
                (nearest, farthest, left, right) = (MathF.Min(nearest, distance), MathF.Max(farthest, distance), MathF.Min(left, aside), MathF.Max(right, aside));
            }
            Assert.InRange(farthest - nearest, 0, 0.005f);
            // A crate that is steady but in the wrong place would pass the other checks, so its
            // distance must also be within 0.1 of the joint's anchor.
            Assert.Equal(crate.GetComponent<GrabJoint>()!.anchor.Z, nearest, 0.1f);
            Assert.InRange(right - left, 0, 0.005f);
        }
    }
}
