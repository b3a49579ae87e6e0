/*
 * Swings a door leaf by playing one of two clips, whose curve runs an amount between 0 (closed)
 * and 1 (open) that SetOpenAmount turns into a rotation. The inherited timeline field names the
 * state to play next, not the present one: Open means the door is closed or closing. Execute plays
 * it and flips it, whether a user asks or Update does so for a walking agent.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>A door that swings between closed and its authored open rotation. Whoever walks by the nav mesh opens it on the way.</summary>
internal sealed class Door : InteractiveTimeline, IUsePrompt
{
    private const string Open = "Open", Shut = "Shut";
    private const float Seconds = 0.7f;
    private Quaternion openRotation;
    private AudioSource swing = null!;
    [NotCloned] private float usedAt;

    /// <summary>
    /// One controller serves all doors, because its clips are handed the door they move.
    /// </summary>
    private static readonly AnimatorController Controller = BuildController();

    private static AnimatorController BuildController()
    {
        var made = new AnimatorController("Door");
        LayerNode layer = made.Layer();
        layer.State("Rest");
        foreach ((string state, float from, float to) in new[] { (Open, 0f, 1f), (Shut, 1f, 0f) })
            layer.State(state, new AnimationClip(state, Seconds)
                .Drive("", static (door, amount) =>
                    door.GetComponent<Door>()!.SetOpenAmount(amount), new Curve(new CurveKey(0, from), new CurveKey(Seconds, to))));
        return made;
    }

    /// <summary>
    /// The leaf must stand open when this is called: its rotation is stored as the open one, and
    /// Shut is therefore the first action.
    /// </summary>
    public static void Attach(SceneObject leaf)
    {
        var door = leaf.AddComponent<Door>();
        door.swing = leaf.AddComponent<AudioSource>();
        door.swing.positional = true;
        var player = leaf.AddComponent<Animator>();
        player.controller = Controller;
        (door.openRotation, door.playableDirector, door.timeline, door.invokeType, door.inputPath) =
            (leaf.transform.localRotation, player, Shut, InvokeType.Viewer, DroppedGun.InteractAction);
    }

    private void SetOpenAmount(float amount) => transform.localRotation = Quaternion.Slerp(Quaternion.Identity, openRotation, amount);

    /// <summary>
    /// The flip comes last, so the sound fits the swing just started, and a refused use changes
    /// nothing.
    /// </summary>
    public override bool Execute(Transform other)
    {
        if (!base.Execute(other)) return false;
        swing.clip = Assets.Load<AudioClip>(timeline == Open ? "Sounds/doorOpens" : "Sounds/doorShuts");
        swing.Play(); // cuts off a swing the other way
        (timeline, usedAt) = (timeline == Open ? Shut : Open, Time.time);
        return true;
    }

    // The nav mesh was built with the doors open.
    protected override void Update()
    {
        // Nothing to do for an open door. One that was just told to close first gets its 0.7
        // seconds to finish.
        if (timeline != Open || Time.time - usedAt < Seconds) return;
        // Looks as far ahead as a swing takes: an agent at 2 units a second is noticed within 1.4
        // units. Stopping at the first one keeps a second from closing the door again.
        foreach (NavMeshAgent agent in NavMeshAgent.All)
            if (WalksThrough(agent.nextPosition, agent.nextPosition + agent.velocity * Seconds)) { Execute(agent.transform); return; }
    }

    /// <summary>Whether a way leads through the doorway.</summary>
    private bool WalksThrough(Vector3 from, Vector3 to)
    {
        const float width = 0.96f, tall = 2;
        (from, to) = (InFrame(from), InFrame(to));
        // Both ends on one side means no crossing. Equal Z is ruled out too, as the next line
        // would divide by zero.
        if (from.Z * to.Z > 0 || from.Z == to.Z || MathF.Abs(from.Y) > tall) return false;
        // Finds X where the way meets the door's plane. From Z 0.6 to -0.2 the share is 0.6 / 0.8
        // = 0.75, and X there must lie within the opening.
        return float.Lerp(from.X, to.X, from.Z / (from.Z - to.Z)) is > 0 and < width;

        // Measured in the parent's space from the leaf's pivot, so the doorway stays put while the
        // leaf turns.
        Vector3 InFrame(Vector3 place) => transform.parent!.InverseTransformPoint(place) - transform.localPosition;
    }
    /// <summary>It can always be used.</summary>
    protected override void CalculateMessageCode(Transform other, out int messageCode) => messageCode = 1;
    public string PromptFor(int code) => timeline == Open ? "Open door" : "Close door";
}
