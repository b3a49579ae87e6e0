using System.Collections.Concurrent;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>
/// One gun's animation clips and controller. States: "Bolt", "Bolt_" plus a part index, "Empty", the reloads with and without "_Empty", "Inspect", and "Shot"
/// for manually cycled guns. Clips address moving pieces by role, so they work with any combination of parts.
/// </summary>
internal sealed class GunClips
{
    private static readonly ConcurrentDictionary<GunID, GunClips> Cache = [];
    public static GunClips Of(GunID id) => Cache.GetOrAdd(id, static id => new(id));

    /// <summary>Reloads the under-barrel launcher. The other clip leaves the gun's action locked open.</summary>
    public static readonly AnimationClip LauncherReload = LoadLauncher("LauncherReload"), LauncherReloadOpen = LoadLauncher("LauncherReload_Empty").HoldOpen();
    private static AnimationClip LoadLauncher(string name) => new AnimationClip(name, 1.6f)
        .Animate(Moves.LauncherTube, (0, 0), (0.35f, 1), (1.1f, 1), (1.4f, 0))
        // The tube slides like a pump, and the grenade goes in like a shell.
        .GunEvent(0.25f, static _ => GunAction.Sounds?.PlayPumpOut(GunID.MB590)).GunEvent(0.7f, static _ => GunAction.Sounds?.PlayLoad(GunID.MB590))
        .GunEvent(1.3f, static _ => GunAction.Sounds?.PlayPumpIn(GunID.MB590));

    /// <summary>What a gun plays when it is worked by hand: the bolt rides over the hammer, and a fresh magazine comes up from below.</summary>
    public static readonly AnimatorController WorkedByHand = ByHand(
        new AnimationClip("CHARGE", 0.12f).Animate(Moves.Hammer, (0, 0), (0.04f, -0.6f), (0.12f, 0)),
        new AnimationClip("RELOAD", 0.45f).Animate(Moves.Magazine, (0, 1), (0.3f, 0)).Animate(Moves.Crane, (0, 1), (0.25f, 0.98f), (0.45f, 0))
            .GunEvent(0.18f, GunAction.SeatMagazine).Call(0.4f, static (GunSimulator_Revolver rig) => rig.PlayRevolverCloseSFX(), required: false));

    private readonly List<AnimationClip> reloads = [];
    public AnimatorController Controller { get; }
    public AnimationClip? Shot { get; private set; }
    public AnimationClip? Bolt { get; private set; }
    public AnimationClip? Empty { get; private set; }
    public AnimationClip Inspect { get; }
    public AnimationClip? InspectEmpty { get; }

    private static AnimatorController ByHand(params AnimationClip[] clips)
    {
        var controller = new AnimatorController("Worked By Hand");
        LayerNode states = controller.Layer();
        StateNode idle = states.State("Idle");
        foreach (AnimationClip clip in clips)
        {
            controller.Parameter(clip.name, ParameterKind.Trigger);
            states.State(clip.name, clip).Then(idle.name);
            idle.To(clip.name, 0, new AnimatorCondition(clip.name));
        }
        return controller;
    }

    /// <summary>Parts that a reload replaces or fills.</summary>
    public static bool IsReloaded(PART_CATEGORY part) =>
        part is PART_CATEGORY.MAGAZINE or PART_CATEGORY.CYLINDER or PART_CATEGORY.ARROW or PART_CATEGORY.BLADE or PART_CATEGORY.HEAD;

    /// <param name="magazine">Index in the gun's magazine list.</param>
    public AnimationClip Reload(int magazine) => reloads[magazine];

    private GunClips(GunID id)
    {
        GunEntry gun = GameTables.Shipped.Gun(id);
        PartKit kit = GameTables.Shipped.PartKits[id];
        Controller = new AnimatorController(id + " Controller");
        foreach (string trigger in new[] { "Reload", "FinishReload", "SkipReload" }) Controller.Parameter(trigger, ParameterKind.Trigger);
        LayerNode states = Controller.Layer();
        states.State("Idle");
        GunAction action = GunKits.All[id].Action;
        float secondsPerShot = 60 / gun.BaseStats.FireRate;
        if (action.Shot is { } shot) states.State((Shot = shot).name, shot);
        if (action.Bolt(secondsPerShot) is { } bolt)
        {
            Bolt = bolt;
            states.State("Bolt", bolt);
            // The part whose index selects the state differs by gun; all these states play the same clip.
            for (int i = 0; i < kit.Categories.Max(category => category.GunParts.Count); i++) states.State("Bolt_" + i, bolt);
        }
        AnimationClip? staysOpen = action.Empty(secondsPerShot);
        // An action that doesn't stay open closes on an empty magazine as on a full one.
        if ((staysOpen ?? (Shot is null ? Bolt : null)) is { } empty) states.State("Empty", Empty = empty);
        if (kit.Categories.FirstOrDefault(c => IsReloaded(c.PartCategory)) is { } magazines)
            for (int i = 0; i < magazines.GunParts.Count; i++)
                reloads.Add(action.AddReload(states, "Reload_" + magazines.GunParts[i].Id, magazines.GunParts[i]));
        states.State(LauncherReload.name, LauncherReload);
        states.State(LauncherReloadOpen.name, LauncherReloadOpen);
        states.State("Inspect", Inspect = action.Inspect);
        if (staysOpen is not null) states.State("Inspect_Empty", InspectEmpty = GunAction.InspectOpen);
        // The second layer is blended in while the trigger is held.
        Controller.Layer("Trigger", weight: 0).State("Squeezed", new AnimationClip("Squeezed", 0).Animate(Moves.Trigger, (0, 1)));
    }
}

internal static class GunClipExtensions
{
    /// <summary>Adds an animation event that calls the gun.</summary>
    public static AnimationClip GunEvent(this AnimationClip clip, float time, Action<GunObject> what) => clip.Call(time, what);

    /// <summary>Adds a track for all moving pieces with the given role: 0 is at rest, 1 is full travel.</summary>
    public static AnimationClip Animate(this AnimationClip clip, string move, params (float Time, float Amount)[] keys) =>
        clip.Drive("", GunMechanism.Driver(move), new Curve([.. keys.Select(key => new CurveKey(key.Time, key.Amount))]));

    /// <summary>Keeps the action locked open.</summary>
    public static AnimationClip HoldOpen(this AnimationClip clip) =>
        clip.Animate(Moves.Slide, (0, 1)).Animate(Moves.Bolt, (0, 1)).Animate(Moves.Catch, (0, 1)).Animate(Moves.String, (0, 1));
}
