/*
 * Turns each range record into a playable scene. Register hands Scenes three callbacks per record:
 * one builds the scene, one preloads the room and one prepares the target models. Build
 * instantiates the room, resolves the record's spot names to transforms in it, and gathers
 * targets, waves, panels and any opponent in a single ShootingRangeObj, which the helpers also
 * read and fill. The models that Build instantiates are the ones PrepareTargets collects, so a new
 * kind of model has to be added to both.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Rooms;
using Tolerance.Content.Sounds;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>Builds the scene of a range from its record.</summary>
internal static class RangeScene
{
    private const float StepSpeed = 1.8f, DodgeSpeed = 3;

    public static void Register()
    {
        // Each pass has its own range variable, so the callbacks keep their own record and do no
        // work until they are invoked.
        foreach (RangeRecord range in RangeRecords.All)
            Scenes.Register(range.Scene.GetSceneName(), () => Build(range), () => RoomContent.Preload(range.Room), () => PrepareTargets(range));
        BreakableSets.Register();
        MelonTarget.Register();
    }

    private static void PrepareTargets(RangeRecord record)
    {
        // A set, because many entries can share one model: five targets of the same model are
        // prepared and loaded once.
        HashSet<string> targets = [.. record.Targets.Concat(record.Towers).Concat(record.Bonuses).Select(static entry => entry.Target.Model),
            .. record.WaveTargets.Select(static kind => kind.Model),
            .. record.Panels.Select(static panel => TargetKit.Panel + panel.Panel)];
        // Build instantiates the silhouette and the barrels by fixed address, not from a target
        // entry, so they are added by hand under the same conditions.
        if (record.Carrier is not null) targets.Add(TargetKit.PaperSilhouette);
        if (record.Barrels.Length > 0) targets.Add(Breakables.Barrel);
        TargetKit.Prepare(targets);
        // The breakable sets are loaded here too, but don't go through TargetKit.Prepare.
        foreach (string thing in targets.Concat(record.BreakableSets)) Assets.Load<SceneObject>(thing);
    }

    private static void Build(RangeRecord record)
    {
        SceneObject room = Assets.Instantiate(record.Room);
        // A name with a slash is a path from the room's root; a bare name is searched for deeper
        // in the hierarchy, so it suits only names that are unique in the room.
        Transform Spot(string name) => name.Contains('/') ? room.transform.Find(name)! : room.transform.FindDeep(name)
            ?? throw new ArgumentException($"{record.Room} has no \"{name}\"");
        // Stored in the range and run when a camera is passed in, so the ambience starts loading
        // then and not while the scene is built. Nothing waits for the load.
        void Arrive(Camera eye)
        {
            record.SetUpCamera(eye);
            Assets.Load<SoundSet>(SoundSet.Address).Enter(record.Reverb).Forget("Loading the ambience");
        }
        var range = new SceneObject("Range").AddComponent<ShootingRangeObj>();
        (range.rangeType, range.setUpCamera, range.trailStartIndex, range.defaultTargetType) = (record.Kind, Arrive, record.Start, TargetType.STATIC);
        float speed = record.Kind == ShootingRangeType.PVP ? DodgeSpeed : StepSpeed;
        range.trailDatas = [.. record.Trail.Select(spot => new TrailData(Spot(spot), speed, Curve.EaseInOut()))];
        range.targetsHolder = new SceneObject("Targets").transform;
        (range.eventObjectiveString, range.eventDuration, range.scoringTargetColorType, range.nextWaveDownTime) =
            (record.Objective, record.Seconds, record.Scoring, record.WavePause);
        ScoringEntry scoring = GameTables.Shipped.WeeklyEvents.Scoring;
        (range.consecutiveScoreMultipliers, range.scoreMultiplierMaxTime) = ([.. scoring.ConsecutiveScoreMultipliers], scoring.ScoreMultiplierMaxTime);
        (range.event2StartingTargetCount, range.targetCountToUpSpeed) = (scoring.TargetsAtOnce, scoring.KillsToSpeedUp);

        range.targets = [.. record.Targets.Select(entry => SpawnAt(entry.Target, Spot(entry.Spot)))];
        // Pairs by position: range.targets was made from record.Targets in the same order. Having
        // any cover points is what marks a target as PVP.
        foreach ((ShootingRangeTarget target, TargetRecord kind) in range.targets.Zip(record.Targets.Select(static entry => entry.Target)))
            (target.isPVP, target.coverPositions) = (kind.Covers.Length > 0, [.. kind.Covers.Select(Spot)]);
        range.towerTargets = [.. record.Towers.Select(entry => SpawnAt(entry.Target, Spot(entry.Spot)))];
        range.event2BonusTargets = [.. record.Bonuses.Select(entry => SpawnAt(entry.Target, Spot(entry.Spot)))];
        foreach (ShootingRangeTarget bonus in range.event2BonusTargets) bonus.isBonusType = true;
        // In this kind the fixed targets count as active from the start; the list is separate, but
        // it holds the same objects as range.targets.
        if (record.Kind == ShootingRangeType.EVENT_4) range.event2ActiveTargets.AddRange(range.targets);

        // Waves instantiate their targets from inactive templates.
        var templates = new SceneObject("Cast");
        // Has to precede the creation of the templates, so that they are never part of an active
        // hierarchy.
        templates.SetActive(false);
        range.targetPrefabs = [.. record.WaveTargets.Select(kind => CreateTarget(kind, templates.transform))];
        range.spawnRandomTarget = true;
        range.waveDatas = [.. record.Waves.Select(wave => new RangeWaveData(
            [.. wave.Targets.Select(entry => new WaveTargetSettings(entry.Color, entry.Count))],
            [.. wave.Spots.Select(Spot)],
            wave.Stand is { } stand ? Spot(stand) : null))];

        // The outfit is picked anew each time the scene is built.
        if (record.Kind == ShootingRangeType.PVP) AddOpponent(range, [.. record.Waypoints.Select(Spot)], Rng.Pick<Outfit>(record.Outfits));

        // Has to come before the panels, because a distance panel reads range.distanceTarget.
        if (record.Carrier is { } carrier) range.distanceTarget = MoveTo(Assets.Instantiate(TargetKit.PaperSilhouette), Spot(carrier));
        foreach ((string spot, string panel, TargetType? movement, float distance) in record.Panels)
            range.panels.Add(Panel(range, MoveTo(Assets.Instantiate(TargetKit.Panel + panel), Spot(spot)), movement, distance));
        (range.fractureObjs, range.fractureObjSpawnPoint) = (record.BreakableSets, record.BreakablesSpot is { } middle ? Spot(middle) : null);
        if (record.Barrels.Length > 0) AddEasterEgg([.. record.Barrels.Select(Spot)]);
    }

    private static void AddOpponent(ShootingRangeObj range, Transform[] waypoints, Outfit outfit)
    {
        const float walkSpeed = 1.5f;
        // Only places the volume; the navmesh itself is built when prepareOpponent runs.
        NavMeshVolume ground = CreateNavMeshVolume(waypoints);
        var bot = new SceneObject("Opponent", range.transform).AddComponent<SimpleAI>();
        (bot.waypoints, bot.makeBody) = (waypoints, (gun, owner) => DuelPerson.Make(outfit, gun, owner));
        (bot.agent, bot.botSoundSource) = (bot.sceneObject.AddComponent<NavMeshAgent>(), bot.sceneObject.AddComponent<AudioSource>());
        bot.agent.speed = walkSpeed;
        range.opponent = bot;
        // The task completes when both the navmesh and the opponent's body and gun meshes are
        // ready. Without active graphics the meshes are skipped and only the navmesh is awaited.
        range.prepareOpponent = gun => Task.WhenAll(ground.BuildAsync(),
            Graphics.isActive ? Jobs.Run(() => { Person.MeshOf(outfit); Props.Assemble(gun); }) : Task.CompletedTask);
    }

    private static void AddEasterEgg(Transform[] spots)
    {
        var egg = new SceneObject("Easter Egg").AddComponent<EasterEggManager>();
        (egg.barrelOrder, egg.easterEnabled) = ([3, 1, 2], true);
        // Barrels are numbered from 1 in the order of their spots, so number 3 stands at spots[2].
        for (int i = 0; i < spots.Length; i++)
        {
            SceneObject barrel = Assets.Instantiate(Breakables.Barrel, egg.transform);
            MoveTo(barrel, spots[i]);
            barrel.AddComponent<EasterEggBarrel>().order = i + 1;
            barrel.name = $"Egg Barrel {i + 1}";
        }
    }

    /// <summary>The opponent's navmesh volume, enclosing all its waypoints.</summary>
    public static NavMeshVolume CreateNavMeshVolume(Transform[] waypoints)
    {
        const float margin = 3, room = 2.5f;
        // Aggregate has no seed here, so at least one waypoint is required; an empty array throws.
        Vector3 min = waypoints.Select(static point => point.position).Aggregate(Vector3.Min),
            max = waypoints.Select(static point => point.position).Aggregate(Vector3.Max);
        var area = new SceneObject("Opponent's Ground").AddComponent<NavMeshVolume>();
        // Raised by half the room height, so the box reaches 0.5 below the lowest waypoint and 3
        // above the highest. Waypoints spanning (0, 0, 0) to (10, 0, 4) give the centre (5, 1.25,
        // 2) and the size (16, 3.5, 10).
        area.transform.position = (min + max) / 2 + new Vector3(0, room / 2, 0);
        area.size = max - min + new Vector3(2 * margin, room + 1, 2 * margin);
        return area;
    }

    /// <summary>
    /// Picks the control from the record: a movement wins whatever the distance, a distance of 0
    /// without a movement gives a spawn control, and any other distance moves the paper target.
    /// </summary>
    private static RangePanel Panel(ShootingRangeObj range, Transform made, TargetType? movement, float distance)
    {
        Transform form = made.Find(TargetKit.Hinge)!;
        // The lamp is found through the panel's own name, so the instance must not be renamed
        // before this.
        SceneObject plate = form.Find(TargetKit.Body)!.sceneObject, lamp = form.Find(made.name + " Lamp")!.sceneObject;
        if (movement is { } type)
        {
            var mode = plate.AddComponent<TargetModeControl>();
            (mode.changeTargetsToType, mode.lamp) = (type, lamp);
            return mode;
        }
        if (distance == 0) return plate.AddComponent<TargetSpawnControl>();
        var rail = plate.AddComponent<TargetDistanceControl>();
        (rail.moveTargetToPos, rail.lamp) = (new SceneObject("Sheet Place", range.transform).transform, lamp);
        // Only Z changes, and it is a world coordinate: paper at (1, 1.5, 5) with distance 25 gets
        // a marker at (1, 1.5, 25). The record therefore needs a carrier.
        rail.moveTargetToPos.position = range.distanceTarget!.position with { Z = distance };
        return rail;
    }

    private static ShootingRangeTarget SpawnAt(TargetRecord kind, Transform at)
    {
        ShootingRangeTarget target = CreateTarget(kind, null);
        MoveTo(target.sceneObject, at);
        return target;
    }

    /// <summary>
    /// Copies the world pose once without parenting, so the thing doesn't follow the spot
    /// afterwards.
    /// </summary>
    private static Transform MoveTo(SceneObject thing, Transform at)
    {
        thing.transform.SetPositionAndRotation(at.position, at.rotation);
        return thing.transform;
    }

    private static ShootingRangeTarget CreateTarget(TargetRecord kind, Transform? parent)
    {
        var stand = new SceneObject("Target", parent);
        SceneObject model = Assets.Instantiate(kind.Model, stand.transform);
        var target = stand.AddComponent<ShootingRangeTarget>();
        target.carriage = model.transform;
        // A model without a hinge moves as a whole.
        target.motionTarget = model.transform.Find(TargetKit.Hinge) ?? model.transform;
        target.pieces = model.GetComponent<HitPieces>();
        // A target made of pieces uses the collider they supply; otherwise the model must have a
        // body with a collider under the motion target.
        target.col = target.pieces?.Remaining ?? target.motionTarget.Find(TargetKit.Body)!.GetComponent<Collider>()!;
        // Stays null for models without a head.
        target.headshotCol = target.motionTarget.Find(TargetKit.Head)?.GetComponent<Collider>();
        (target.colorType, target.targetTypeSettings) = (kind.Color, [.. kind.Movements]);
        return target;
    }
}
