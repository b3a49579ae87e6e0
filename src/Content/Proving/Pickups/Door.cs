using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>A door that swings between closed and its authored open rotation.</summary>
internal sealed class Door : InteractiveTimeline, IUsePrompt
{
    private const string Open = "Open", Shut = "Shut";
    private const float Seconds = 0.7f;
    private Quaternion wide;

    private static readonly AnimatorController Swings = Make();

    private static AnimatorController Make()
    {
        var made = new AnimatorController("Door");
        LayerNode layer = made.Layer();
        layer.State("Rest");
        foreach ((string way, float from, float to) in new[] { (Open, 0f, 1f), (Shut, 1f, 0f) })
            layer.State(way, new AnimationClip(way, Seconds)
                .Drive("", static (door, share) => door.GetComponent<Door>()!.Stand(share), new Curve(new Key(0, from), new Key(Seconds, to))));
        return made;
    }

    public static void Hang(SceneObject leaf)
    {
        var door = leaf.AddComponent<Door>();
        var player = leaf.AddComponent<Animator>();
        player.controller = Swings;
        (door.wide, door.playableDirector, door.timeline, door.invokeType, door.inputPath) =
            (leaf.transform.localRotation, player, Shut, InvokeType.Viewer, DroppedGun.Use);
    }

    private void Stand(float share) => transform.localRotation = Quaternion.Slerp(Quaternion.Identity, wide, share);

    public override bool Execute(Transform other)
    {
        if (!base.Execute(other)) return false;
        timeline = timeline == Open ? Shut : Open;
        return true;
    }
    /// <summary>It can always be used.</summary>
    protected override void CalculateMessageCode(Transform other, out int messageCode) => messageCode = 1;
    public string PromptFor(int code) => timeline == Open ? "Open door" : "Close door";
}
