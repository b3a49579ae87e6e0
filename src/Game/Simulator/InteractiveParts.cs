using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Defines each gun's interactive parts and their actions.</summary>
internal static class InteractiveParts
{
    private const SIM_INTERACTION_TYPE Tap = SIM_INTERACTION_TYPE.TAP;

    public static IEnumerable<GunSimulatorCollider> Of(GunObject gun)
    {
        GunSimulator rig = gun.simulator;
        foreach (GunSimulatorCollider part in rig switch
        {
            GunSimulator_Revolver revolver => Revolver(revolver),
            GunSimulator_Tube tube => HandFed(tube),
            GunSimulator_Crossbow bow => [new(bow, Moves.String, "String") { mustBeClosed = true, seconds = 0.8f, homeEvent = bow.ReloadEvent,
                interactable = () => bow.gun.mechanism.Get(Moves.String) > 0 }],
            _ => Breech(rig),
        }) if (gun.mechanism.Has(part.move)) yield return part;
        foreach (GunSimulatorCollider part in Common(rig)) if (gun.mechanism.Has(part.move)) yield return part;
    }

    private static IEnumerable<GunSimulatorCollider> Common(GunSimulator rig)
    {
        yield return new(rig, Moves.Trigger, "Trigger", Tap) { holdToTriggerEvent = true, onHoldEvent = rig.OnTriggerDown,
            onReleaseEvent = rig.OnTriggerRelease, worksAnyTime = true };
        yield return new(rig, Moves.Selector, rig.gun.firingModes.Count > 1 ? "Selector" : "Safety", Tap)
            { triggerEvent = rig.OnFiringModeButton, worksAnyTime = true };
        yield return new(rig, Moves.LauncherTrigger, "Launcher trigger", Tap) { canRebound = true, triggerEvent = () =>
        {
            if (rig.gun.mechanism.Get(Moves.LauncherTube) == 0) (rig.holder as ShootingSystem)?.OnSecondaryFire();
        } };
        yield return Loose(Moves.LauncherTube, "Launcher tube");
        yield return Loose(Moves.DustCover, "Dust cover");
        yield return Loose(Moves.SightFold, "Folding sights");
        yield return Loose(Moves.Stock, "Stock");
        yield return Loose(Moves.Bipod, "Bipod");
        yield return Loose(Moves.Zoom, "Zoom ring");
        yield return Loose(Moves.Magnifier, "Magnifier");

        // Snaps to the nearer end of its travel.
        GunSimulatorCollider Loose(string move, string name) => new(rig, move, name)
            { restsAt = () => rig.gun.mechanism.Get(move) > 0.5f ? 1 : 0, worksAnyTime = move != Moves.LauncherTube };
    }

    /// <summary>Magazine-fed guns, with a slide, a spring-loaded bolt or a bolt action.</summary>
    private static IEnumerable<GunSimulatorCollider> Breech(GunSimulator rig)
    {
        float HeldBack() => rig.isHeldOpen ? 1 : 0;
        GunMechanism works = rig.gun.mechanism;
        yield return Drawn(Moves.Slide, "Slide");
        if (works.Has(Moves.BoltHandle))
        {
            var bolt = new GunSimulatorCollider(rig, Moves.Bolt, "Bolt") { mustBeClosed = true, seconds = 0.28f, triggerEvent = rig.ChargePulledEvent };
            yield return new(rig, Moves.BoltHandle, "Bolt handle") { mustBeClosed = true, seconds = 0.16f, then = bolt, homeEvent = rig.PlayBoltRelease,
                opensAction = true };
        }
        else if (works.Has(Moves.ChargingHandle))
            yield return new(rig, Moves.ChargingHandle, "Charging handle") { canRebound = true, carries = Moves.Bolt, mustBeClosed = true,
                opensAction = true, triggerEvent = rig.ChargePulledEvent, homeEvent = rig.PlayBoltRelease };
        else yield return Drawn(Moves.Bolt, "Bolt");
        yield return new(rig, Moves.Catch, works.Has(Moves.Slide) ? "Slide stop" : "Bolt catch", Tap) { triggerEvent = rig.OnBolt };
        yield return new(rig, Moves.MagazineRelease, "Magazine release", Tap) { canRebound = true, triggerEvent = rig.ReleaseMagazine };
        yield return new(rig, Moves.Magazine, "Magazine")
        {
            seconds = 0.3f, actionTriggerThreshold = 0.6f, slipsAway = true, restsAt = () => rig.magazineIsOut ? works.Get(Moves.Magazine) < 0.2f ? 0
                : GunSimulator.MagazineReadyPosition : 0,
            triggerEvent = rig.ReleaseMagazine, homeEvent = rig.ReloadEvent,
        };
        yield return new(rig, Moves.FeedCover, "Feed cover") { mustBeClosed = true, seconds = 0.4f, restsAt = () => works.Get(Moves.FeedCover) > 0.5f ? 1 : 0 };
        yield return Hammer(rig);

        GunSimulatorCollider Drawn(string move, string name) =>
            new(rig, move, name) { canRebound = true, mustBeClosed = true, restsAt = HeldBack, opensAction = true,
                seconds = 0.2f, triggerEvent = rig.ChargePulledEvent, homeEvent = rig.PlayBoltRelease };
    }

    /// <summary>Pump and lever actions, which have no return spring.</summary>
    private static IEnumerable<GunSimulatorCollider> HandFed(GunSimulator_Tube rig)
    {
        yield return Worked(Moves.Pump, "Pump");
        yield return Worked(Moves.Lever, "Lever");
        yield return new(rig, Moves.Load, "Cartridge") { seconds = 0.3f, restsAt = () => rig.gun.mechanism.Get(Moves.Load) < 0.5f ? 0 : 1,
            homeEvent = rig.ReloadEvent, interactable = () => rig.gun.mechanism.Get(Moves.Load) > 0 };
        yield return new(rig, Moves.Catch, "Slide release", Tap) { canRebound = true };
        yield return Hammer(rig);

        GunSimulatorCollider Worked(string move, string name) => new(rig, move, name)
        {
            carries = Moves.Bolt, mustBeClosed = true, returns = true, opensAction = true, seconds = 0.22f, homeEvent = rig.gun.PumpInEvent,
            triggerEvent = () => { rig.gun.PumpOutEvent(); rig.ChargePulledEvent(); },
        };
    }

    private static GunSimulatorCollider Hammer(GunSimulator rig) =>
        new(rig, Moves.Hammer, "Hammer") { mustBeClosed = true, seconds = 0.06f, restsAt = () => rig.gun.mechanism.Get(Moves.Hammer) > 0.5f ? 1 : 0 };

    private static IEnumerable<GunSimulatorCollider> Revolver(GunSimulator_Revolver rig)
    {
        GunMechanism works = rig.gun.mechanism;
        var crane = new GunSimulatorCollider(rig, Moves.Crane, "Cylinder")
        {
            mustBeClosed = true, seconds = 0.25f, restsAt = () => works.Get(Moves.Crane) > 0.5f ? 1 : 0,
            triggerEvent = rig.PlayRevolverOpenSFX, homeEvent = rig.PlayRevolverCloseSFX, interactable = () => !rig.isCocked,
        };
        yield return new(rig, Moves.Catch, "Cylinder release", Tap) { canRebound = true, triggerEvent = crane.Cycle, interactable = () => !rig.isCocked };
        yield return new(rig, Moves.Ejector, "Ejector", Tap) { triggerEvent = rig.PushEjector, interactable = () => rig.isSwungOut };
        yield return new(rig, Moves.Cylinder, "Chambers", Tap) { triggerEvent = rig.ReloadEvent, interactable = () => rig.isSwungOut };
        yield return crane;
        yield return new(rig, Moves.Hammer, "Hammer") { seconds = 0.12f, restsAt = () => works.Get(Moves.Hammer) > 0.8f ? 1 : 0, triggerEvent = rig.Cock,
            interactable = () => !rig.isCocked };
    }
}
