using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>The firing and reload animations of one action type. Tracks for pieces that a gun lacks have no effect.</summary>
internal abstract class GunAction
{
    /// <summary>Manual cycling after a shot, during which the gun can't fire.</summary>
    public virtual AnimationClip? Shot => null;
    public virtual AnimationClip? Bolt => null;
    /// <summary>Plays after the last round, such as a bolt locking back.</summary>
    public virtual AnimationClip? Empty => null;

    public static GunAction Of(GunID id, float secondsPerShot) => id switch
    {
        GunID.M1911 or GunID.GLOCK or GunID.DEAGLE => new SelfLoading(Moves.Slide, secondsPerShot, holdsOpen: true),
        GunID.AK or GunID.G3 or GunID.MP5 or GunID.TEC9 or GunID.UZI => new SelfLoading(Moves.Bolt, secondsPerShot, holdsOpen: false),
        GunID.M249 => new BeltFed(secondsPerShot),
        GunID.M2010 => new BoltAction(),
        GunID.MB590 => new TubeFed(Moves.Pump, 0.62f),
        GunID.MARLIN => new TubeFed(Moves.Lever, 0.8f),
        GunID.GP100 => new Revolver(),
        GunID.CROSSBOW => new Crossbow(),
        GunID.COMBATKNIFE or GunID.TOMAHAWK => new Thrown(),
        _ => new SelfLoading(Moves.Bolt, secondsPerShot, holdsOpen: true),
    };

    /// <summary>Adds the tactical and empty reload states for one magazine type.</summary>
    /// <returns>The tactical reload's clip.</returns>
    public abstract AnimationClip AddReload(LayerNode states, string name, PartEntry magazine);

    /// <summary>Turns the gun to both sides and does a chamber check.</summary>
    public virtual AnimationClip Inspect => Turned(3.2f)
        .Work(Moves.Slide, (1.7f, 0), (1.95f, 0.4f), (2.3f, 0.4f), (2.45f, 0)).Work(Moves.Bolt, (1.7f, 0), (1.95f, 0.5f), (2.3f, 0.5f), (2.45f, 0))
        .Work(Moves.ChargingHandle, (1.7f, 0), (1.95f, 0.5f), (2.3f, 0.5f), (2.45f, 0));

    /// <summary>The inspect animation with the action locked open.</summary>
    public AnimationClip? InspectEmpty => Empty is null ? null
        : Turned(3.2f, "Inspect_Empty").Work(Moves.Slide, (0, 1)).Work(Moves.Bolt, (0, 1)).Work(Moves.Catch, (0, 1)).Work(Moves.String, (0, 1));

    protected static AnimationClip Turned(float length, string name = "Inspect") => new AnimationClip(name, length)
        .Turn(GunTemplates.Body, (0, Vector3.Zero), (0.15f * length, new(-8, -38, 24)), (0.42f * length, new(-10, -44, 30)), (0.6f * length, new(4, 30, -38)),
            (0.82f * length, new(4, 34, -42)), (length, Vector3.Zero))
        .Move(GunTemplates.Body, (0, Vector3.Zero), (0.2f * length, new(-0.05f, 0.05f, 0.02f)), (0.82f * length, new(-0.06f, 0.05f, 0)),
            (length, Vector3.Zero));

    /// <summary>The basic magazine change.</summary>
    /// <param name="empty">The old magazine shows no rounds.</param>
    protected static AnimationClip SwapMagazine(string name, float length, PartEntry magazine, bool empty = false)
    {
        float heavy = magazine.StatsBonus is { Magazine: > 15 } ? 0.35f : 0;
        AnimationClip clip = new AnimationClip(name, length + heavy)
            .Work(Moves.MagazineRelease, (0.15f, 0), (0.25f, 1), (0.45f, 1), (0.55f, 0))
            .Work(Moves.Magazine, (0.25f, 0), (0.6f, 1), (1 + heavy, 1), (1.35f + heavy, 0.06f), (1.42f + heavy, 0)).Tell(0.3f, gun => gun.UnloadEvent())
            .Tell(1.38f + heavy, gun => gun.LoadEvent())
            .Tell(0.75f, gun => gun.ToggleBulletChainEvent());
        if (empty) clip.Tell(0, gun => gun.EmptyBulletChainEvent());
        return clip.Turn(GunTemplates.Body, (0, Vector3.Zero), (0.3f, new(-6, -10, 16)), (1.3f + heavy, new(-6, -12, 18)), (1.42f + heavy, new(-9, -12, 18)),
            (length + heavy, Vector3.Zero));
    }
}

/// <summary>Semi-automatic and automatic actions: each shot cycles the bolt or slide.</summary>
internal sealed class SelfLoading : GunAction
{
    private const float LongestCycle = 0.12f;
    private readonly string piece;
    private readonly bool holdsOpen;

    public SelfLoading(string piece, float secondsPerShot, bool holdsOpen)
    {
        (this.piece, this.holdsOpen) = (piece, holdsOpen);
        float cycle = MathF.Min(secondsPerShot * 0.9f, LongestCycle), back = cycle * 0.4f;
        Bolt = Struck(new AnimationClip("Bolt", cycle), back).Work(piece, (0, 0), (back, 1), (cycle, 0));
        if (holdsOpen) Empty = Struck(new AnimationClip("Empty", back), back).Work(piece, (0, 0), (back, 1)).Work(Moves.Catch, (0, 0), (back, 1))
            .Tell(back * 0.5f, gun => gun.EmptyBulletChainEvent());

        static AnimationClip Struck(AnimationClip clip, float back) =>
            clip.Work(Moves.Hammer, (0, 1), (back, 0)).Work(Moves.Barrel, (0, 0), (back * 0.3f, 1), (back * 2, 0)).Work(Moves.ChargingHandle, (0, 0))
                .Tell(0, gun => gun.ToggleEmptyBulletAnimObj(true)).Tell(back, gun => gun.ToggleEmptyBulletAnimObj(false));
    }

    public override AnimationClip? Bolt { get; }
    public override AnimationClip? Empty { get; }

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip full = SwapMagazine(name, 1.9f, magazine), empty = SwapMagazine(name + "_Empty", 2.4f, magazine, empty: true);
        float end = empty.length, pull = end - 0.75f, release = end - 0.4f;
        if (holdsOpen) empty.Work(piece, (0, 1), (release, 1), (release + 0.06f, 0)).Work(Moves.Catch, (0, 1), (release - 0.05f, 1), (release, 0));
        else foreach (string moved in new[] { piece, Moves.ChargingHandle }) empty.Work(moved, (pull, 0), (release, 1), (release + 0.07f, 0));
        empty.Tell(release, gun => gun.BoltEvent());
        states.State(name, full);
        states.State(empty.name, empty);
        return full;
    }
}

/// <summary>Belt feed: the reload opens the feed cover and lays in a new belt.</summary>
internal sealed class BeltFed(float secondsPerShot) : GunAction
{
    private readonly float cycle = secondsPerShot * 0.9f;
    public override AnimationClip? Bolt => field ??= new AnimationClip("Bolt", cycle).Work(Moves.Bolt, (0, 0), (cycle * 0.45f, 1), (cycle, 0))
        .Work(Moves.Round, (0, 0), (cycle * 0.99f, 1), (cycle, 0)); // advances by one link, then snaps back unnoticed

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        var clip = new AnimationClip(name, 4.6f);
        clip.Work(Moves.ChargingHandle, (0.2f, 0), (0.5f, 1), (0.75f, 0)).Work(Moves.FeedCover, (0.8f, 0), (1.15f, 1), (3.7f, 1), (3.95f, 0))
            .Work(Moves.Magazine, (1.3f, 0), (1.7f, 1), (2.2f, 1), (2.7f, 0))
                .Turn(GunTemplates.Body, (0, Vector3.Zero), (0.4f, new(-4, -8, 12)), (4, new(-4, -9, 13)), (4.6f, Vector3.Zero))
            .Tell(0.5f, gun => gun.BoltEvent()).Tell(1.3f, gun => gun.M249MagReloadEvent()).Tell(2.8f, gun => gun.M249BeltReloadEvent())
            .Tell(2.8f, gun => gun.ToggleBulletChainEvent());
        states.State(name, clip);
        return clip;
    }
}

/// <summary>The shooter opens and closes the bolt after every shot.</summary>
internal sealed class BoltAction : GunAction
{
    public override AnimationClip? Shot => field ??= Worked(new AnimationClip("Shot", 1.3f), 0.3f)
        .Tell(0.65f, gun => gun.simulator.holder?.ThrowShell());
    public override AnimationClip? Bolt => field ??= Worked(new AnimationClip("Bolt", 1), 0);

    private static AnimationClip Worked(AnimationClip clip, float from) => clip
        .Work(Moves.BoltHandle, (from, 0), (from + 0.18f, 1), (from + 0.72f, 1), (from + 0.9f, 0))
            .Work(Moves.Bolt, (from + 0.18f, 0), (from + 0.4f, 1), (from + 0.5f, 1), (from + 0.72f, 0))
        .Tell(from + 0.17f, gun => gun.ToggleEmptyBulletAnimObj(true)).Tell(from + 0.35f, gun => gun.ToggleEmptyBulletAnimObj(false))
        .Tell(from + 0.1f, gun => gun.BoltEvent()).Turn(GunTemplates.Body, (from, Vector3.Zero), (from + 0.3f, new(2, 0, -5)), (from + 0.9f, Vector3.Zero));

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip full = SwapMagazine(name, 2.2f, magazine), empty = SwapMagazine(name + "_Empty", 3, magazine, empty: true);
        states.State(name, full);
        states.State(empty.name, Worked(empty, empty.length - 1));
        return full;
    }
}

/// <summary>
/// Pump and lever actions, which are cycled after every shot and loaded one round at a time. The gun's simulator counts the rounds: it sets "Reload" for the
/// next one and "FinishReload" when the tube is full.
/// </summary>
internal sealed class TubeFed(string piece, float seconds) : GunAction
{
    private const float Under = -0.9f;

    private static readonly Condition Next = new("Reload"), Full = new("FinishReload"), Skip = new("SkipReload");

    public override AnimationClip? Shot => field ??= Worked(new AnimationClip("Shot", seconds), 0.12f, seconds);
    public override AnimationClip? Bolt => field ??= Worked(new AnimationClip("Bolt", seconds), 0.02f, seconds);

    private AnimationClip Worked(AnimationClip clip, float from, float to)
    {
        float back = float.Lerp(from, to, 0.45f);
        foreach (string moved in new[] { piece, Moves.Bolt }) clip.Work(moved, (from, 0), (back, 1), (back + 0.04f, 1), (to, 0));
        // The bolt pushes the hammer past full cock and rides over it.
        return clip.Work(Moves.Hammer, (0, 1), (from, 1), (float.Lerp(from, back, 0.35f), Under), (float.Lerp(back, to, 0.7f), Under), (to, 0))
            .Tell(from, gun => gun.ToggleEmptyBulletAnimObj(true)).Tell(back - 0.02f, gun => gun.ToggleEmptyBulletAnimObj(false))
            .Tell(from, gun => gun.PumpOutEvent()).Call(back, (GunSimulator_Tube rig) => rig.OnPumpBack()).Tell(back + 0.04f, gun => gun.PumpInEvent());
    }

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        var held = new Vector3(-14, -12, 22);
        AnimationClip open = new AnimationClip(name, 0.4f).Turn(GunTemplates.Body, (0, Vector3.Zero), (0.4f, held));
        AnimationClip openEmpty = Worked(new AnimationClip(name + "_Empty", 1.3f), 0.6f, 1.3f)
            .Turn(GunTemplates.Body, (0, Vector3.Zero), (0.35f, held), (1.3f, held)).Tell(0.5f, gun => gun.LoadEvent())
            .Call(0.5f, (GunSimulator_Tube rig) => rig.EmptyShotgunReload()).Call(1.3f, (GunSimulator_Tube rig) => rig.EmptyShotgunReloadComplete());
        AnimationClip load = new AnimationClip(name + "_Load", 0.55f).Turn(GunTemplates.Body, (0, held), (0.2f, held + new Vector3(-3, 0, 2)), (0.55f, held))
            .Work(Moves.Load, (0, 1), (0.06f, 1), (0.3f, 0.1f), (0.38f, 0)).Tell(0.25f, gun => gun.LoadEvent())
            .Call(0.3f, (GunSimulator_Tube rig) => rig.OnShotgunReload());
        AnimationClip close = new AnimationClip(name + "_Close", 0.4f).Turn(GunTemplates.Body, (0, held), (0.4f, Vector3.Zero))
            .Call(0.4f, (GunSimulator_Tube rig) => rig.FinishReload());
        states.State(open.name, open).Then(load.name);
        states.State(openEmpty.name, openEmpty).Then(load.name, 0, Next);
        states.State(load.name, load).To(close.name, 0.05f, Skip).Then(load.name, 0, Next).Then(close.name, 0, Full);
        states.State(close.name, close);
        return open;
    }
}

/// <summary>Each pull of the trigger turns the cylinder by one chamber.</summary>
internal sealed class Revolver : GunAction
{
    // Double action: the trigger cocks and drops the hammer, which stays down.
    public override AnimationClip? Bolt => field ??= new AnimationClip("Bolt", 0.22f).Work(Moves.Hammer, (0, 0.5f), (0.03f, 1), (0.06f, 1), (0.12f, 0))
        .Call(0.01f, (GunSimulator_Revolver rig) => rig.BulletHide()).Call(0.03f, (GunSimulator_Revolver rig) => rig.RotateCylinder());

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip clip = Loaded(name);
        states.State(name, clip);
        states.State(name + "_Empty", Loaded(name + "_Empty"));
        return clip;
    }

    private static AnimationClip Loaded(string name) => new AnimationClip(name, 2.9f)
        .Work(Moves.MagazineRelease, (0.1f, 0), (0.2f, 1), (0.4f, 0)).Work(Moves.Crane, (0.2f, 0), (0.5f, 1), (2.3f, 1), (2.5f, 0))
            .Work(Moves.Ejector, (0.75f, 0), (0.9f, 1), (1.1f, 0))
        .Work(Moves.Round, (0.75f, 0), (0.9f, 0.55f), (1.95f, 0.55f), (2.2f, 0))
        .Turn(GunTemplates.Body, (0, Vector3.Zero), (0.5f, new(-35, 0, 25)), (1, new(-35, 0, 25)), (1.4f, new(30, 0, 20)), (2.3f, new(30, 0, 20)),
            (2.9f, Vector3.Zero))
        .Call(0.3f, (GunSimulator_Revolver rig) => rig.PlayRevolverOpenSFX()).Call(0.85f, (GunSimulator_Revolver rig) => rig.PlayRevolverShellSFX())
        .Call(2, (GunSimulator_Revolver rig) => rig.BulletShow()).Call(2.4f, (GunSimulator_Revolver rig) => rig.PlayRevolverCloseSFX());
}

/// <summary>A shot leaves the string forward. The reload draws it and lays on the next arrow.</summary>
internal sealed class Crossbow : GunAction
{
    public override AnimationClip? Empty => field ??= new AnimationClip("Empty", 0.03f).Work(Moves.String, (0, 0), (0.03f, 1));

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip clip = new AnimationClip(name, 1.8f).Work(Moves.String, (0, 1), (0.25f, 1), (0.75f, 0))
            .Work(Moves.Round, (0, 1), (1.15f, 1), (1.5f, 0))
            .Tell(0.25f, gun => gun.UnloadEvent()).Tell(1.15f, gun => gun.ToggleBulletChainEvent()).Tell(1.45f, gun => gun.LoadEvent());
        states.State(name, clip);
        return clip;
    }
}

/// <summary>Thrown weapons have no moving parts.</summary>
internal sealed class Thrown : GunAction
{
    public override AnimationClip Inspect => Turned(2.6f);
    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine) =>
        throw new InvalidOperationException("A blade has no magazine");
}
