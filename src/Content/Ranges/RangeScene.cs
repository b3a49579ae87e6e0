using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Rooms;
using Tolerance.Content.Sounds;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>Builds the scene of a range from its record.</summary>
internal static class RangeScene
{
    private const float StepSpeed = 1.8f;

    public static void Register()
    {
        foreach (RangeRecord range in RangeRecords.All)
            Scenes.Register(range.Place.SceneName(), () => Build(range), () => RoomContent.Ready(range.Room), () => PrepareTargets(range));
        Heaps.Register();
        MelonTarget.Register();
    }

    private static void PrepareTargets(RangeRecord record)
    {
        HashSet<string> targets = [.. record.Targets.Concat(record.Towers).Concat(record.Bonuses).Select(static entry => entry.Target.Model),
            .. record.Cast.Select(static kind => kind.Model),
            .. record.Panels.Select(static panel => TargetKit.Panel + panel.Panel)];
        if (record.Carrier is not null) targets.Add(TargetKit.PaperSilhouette);
        if (record.Barrels.Length > 0) targets.Add(Breakables.Barrel);
        TargetKit.Prepare(targets);
        foreach (string thing in targets.Concat(record.Heaps)) Assets.Load<SceneObject>(thing);
    }

    private static void Build(RangeRecord record)
    {
        SceneObject room = Assets.Instantiate(record.Room);
        Transform Spot(string name) => name.Contains('/') ? room.transform.Find(name)! : room.transform.FindDeep(name)
            ?? throw new ArgumentException($"{record.Room} has no \"{name}\"");
        void Arrive(Camera eye)
        {
            record.Eye(eye);
            Assets.Load<SoundSet>(SoundSet.Address).Enter(record.Echo).Forget("Loading the ambience");
        }
        var range = new SceneObject("Range").AddComponent<ShootingRangeObj>();
        (range.rangeType, range.openEye, range.trailStartIndex, range.defaultTargetType) = (record.Kind, Arrive, record.Start, TargetType.STATIC);
        range.trailDatas = [.. record.Trail.Select(place => new TrailData(Spot(place), StepSpeed, Curve.EaseInOut()))];
        range.targetsHolder = new SceneObject("Targets").transform;
        (range.eventObjectiveString, range.eventDuration, range.scoringTargetColorType, range.nextWaveDownTime) =
            (record.Objective, record.Seconds, record.Scoring, record.WavePause);
        ScoringEntry scoring = GameTables.Shipped.WeeklyEvents.Scoring;
        (range.consecutiveScoreMultipliers, range.scoreMultiplierMaxTime) = ([.. scoring.ConsecutiveScoreMultipliers], scoring.ScoreMultiplierMaxTime);
        (range.event2StartingTargetCount, range.targetCountToUpSpeed) = (scoring.TargetsAtOnce, scoring.KillsToSpeedUp);

        range.targets = [.. record.Targets.Select(entry => Stand(entry.Target, Spot(entry.Spot)))];
        foreach ((ShootingRangeTarget target, TargetRecord kind) in range.targets.Zip(record.Targets.Select(static entry => entry.Target)))
            (target.isPVP, target.coverPositions) = (kind.Covers.Length > 0, [.. kind.Covers.Select(Spot)]);
        range.towerTargets = [.. record.Towers.Select(entry => Stand(entry.Target, Spot(entry.Spot)))];
        range.event2BonusTargets = [.. record.Bonuses.Select(entry => Stand(entry.Target, Spot(entry.Spot)))];
        foreach (ShootingRangeTarget bonus in range.event2BonusTargets) bonus.isBonusType = true;
        if (record.Kind == ShootingRangeType.EVENT_4) range.event2ActiveTargets.AddRange(range.targets);

        // Waves instantiate their targets from inactive templates.
        var cast = new SceneObject("Cast");
        cast.SetActive(false);
        range.targetPrefabs = [.. record.Cast.Select(kind => Make(kind, cast.transform))];
        range.spawnRandomTarget = true;
        range.waveDatas = [.. record.Waves.Select(wave => new RangeWaveData(
            [.. wave.Targets.Select(entry => new WaveTargetSettings(entry.Color, entry.Count))],
            [.. wave.Spots.Select(Spot)],
            wave.Stand is { } stand ? Spot(stand) : null))];

        (range.covers, range.rivalSight) = ([.. record.Covers.Select(Spot)], record.RivalSight);
        if (range.covers.Length > 0) range.rivalGround = Around(range.covers);
        Outfit outfit = Outfit.All[Chance.Range(0, Outfit.All.Length)];
        range.readyRival = gun => Graphics.isActive ? Crew.Run(() => { Person.MeshOf(outfit); Props.Assemble(gun); }) : Task.CompletedTask;
        range.makeRival = (gun, owner) => DuelPerson.Make(outfit, gun, owner);

        if (record.Carrier is { } carrier) range.distanceTarget = Place(Assets.Instantiate(TargetKit.PaperSilhouette), Spot(carrier));
        foreach ((string spot, string panel, TargetType? way, float distance) in record.Panels)
            range.panels.Add(Panel(range, Place(Assets.Instantiate(TargetKit.Panel + panel), Spot(spot)), way, distance));
        (range.fractureObjs, range.fractureObjSpawnPoint) = (record.Heaps, record.HeapSpot is { } heap ? Spot(heap) : null);
        if (record.Barrels.Length > 0) AddEasterEgg([.. record.Barrels.Select(Spot)]);
    }

    private static void AddEasterEgg(Transform[] spots)
    {
        var egg = new SceneObject("Easter Egg").AddComponent<EasterEggManager>();
        (egg.barrelOrder, egg.easterEnabled) = ([3, 1, 2], true);
        for (int i = 0; i < spots.Length; i++)
        {
            SceneObject barrel = Assets.Instantiate(Breakables.Barrel, egg.transform);
            Place(barrel, spots[i]);
            SceneObject whole = barrel.GetComponent<FractureParent>()!.whole;
            whole.AddComponent<EasterEggBarrel>().order = i + 1;
            whole.name = $"Egg Barrel {i + 1}";
        }
    }

    /// <summary>The opponent's navmesh volume, enclosing all cover points.</summary>
    public static WalkableArea Around(Transform[] covers)
    {
        const float margin = 3, room = 2.5f;
        Vector3 least = covers.Select(static cover => cover.position).Aggregate(Vector3.Min),
            most = covers.Select(static cover => cover.position).Aggregate(Vector3.Max);
        var area = new SceneObject("Opponent's Ground").AddComponent<WalkableArea>();
        area.transform.position = (least + most) / 2 + new Vector3(0, room / 2, 0);
        area.size = most - least + new Vector3(2 * margin, room + 1, 2 * margin);
        return area;
    }

    private static RangePanel Panel(ShootingRangeObj range, Transform made, TargetType? way, float distance)
    {
        Transform form = made.Find(TargetKit.Hinge)!;
        SceneObject plate = form.Find(TargetKit.Body)!.sceneObject, lamp = form.Find("Lamp")!.sceneObject;
        if (way is { } type)
        {
            var mode = plate.AddComponent<TargetModeControl>();
            (mode.changeTargetsToType, mode.lamp) = (type, lamp);
            return mode;
        }
        if (distance == 0) return plate.AddComponent<TargetSpawnControl>();
        var rail = plate.AddComponent<TargetDistanceControl>();
        (rail.moveTargetToPos, rail.lamp) = (new SceneObject("Sheet Place", range.transform).transform, lamp);
        rail.moveTargetToPos.position = range.distanceTarget!.position with { Z = distance };
        return rail;
    }

    private static ShootingRangeTarget Stand(TargetRecord kind, Transform at)
    {
        ShootingRangeTarget target = Make(kind, null);
        Place(target.sceneObject, at);
        return target;
    }

    private static Transform Place(SceneObject thing, Transform at)
    {
        thing.transform.SetPositionAndRotation(at.position, at.rotation);
        return thing.transform;
    }

    private static ShootingRangeTarget Make(TargetRecord kind, Transform? parent)
    {
        var stand = new SceneObject("Target", parent);
        SceneObject model = Assets.Instantiate(kind.Model, stand.transform);
        var target = stand.AddComponent<ShootingRangeTarget>();
        target.carriage = model.transform;
        target.motionTarget = model.transform.Find(TargetKit.Hinge) ?? model.transform;
        target.col = (model.GetComponent<FractureParent>()?.whole ?? target.motionTarget.Find(TargetKit.Body)!.sceneObject).GetComponent<Collider>()!;
        target.headshotCol = target.motionTarget.Find(TargetKit.Head)?.GetComponent<Collider>();
        target.pieces = model.GetComponent<HitPieces>();
        (target.colorType, target.targetTypeSettings) = (kind.Color, [.. kind.Ways]);
        return target;
    }
}
