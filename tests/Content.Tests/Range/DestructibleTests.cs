/*
 * Checks what sets off a destructible and which of its bodies then move. Make builds a small one
 * by hand, hanging in the air on a kinematic body, and Drop lets a tagged ball fall on it; the
 * events field counts the callbacks it raises. The later tests take registered sets of props
 * through PutSet instead and use Listen to collect the names of the sounds played meanwhile.
 */
using Tolerance.Content.Ranges;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Range;

/// <summary>What a contact and a blast free of a destructible in the air.</summary>
public sealed class DestructibleTests : IDisposable
{
    private const string Allowed = "Bullet";
    private readonly HeadlessGame game = new();
    private int events;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The pieces' group starts inactive and the piece kinematic, so nothing falls before the
    /// break. A solid destructible is expected to fall in one piece, which is why unfreezeAll is
    /// set to the opposite.
    /// </summary>
    private FractureParent Make(bool solid)
    {
        var whole = new SceneObject("Crate").AddComponent<FractureParent>();
        (whole.rb, whole.col, whole.solid) = (whole.sceneObject.AddComponent<Rigidbody>(), whole.sceneObject.AddComponent<BoxCollider>(), solid);
        (whole.rb.isKinematic, whole.triggerAllowedTags) = (true, [Allowed]);
        var group = new SceneObject("Pieces", whole.transform);
        var piece = new SceneObject("Piece", group.transform).AddComponent<FractureFragment>();
        (piece.intact, piece.unfreezeAll) = (new SceneObject("Whole", whole.transform), !solid);
        piece.sceneObject.AddComponent<Rigidbody>().isKinematic = true;
        piece.sceneObject.AddComponent<BoxCollider>().size = new(0.3f);
        group.SetActive(false);
        whole.fragments = [piece];
        whole.onCollisionCallback.AddListener(() => events++);
        return whole;
    }

    /// <summary>
    /// At ordinary gravity 0.7 s is a fall of about 2.4 m, enough to reach an object at the origin
    /// from 1.2 m. The ball is then destroyed so that it can't touch anything later.
    /// </summary>
    private void Drop(string tag)
    {
        var ball = new SceneObject("Ball") { tag = tag };
        ball.transform.position = new(0, 1.2f, 0);
        ball.AddComponent<SphereCollider>().radius = 0.1f;
        ball.AddComponent<Rigidbody>();
        game.Advance(0.7f);
        SceneObject.Destroy(ball);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_breaks_once_and_only_its_fragments_fall_unless_it_is_solid(bool solid)
    {
        FractureParent whole = Make(solid);
        Drop("Untagged");
        // The wrong tag must leave no trace: no event, and the object still at its height.
        Assert.Equal((0, 0f), (events, whole.transform.position.Y));
        Drop(Allowed);
        game.Advance(1);
        // Solid: the whole falls with its collider on and the fragment stays frozen. Otherwise the
        // collider goes off, the whole stays where it was and the fragment is released.
        Assert.Equal((1, solid, solid), (events, whole.col!.enabled, whole.transform.position.Y < -1));
        Assert.Equal(solid, whole.fragments[0].GetComponent<Rigidbody>()!.isKinematic);
    }

    [Fact]
    public void A_collider_beside_it_reports_the_contact()
    {
        FractureParent whole = Make(solid: false);
        // Moved out of the ball's path, so that only the lid can be hit and the event must come
        // through parentRef.
        whole.transform.position = new(5, 0, 0);
        var lid = new SceneObject("Lid").AddComponent<BoxCollider>();
        lid.sceneObject.AddComponent<FractureCollider>().parentRef = whole;
        Drop(Allowed);
        Assert.Equal(1, events);
    }

    /// <summary>
    /// Two blasts give two events: damage isn't ignored because the object is already broken.
    /// </summary>
    [Fact]
    public void Every_blast_raises_its_event_and_frees_the_fragments()
    {
        FractureParent whole = Make(solid: false);
        for (int i = 0; i < 2; i++) whole.ReceiveDamage(50);
        game.Advance(1);
        Assert.Equal(2, events);
        Assert.True(whole.fragments[0].transform.position.Y < -1);
    }

    /// <summary>
    /// A kinematic body takes no impulse, so the can must be freed before it is pushed. No frame is
    /// advanced, so both must happen within the one call.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_blast_pushes_the_frozen_prop_that_it_sets_free(bool grenade)
    {
        var can = new SceneObject("Can").AddComponent<Rigidbody>();
        can.isKinematic = true;
        can.sceneObject.AddComponent<BoxCollider>().size = new(0.1f);
        can.sceneObject.AddComponent<OnCollisionEvent>();
        can.transform.position = new(1, 0, 0);
        // Explode is an iterator: a single MoveNext runs it up to its first yield, which has to
        // include the push.
        if (grenade) new SceneObject("Grenade").AddComponent<PhysicsProjectile>().Explode().MoveNext();
        else
        {
            FractureParent bottle = Make(solid: false);
            bottle.explosionRadius = 5;
            bottle.Explosion();
        }
        Assert.True(can.velocity.X > 1);
    }

    /// <summary>
    /// Registration has to come before Instantiate, which finds the set by its name.
    /// </summary>
    private static FractureParent[] PutSet(string name)
    {
        new Content.Sounds.SoundSet().Register();
        Effects.ShotEffects.Register();
        Effects.ImpactMarks.Register();
        Breakables.Register();
        LooseProps.Register();
        BreakableSets.Register();
        return [.. Assets.Instantiate("Breakable Sets/" + name).GetComponentsInChildren<FractureParent>()];
    }

    /// <summary>
    /// Playback.Started is static, so the handler is removed again once the action is over.
    /// </summary>
    private static List<string> Listen(Action play)
    {
        var heard = new List<string>();
        void Hear(AudioClip clip) => heard.Add(clip.name);
        Playback.Started += Hear;
        play();
        Playback.Started -= Hear;
        return heard;
    }

    [Fact]
    public void A_gas_bottle_takes_the_stack_beside_it_along_but_not_the_tableware()
    {
        FractureParent[] all = PutSet("Crates");
        List<string> heard = Listen(() =>
        {
            all.Single(static thing => thing.name == "Gas Bottle").Break();
            game.Advance(0.3f);
        });
        Assert.All(["explosionLarge", "impactGlass", "impactWood"], sound => Assert.Contains(sound, heard));
        // A hidden intact model means broken. The equality works both ways: the three named kinds
        // must be broken and everything else must still be whole.
        Assert.All(all, static thing => Assert.Equal(thing.name is "Crate" or "Television" or "Gas Bottle", !thing.fragments[0].intact.activeSelf));
    }

    [Fact]
    public void What_falls_whole_is_heard_as_it_lands()
    {
        FractureParent television = PutSet("Screens").Last(static thing => thing.name == "Television");
        // The top of the floor is at y -0.5, which leaves the television a short fall.
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -1, 0), new(20, 1, 20));
        List<string> heard = Listen(() =>
        {
            television.EnablePhysics();
            game.Advance(1);
        });
        // Bouncing may repeat the sound, hence Distinct, but no sound of breaking may be among
        // them.
        Assert.Equal(["impactWood"], heard.Distinct());
        Assert.True(television.fragments[0].intact.activeSelf);
    }
}
