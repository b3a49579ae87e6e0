using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>The firing and reload animations of one action type. Tracks for pieces that a gun lacks have no effect.</summary>
internal abstract class GunAction
{
    /// <summary>A magazine change, which takes as long on an empty gun. A bolt that is worked by hand needs more time.</summary>
    public const float SwapSeconds = 2.1f, SlowSwapSeconds = 2.2f;

    /// <summary>Manual cycling after a shot, during which the gun can't fire.</summary>
    public virtual AnimationClip? Shot => null;
    public virtual AnimationClip? Bolt(float secondsPerShot) => null;
    /// <summary>Plays after the last round, such as a bolt locking back.</summary>
    public virtual AnimationClip? Empty(float secondsPerShot) => null;

    internal static AudioManager? Sounds => AudioManager.current;
    /// <summary>The gun's own sound of the bolt being pulled and released.</summary>
    public static readonly Action<GunObject> OwnBolt = static gun => gun.BoltEvent();
    protected static readonly Action<GunObject> Pull = static _ => Sounds?.PlaySFX(Sounds.g3BoltPullSFX),
        Release = static _ => Sounds?.PlaySFX(Sounds.g3BoltReleaseSFX);

    /// <summary>Adds the tactical and empty reload states for one magazine type.</summary>
    /// <returns>The tactical reload's clip.</returns>
    public abstract AnimationClip AddReload(LayerNode states, string name, PartEntry magazine);

    /// <summary>Turns the gun to both sides and does a chamber check.</summary>
    public virtual AnimationClip Inspect => InspectMotion(3.2f);

    /// <summary>A chamber check by the charging handle.</summary>
    protected static AnimationClip PressCheck => InspectMotion(3.2f)
        .Animate(Moves.Bolt, (1.7f, 0), (1.95f, 0.5f), (2.3f, 0.5f), (2.45f, 0))
        .Animate(Moves.ChargingHandle, (1.7f, 0), (1.95f, 0.5f), (2.3f, 0.5f), (2.45f, 0)).GunEvent(1.75f, Pull).GunEvent(2.4f, Release);

    /// <summary>The inspect animation with the action locked open.</summary>
    public static AnimationClip InspectOpen => InspectMotion(3.2f, "Inspect_Empty").HoldOpen();

    protected static AnimationClip InspectMotion(float length, string name = "Inspect") => new AnimationClip(name, length)
        .Rotate(GunTemplates.Body, (0, Vector3.Zero), (0.15f * length, new(-8, -38, 24)), (0.42f * length, new(-10, -44, 30)), (0.6f * length, new(4, 30, -38)),
            (0.82f * length, new(4, 34, -42)), (length, Vector3.Zero))
        .Move(GunTemplates.Body, (0, Vector3.Zero), (0.2f * length, new(-0.05f, 0.05f, 0.02f)), (0.82f * length, new(-0.06f, 0.05f, 0)),
            (length, Vector3.Zero));

    /// <summary>The sound of a magazine going in.</summary>
    public static void SeatMagazine(GunObject gun) => Sounds?.PlayLoad(GunKits.All[gun.itemID].LoadSound);

    /// <summary>The basic magazine change.</summary>
    /// <param name="empty">The old magazine shows no rounds.</param>
    protected static AnimationClip SwapMagazine(string name, float length, PartEntry magazine, bool empty = false)
    {
        float heavy = magazine.StatsBonus is { Magazine: > 15 } ? 0.35f : 0;
        AnimationClip clip = new AnimationClip(name, length + heavy)
            .Animate(Moves.MagazineRelease, (0.15f, 0), (0.25f, 1), (0.45f, 1), (0.55f, 0))
            .Animate(Moves.Magazine, (0.25f, 0), (0.6f, 1), (1 + heavy, 1), (1.35f + heavy, 0.06f), (1.42f + heavy, 0))
            .GunEvent(0.22f, gun => gun.UnloadEvent()).GunEvent(0.75f, gun => gun.ToggleBulletChainEvent()).GunEvent(1.3f + heavy, SeatMagazine);
        if (empty) clip.GunEvent(0, gun => gun.EmptyBulletChainEvent());
        return clip.Rotate(GunTemplates.Body, (0, Vector3.Zero), (0.3f, new(-6, -10, 16)), (1.3f + heavy, new(-6, -12, 18)), (1.42f + heavy, new(-9, -12, 18)),
            (length + heavy, Vector3.Zero));
    }
}

/// <summary>Semi-automatic and automatic actions: each shot cycles the bolt or slide.</summary>
/// <param name="holdsOpen">Whether it stays open after the last shot.</param>
/// <param name="boltSound">The sound of the bolt being pulled and released, in place of the usual two.</param>
internal sealed class SelfLoading(string piece = Moves.Bolt, bool holdsOpen = true, Action<GunObject>? boltSound = null) : GunAction
{
    private const float MaxCycleSeconds = 0.12f, BackShare = 0.4f;
    private static float Cycle(float secondsPerShot) => MathF.Min(secondsPerShot * 0.9f, MaxCycleSeconds);

    // A pistol is inspected in one hand, which leaves none for the slide.
    public override AnimationClip Inspect => piece == Moves.Slide ? base.Inspect : PressCheck;

    public override AnimationClip Bolt(float secondsPerShot)
    {
        float cycle = Cycle(secondsPerShot), back = cycle * BackShare;
        return Struck(new AnimationClip("Bolt", cycle), back).Animate(piece, (0, 0), (back, 1), (cycle, 0));
    }

    public override AnimationClip? Empty(float secondsPerShot)
    {
        if (!holdsOpen) return null;
        float back = Cycle(secondsPerShot) * BackShare;
        return Struck(new AnimationClip("Empty", back), back).Animate(piece, (0, 0), (back, 1)).Animate(Moves.Catch, (0, 0), (back, 1))
            .GunEvent(back * 0.5f, gun => gun.EmptyBulletChainEvent());
    }

    private static AnimationClip Struck(AnimationClip clip, float back) =>
        clip.Animate(Moves.Hammer, (0, 1), (back, 0)).Animate(Moves.Barrel, (0, 0), (back * 0.3f, 1), (back * 2, 0)).Animate(Moves.ChargingHandle, (0, 0))
            .GunEvent(0, gun => gun.ToggleEmptyBulletAnimObj(true)).GunEvent(back, gun => gun.ToggleEmptyBulletAnimObj(false));

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip full = SwapMagazine(name, SwapSeconds, magazine), empty = SwapMagazine(name + "_Empty", SwapSeconds, magazine, empty: true);
        float end = empty.length, pull = end - 0.5f, release = end - 0.28f;
        if (holdsOpen) empty.Animate(piece, (0, 1), (release, 1), (release + 0.06f, 0)).Animate(Moves.Catch, (0, 1), (release - 0.05f, 1), (release, 0));
        else foreach (string moved in new[] { piece, Moves.ChargingHandle }) empty.Animate(moved, (pull, 0), (release, 1), (release + 0.07f, 0));
        if (boltSound is not null) empty.GunEvent(pull, boltSound);
        else
        {
            if (!holdsOpen) empty.GunEvent(pull, Pull);
            empty.GunEvent(release, Release);
        }
        states.State(name, full);
        states.State(empty.name, empty);
        return full;
    }
}

/// <summary>Belt feed: the reload opens the feed cover and lays in a new belt. A rifle magazine just goes into the second well.</summary>
internal sealed class BeltFed : GunAction
{
    /// <summary>How long laying in a belt takes.</summary>
    public const float BeltSeconds = 4.6f;
    public override AnimationClip Inspect => PressCheck;

    public override AnimationClip Bolt(float secondsPerShot)
    {
        float cycle = secondsPerShot * 0.9f;
        return new AnimationClip("Bolt", cycle).Animate(Moves.Bolt, (0, 0), (cycle * 0.45f, 1), (cycle, 0))
            .Animate(Moves.Round, (0, 0), (cycle * 0.99f, 1), (cycle, 0)); // advances by one link, then snaps back unnoticed
    }

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        bool belt = magazine.Id != "MAG30";
        float end = belt ? BeltSeconds : 3.3f;
        AnimationClip clip = new AnimationClip(name, end)
            .Animate(Moves.ChargingHandle, (0.2f, 0), (0.5f, 1), (0.75f, 0)).GunEvent(0.35f, Pull).GunEvent(0.7f, Release)
            .Animate(Moves.Magazine, (1.3f, 0), (1.7f, 1), (2.2f, 1), (2.7f, 0))
            .GunEvent(1.3f, static _ => Sounds?.PlayGunUnload(GunID.MK47)).GunEvent(2.42f, gun => gun.M249MagReloadEvent())
            .GunEvent(2.8f, gun => gun.ToggleBulletChainEvent())
            .Rotate(GunTemplates.Body, (0, Vector3.Zero), (0.4f, new(-4, -8, 12)), (end - 0.6f, new(-4, -9, 13)), (end, Vector3.Zero));
        if (belt)
            clip.Animate(Moves.FeedCover, (0.8f, 0), (1.15f, 1), (3.7f, 1), (3.95f, 0))
                .GunEvent(0.8f, static _ => Sounds?.PlaySFX(Assets.Load<AudioClip>("Sounds/m249CoverOpen")))
                .GunEvent(2.85f, gun => gun.M249BeltReloadEvent());
        states.State(name, clip);
        return clip;
    }
}

/// <summary>The shooter opens and closes the bolt after every shot.</summary>
internal sealed class BoltAction : GunAction
{
    public override AnimationClip Shot => AddCycle(new AnimationClip("Shot", 1.3f), 0.3f)
        .GunEvent(0.47f, gun => gun.ToggleEmptyBulletAnimObj(true)).GunEvent(0.65f, gun => gun.ThrowCases());
    public override AnimationClip Bolt(float secondsPerShot) => AddCycle(new AnimationClip("Bolt", 1), 0);
    public override AnimationClip Inspect => InspectMotion(3.2f).Animate(Moves.BoltHandle, (1.65f, 0), (1.75f, 1), (2.2f, 1), (2.3f, 0))
        .Animate(Moves.Bolt, (1.75f, 0), (1.9f, 0.5f), (2.05f, 0.5f), (2.2f, 0)).GunEvent(1.68f, static _ => Sounds?.PlayM2010Bolt());

    private static AnimationClip AddCycle(AnimationClip clip, float from) => clip
        .Animate(Moves.BoltHandle, (from, 0), (from + 0.18f, 1), (from + 0.72f, 1), (from + 0.9f, 0))
            .Animate(Moves.Bolt, (from + 0.18f, 0), (from + 0.4f, 1), (from + 0.5f, 1), (from + 0.72f, 0))
        .GunEvent(from + 0.18f, static _ => Sounds?.PlayM2010Bolt())
        .Rotate(GunTemplates.Body, (from, Vector3.Zero), (from + 0.3f, new(2, 0, -5)), (from + 0.9f, Vector3.Zero));

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip full = SwapMagazine(name, SlowSwapSeconds, magazine), empty = SwapMagazine(name + "_Empty", SlowSwapSeconds, magazine, empty: true);
        states.State(name, full);
        states.State(empty.name, AddCycle(empty, empty.length - 1));
        return full;
    }
}

/// <summary>
/// Pump and lever actions, which are cycled after every shot and loaded one round at a time. The gun's simulator counts the rounds: it sets "Reload" for the
/// next one and "FinishReload" when the tube is full.
/// </summary>
internal sealed class TubeFed(string piece, float seconds) : GunAction
{
    private const float HammerOvertravel = -0.9f;

    private static readonly AnimatorCondition Next = new("Reload"), Full = new("FinishReload"), Skip = new("SkipReload");

    public override AnimationClip Shot => CycleAfterShot("Shot", 0.12f);
    public override AnimationClip Bolt(float secondsPerShot) => CycleAfterShot("Bolt", 0.02f);
    public override AnimationClip Inspect
    {
        get
        {
            AnimationClip clip = InspectMotion(3.2f).GunEvent(1.85f, gun => gun.PumpOutEvent()).GunEvent(2.35f, gun => gun.PumpInEvent());
            foreach (string moved in new[] { piece, Moves.Bolt }) clip.Animate(moved, (1.7f, 0), (1.95f, 0.5f), (2.25f, 0.5f), (2.45f, 0));
            return clip;
        }
    }

    /// <summary>The spent case comes out as the bolt goes back.</summary>
    private AnimationClip CycleAfterShot(string name, float from)
    {
        float back = Back(from, seconds);
        return AddCycle(new AnimationClip(name, seconds), from, seconds)
            .GunEvent(from, gun => gun.ToggleEmptyBulletAnimObj(true)).GunEvent(back - 0.02f, gun => gun.ToggleEmptyBulletAnimObj(false))
            .Call(back, (GunSimulator_Tube rig) => rig.OnPumpBack());
    }
    private static float Back(float from, float to) => float.Lerp(from, to, 0.45f);

    private AnimationClip AddCycle(AnimationClip clip, float from, float to)
    {
        float back = Back(from, to);
        foreach (string moved in new[] { piece, Moves.Bolt }) clip.Animate(moved, (from, 0), (back, 1), (back + 0.04f, 1), (to, 0));
        // The bolt pushes the hammer past full cock and rides over it.
        return clip.Animate(Moves.Hammer, (0, 1), (from, 1), (float.Lerp(from, back, 0.35f), HammerOvertravel), (float.Lerp(back, to, 0.7f), HammerOvertravel),
            (to, 0))
            // Both sounds slide for a tenth of a second before they stop.
            .GunEvent(back - 0.1f, gun => gun.PumpOutEvent()).GunEvent(to - 0.1f, gun => gun.PumpInEvent());
    }

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        var held = new Vector3(-14, -12, 22);
        AnimationClip open = new AnimationClip(name, 0.4f).Rotate(GunTemplates.Body, (0, Vector3.Zero), (0.4f, held));
        AnimationClip openEmpty = AddCycle(new AnimationClip(name + "_Empty", 1.3f), 0.6f, 1.3f)
            .Rotate(GunTemplates.Body, (0, Vector3.Zero), (0.35f, held), (1.3f, held)).GunEvent(0.5f, gun => gun.LoadEvent())
            .Call(0.5f, (GunSimulator_Tube rig) => rig.EmptyShotgunReload()).Call(1.3f, (GunSimulator_Tube rig) => rig.EmptyShotgunReloadComplete());
        AnimationClip load = new AnimationClip(name + "_Load", 0.55f).Rotate(GunTemplates.Body, (0, held), (0.2f, held + new Vector3(-3, 0, 2)), (0.55f, held))
            .Animate(Moves.Load, (0, 1), (0.06f, 1), (0.3f, 0.1f), (0.38f, 0)).GunEvent(0.25f, gun => gun.LoadEvent())
            .Call(0.3f, (GunSimulator_Tube rig) => rig.OnShotgunReload());
        AnimationClip close = new AnimationClip(name + "_Close", 0.4f).Rotate(GunTemplates.Body, (0, held), (0.4f, Vector3.Zero))
            .GunEvent(0.3f, gun => gun.OverrideAnimReloadStateForFPS()).Call(0.4f, (GunSimulator_Tube rig) => rig.FinishReload());
        states.State(open.name, open).Then(load.name);
        states.State(openEmpty.name, openEmpty).Then(load.name, 0, Next);
        states.State(load.name, load).To(close.name, 0.05f, Skip).Then(close.name, 0, Full).Then(load.name, 0, Next);
        states.State(close.name, close);
        return open;
    }
}

/// <summary>Each pull of the trigger turns the cylinder by one chamber.</summary>
internal sealed class Revolver : GunAction
{
    // Double action: the trigger cocks and drops the hammer, which stays down.
    public override AnimationClip Bolt(float secondsPerShot) => new AnimationClip("Bolt", 0.22f)
        .Animate(Moves.Hammer, (0, 0.5f), (0.03f, 1), (0.06f, 1), (0.12f, 0))
        .Call(0.01f, (GunSimulator_Revolver rig) => rig.BulletHide()).Call(0.03f, (GunSimulator_Revolver rig) => rig.RotateCylinder());

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip clip = ReloadClip(name);
        states.State(name, clip);
        states.State(name + "_Empty", ReloadClip(name + "_Empty"));
        return clip;
    }

    private static AnimationClip ReloadClip(string name) => new AnimationClip(name, 2.9f)
        .Animate(Moves.MagazineRelease, (0.1f, 0), (0.2f, 1), (0.4f, 0)).Animate(Moves.Crane, (0.2f, 0), (0.5f, 1), (2.3f, 1), (2.5f, 0))
        .Animate(Moves.Ejector, (0.75f, 0), (0.9f, 1), (1.1f, 0)).Animate(Moves.Round, (0.75f, 0), (0.9f, 0.55f), (1.95f, 0.55f), (2.2f, 0))
        .Rotate(GunTemplates.Body, (0, Vector3.Zero), (0.5f, new(-24, 0, 25)), (1, new(-24, 0, 25)), (1.4f, new(30, 0, 20)), (2.3f, new(30, 0, 20)),
            (2.9f, Vector3.Zero))
        .Call(0.3f, (GunSimulator_Revolver rig) => rig.PlayRevolverOpenSFX()).Call(0.85f, (GunSimulator_Revolver rig) => rig.PlayRevolverShellSFX())
        .Call(0.85f, (GunSimulator_Revolver rig) => rig.EmptyChambers()).Call(2, (GunSimulator_Revolver rig) => rig.BulletShow())
        .GunEvent(2.06f, gun => gun.LoadEvent()).Call(2.4f, (GunSimulator_Revolver rig) => rig.PlayRevolverCloseSFX());
}

/// <summary>A shot leaves the string forward. The reload draws it and lays on the next arrow.</summary>
internal sealed class Crossbow : GunAction
{
    public override AnimationClip Empty(float secondsPerShot) => new AnimationClip("Empty", 0.03f).Animate(Moves.String, (0, 0), (0.03f, 1));

    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        AnimationClip clip = new AnimationClip(name, 1.8f).Animate(Moves.String, (0, 1), (0.25f, 1), (0.75f, 0))
            .Animate(Moves.Round, (0, 1), (1.15f, 1), (1.5f, 0))
            .GunEvent(0.25f, gun => gun.LoadEvent()).GunEvent(1.15f, gun => gun.ToggleBulletChainEvent());
        states.State(name, clip);
        states.State(name + "_Empty", clip);
        return clip;
    }
}

/// <summary>Thrown weapons have no moving parts. The next one is drawn by the hands.</summary>
internal sealed class Thrown : GunAction
{
    public override AnimationClip Inspect => InspectMotion(2.6f);
    public override AnimationClip AddReload(LayerNode states, string name, PartEntry magazine)
    {
        var draw = new AnimationClip(name, 0.6f);
        states.State(name, draw);
        return draw;
    }
}
