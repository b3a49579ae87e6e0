/*
 * Checks how bodies meet the ground: the feet of the living on slopes, steps and edges, and the
 * ragdoll of the dead on a hillside. Each test runs its own headless game, builds floor and person
 * from scratch and reads bone positions after advancing frames. MakeWalker supplies the person
 * with animation and foot placement, whereas the ragdoll test puts limbs on bare bones. Heights
 * are compared with the actual ground, found by raycast or from the known position of the
 * colliders.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Effects;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Tests.Proving;

public class BodyTests
{
    [Theory, InlineData(0, 0), InlineData(18, 0), InlineData(-22, 0), InlineData(0, 2), InlineData(12, 2), InlineData(-12, 3.8f)]
    public void Soles_find_the_slope_and_never_sink_into_it(float slope, float speed)
    {
        using var game = new HeadlessGame(60);
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size, floor.transform.rotation) = (new(0, -0.5f, 0), new(60, 1, 60), Angles.ToRotation(slope, 0, 0));
        Person person = MakeWalker();
        var animator = person.GetComponent<Animator>()!;
        // The speed goes to the animator alone; the test itself moves nobody.
        animator.SetFloat(Locomotion.Speed, speed);
        game.Advance(0.5f);
        float highest = 0;
        for (int i = 0; i < 90; i++)
        {
            game.Frame();
            // Above takes the bone that follows a foot in Bone for its ball, so it depends on the
            // order of that enum.
            float left = Above(Bone.LeftFoot), right = Above(Bone.RightFoot);
            Assert.InRange(MathF.Min(left, right), -0.035f, speed > 3 ? 0.2f : 0.04f); // a runner is airborne between steps
            highest = MathF.Max(highest, MathF.Max(left, right));
        }
        // Someone standing keeps both soles within 2 cm of the ground. Someone moving must lift a
        // foot by 6 cm at least once, which shows that the feet aren't just glued down.
        Assert.InRange(highest, speed == 0 ? -0.02f : 0.06f, speed == 0 ? 0.02f : 0.6f);

        // A crate carried at the belt is no ground.
        var crate = new SceneObject("Crate") { transform = { position = new(0, 0.85f, 0.2f) } }.AddComponent<BoxCollider>();
        // The crate reaches from 0.75 to 0.95 in height and surrounds the legs. A foot placed on
        // top of it would be above the 0.8 allowed below.
        crate.size = new(1.2f, 0.2f, 1.2f);
        game.Advance(0.2f);
        Assert.True(MathF.Max(person[Bone.LeftFoot].position.Y, person[Bone.RightFoot].position.Y) < 0.8f);

        // Nobody sinks into the drum on whose edge they stand.
        SceneObject.Destroy(crate.sceneObject);
        // Puts the ground 0.9 lower, too deep to be reached by the feet. The hips must stay up
        // instead of following it down.
        floor.transform.position = new(0, -0.9f, 0);
        game.Advance(0.2f);
        Assert.True(person[Bone.Hips].position.Y > 0.8f);

        // The foot rolls, so take the lower of heel and ball.
        float Above(Bone foot) => MathF.Min(Clear(person[foot].TransformPoint(new(0, -Skeleton.Ankle.Y, -0.04f))),
            Clear(person[foot + 1].position - new Vector3(0, Skeleton.Ball.Y, 0)));
        // The ray starts 1 above the sole, so it finds the ground even if the sole has sunk in. A
        // sole at -0.02 over ground at 0 gives -0.02: negative means sunk, positive means lifted.
        static float Clear(Vector3 sole)
        {
            Assert.True(Physics.Raycast(sole + Vector3.UnitY, -Vector3.UnitY, 4, out RaycastHit hit));
            return sole.Y - hit.point.Y;
        }
    }

    [Fact]
    public void A_foot_steps_off_an_edge_without_jumping()
    {
        using var game = new HeadlessGame(60);
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(60, 1, 60));
        // The kerb is 10 wide and centred at -5.02, so it ends at X = -0.02, between the feet. The
        // left foot stands on its top at 0.2 and the right one on the floor.
        var kerb = new SceneObject("Kerb") { transform = { position = new(-5.02f, 0.1f, 0) } }.AddComponent<BoxCollider>();
        kerb.size = new(10, 0.2f, 10);
        Person person = MakeWalker();
        game.Advance(0.5f);
        float height = person[Bone.LeftFoot].position.Y, fastest = 0;
        Assert.Equal(0.2f, height - person[Bone.RightFoot].position.Y, 0.02f);
        SceneObject.Destroy(kerb.sceneObject);
        for (int i = 0; i < 30; i++)
        {
            game.Frame();
            // Keeps the largest drop within a single frame. Jumping down would give 0.2 at once,
            // far more than the 0.07 allowed.
            fastest = MathF.Max(fastest, height - person[Bone.LeftFoot].position.Y);
            height = person[Bone.LeftFoot].position.Y;
        }
        Assert.InRange(fastest, 0, 0.07f);
        Assert.Equal(0, height - person[Bone.RightFoot].position.Y, 0.02f);
    }

    private static Person MakeWalker()
    {
        // Under an inactive parent nothing wakes while the parts are being added. Switching the
        // parent on at the end starts them together, with the foot offset already set.
        var hidden = new SceneObject("Hidden");
        hidden.SetActive(false);
        Person person = Person.MakeBones(new SceneObject("Person", hidden.transform));
        BodyRig.Add(person);
        person.sceneObject.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
        hidden.SetActive(true);
        return person;
    }

    [Theory, InlineData(0, 1.8f), InlineData(45, -1.8f), InlineData(90, 1.8f)]
    public void The_dead_stay_on_a_slope_and_not_on_their_knees(float turn, float speed)
    {
        using var game = new HeadlessGame(60);
        var hill = new SceneObject("Hill").AddComponent<BoxCollider>();
        (hill.center, hill.size, hill.transform.rotation) = (new(0, -0.5f, 0), new(60, 1, 60), Angles.ToRotation(27, 0, 0));
        hill.sharedMaterial = ImpactMarks.Dirt;
        Person person = Person.MakeBones(new SceneObject("Person"));
        person.transform.rotation = Angles.ToRotation(0, turn, 0);
        RagdollLimbs limbs = BodyRig.AddLimbs(person, zones: false);
        limbs.layer = 9;
        game.Frame();
        // The push goes along the body's own forward direction, so a negative speed makes it fall
        // backwards.
        limbs.Fall(person.transform.forward * speed);
        game.Advance(6);
        // The hips are read from the bones, which must first take over the pose of the limbs.
        limbs.ApplyPose();
        Vector3 hips = person[Bone.Hips].position;
        Assert.InRange(hips.Length(), 0, 6);
        // The hill's surface passes through the origin, so this product is the height of the hips
        // above the slope, measured at right angles to it. Hips at 0.5, as on bent knees, would
        // fail.
        Assert.InRange(Vector3.Dot(hips, hill.transform.up), 0, 0.3f);
    }
}
