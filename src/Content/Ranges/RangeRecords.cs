/*
 * Holds the authored list of playable places: three named ranges, two duels and five events. Each
 * entry names its scene, room and kind, then overrides the defaults of RangeRecord where it
 * differs. The helpers above the list write out marker names, camera settings and target
 * movements. Event entries end in WithEvent, which takes objective, time, points and health from
 * the shipped weekly event table, so those values aren't written here. Everything is built once,
 * during the class's static initialisation.
 */
using Tolerance.Content.Characters;
using Tolerance.Content.Rooms;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Ranges;

/// <summary>Every range, event and duel map.</summary>
internal static class RangeRecords
{
    /// <summary>
    /// Returns a set-up in which only the exposure varies. Indoors(1) sets the same values as
    /// RangeRecord's default.
    /// </summary>
    private static Action<Camera> Indoors(float exposure) => camera =>
        (camera.clear, camera.farClip, camera.exposure, camera.saturation) = (ClearMode.Color, 200, exposure, 1);
    /// <summary>
    /// Numbers marker names from 1: Spots("Trail ", 3) gives "Trail 1", "Trail 2" and "Trail 3".
    /// The prefix is used as it is, so it needs its own trailing space, and the results have to
    /// match the names of markers in the room. A count of 0 gives an empty array; a negative one
    /// throws.
    /// </summary>
    private static string[] Spots(string prefix, int count) => [.. Enumerable.Range(1, count).Select(i => prefix + i)];
    /// <summary>
    /// Builds a new array on each call, because With writes health and points into the settings
    /// themselves. Still comes first, and a target starts with its first movement; the order also
    /// matches the Static, Move, Pop and Rotate panels of the practice range.
    /// </summary>
    private static TargetTypeSettings[] Practice(float half) =>
        [TargetMovements.Still(), TargetMovements.Sliding(half), TargetMovements.Popping(half), TargetMovements.Turning()];

    /// <summary>Two sets of the shoot house's spots in which no target hides another.</summary>
    private static readonly string[] Windows = Among(1, 2, 3, 5, 6, 7, 10), Yard = Among(3, 7, 8, 9, 10);
    /// <summary>
    /// For spots that aren't consecutive, which Spots can't express: Among(3, 7) gives "Target Spot
    /// 3" and "Target Spot 7". Windows is used by two waves, which share the same array, so neither
    /// may change it.
    /// </summary>
    private static string[] Among(params int[] spots) => [.. spots.Select(static spot => "Target Spot " + spot)];

    /// <summary>Gives a range the objective, time, points and health of its weekly event.</summary>
    private static RangeRecord WithEvent(this RangeRecord range)
    {
        // Read while All is being initialised, so the shipped tables must be loadable by the time
        // this class is first used.
        WeeklyEventTable table = GameTables.Shipped.WeeklyEvents;
        // Matches the table's numeric scene ID. First throws if no entry fits, and since this runs
        // in static initialisation, a missing event makes the whole class unusable, practice range
        // and duels included.
        WeeklyEventData entry = table.Events.First(entry => entry.SceneId == (int)range.Scene);
        // Any hit on a civilian counts.
        foreach (TargetRecord target in range.WaveTargets.Concat(range.Targets.Select(static placed => placed.Target)))
            target.With(target.Color == TargetColorType.NEGATIVEID ? 1 : entry.TargetHealth, entry.BaseScore);
        // Bonus targets take as many hits as the others but score more: with a base score of 100
        // and a factor of 3, each is worth 300. Towers are left alone, as no event has them.
        foreach ((_, TargetRecord bonus) in range.Bonuses) bonus.With(entry.TargetHealth, entry.BaseScore * table.Scoring.BonusTargetFactor);
        // The copy is shallow: it shares its target arrays with the range passed in, whose targets
        // were already changed above. Objective and Seconds are replaced even if the entry sets
        // them, while WavePause, Scoring and the rest are kept.
        return range with { Objective = entry.EventObjectiveDesc, Seconds = entry.EventTimeLimit };
    }

    /// <summary>
    /// Points default to 0, which the trials rely on: their target sets a health of 75 and no score
    /// per hit.
    /// </summary>
    private static TargetRecord With(this TargetRecord target, float health, int points = 0)
    {
        // Changes the settings objects in place for all of the target's movements, so that
        // switching movement keeps health and points. Two targets that shared a settings object
        // would overwrite each other's values.
        foreach (TargetTypeSettings movement in target.Movements) (movement.maxHealth, movement.baseScore) = (health, points);
        // The same record, not a copy; it is returned so that the call can be used inside an
        // initialiser.
        return target;
    }

    /// <summary>
    /// Must stay below Windows and Yard: static initialisers run in the order of the text, and
    /// above them the shoot house's waves would get null for their spots. Each wave asks for no
    /// more targets than it has spots. The shoot house uses them up, with 4 + 3 targets on the 7 of
    /// Windows and 3 + 2 on the 5 of Yard, so adding a target there needs another spot too. The
    /// last gallery wave puts 4 * 3 = 12 spots against 11 targets. The colours counted in the
    /// gallery's waves each have a template in its WaveTargets.
    /// </summary>
    public static IReadOnlyList<RangeRecord> All { get; } =
    [
        new(SceneId.Practice, RangeHall.Address, ShootingRangeType.RANGE_1)
        {
            // Start counts from 0, as its default goes with a single position, so 2 is "Trail 3",
            // the middle of five. The orange target runs between "Target Spot 18 1" and "Target
            // Spot 18 4" and stands on one of them, number 2; number 5 is left out because the red
            // target has it. Mode panels give a movement type and a distance of 0, distance panels
            // give null and a distance. The panel labelled 30 sets 29.3, so label and value must
            // be edited separately.
            Name = "Practice", SetUpCamera = Indoors(1.1f), Trail = Spots("Trail ", 5), Start = 2,
            Targets =
            [
                ("Target Spot 7 2", new(TargetKit.Popup + "White", TargetColorType.WHITE, Practice(0.5f))),
                ("Target Spot 7 4", new(TargetKit.Popup + "Red", TargetColorType.RED, Practice(0.5f))),
                ("Target Spot 12 3", new(TargetKit.Popup + "White", TargetColorType.WHITE, Practice(0.6f))),
                ("Target Spot 12 1", new(TargetKit.Popup + "Yellow", TargetColorType.YELLOW, Practice(0.6f))),
                ("Target Spot 18 2", new(TargetKit.Popup + "Orange", TargetColorType.ORANGE,
                    [TargetMovements.Still(), TargetMovements.Running(2.2f, 4), TargetMovements.Popping(0.7f), TargetMovements.Turning()]) { Covers =
                    Spots("Target Spot 18 ", 4) }),
                ("Target Spot 18 5", new(TargetKit.Popup + "Red", TargetColorType.RED, Practice(0.7f))),
            ],
            Towers = [.. Enumerable.Range(1, 5).Select(lane =>
                ($"Target Spot 25 {lane}", new TargetRecord(TargetKit.SteelPopper, TargetColorType.WHITE, TargetMovements.Tower())))],
            Panels =
            [
                ("Mode Panel 1", "Static", TargetType.STATIC, 0), ("Mode Panel 2", "Move", TargetType.MOVE, 0), ("Mode Panel 3", "Pop", TargetType.POP, 0),
                ("Mode Panel 4", "Rotate", TargetType.ROTATE, 0),
                ("Distance Panel 1", "10", null, 10), ("Distance Panel 2", "20", null, 20), ("Distance Panel 3", "30", null, 29.3f),
            ],
            Carrier = "Carrier 4", Barrels = Spots("Barrel ", 3),
        },
        new(SceneId.Destruction, Warehouse.Address, ShootingRangeType.RANGE_2)
        {
            Name = "Destruction", Mode = ShootingRangeData.MODE.TRAIL, SetUpCamera = Indoors(0.95f), Trail = Spots("Trail ", 3), Start = 1,
            BreakableSets = BreakableSets.Addresses, BreakablesSpot = "Plinth", Panels = [("Hook", "New", null, 0)],
        },
        new(SceneId.Trials, TrialsCourse.Address, ShootingRangeType.RANGE_3)
        {
            Name = "Trials", Mode = ShootingRangeData.MODE.TRIALS, SetUpCamera = OutdoorContent.SetUpCamera, Reverb = Surroundings.OpenRange,
            Trail = Spots("Trail ", 7),
            Seconds = 15, WavePause = 0.5f,
            Objective = "Clear each bay as fast as you can.", Scoring = TargetColorType.TRIALS,
            WaveTargets = [new TargetRecord(TargetKit.OnPost + "White", TargetColorType.TRIALS, TargetMovements.Still(),
                TargetMovements.Sliding(0.9f, 0.9f, 1.3f)).With(health: 75)],
            Waves = [.. TrialsCourse.Bays.Select(static (bay, i) =>
                new WaveRecord(Spots($"Bay {i + 1}/Target ", bay.Targets.Length), (TargetColorType.TRIALS, bay.Targets.Length)) { Stand = $"Trail {i + 1}" })],
        },
        new(SceneId.Rooftop, RooftopDuel.Address, ShootingRangeType.PVP) { SetUpCamera = OutdoorContent.SetUpCamera,
            Reverb = Surroundings.Street, Trail = Spots("Trail ", 5), Waypoints = Spots("Waypoint ", 7), Outfits = Outfit.LightColoured },
        new(SceneId.Sniper, ValleyDuel.Address, ShootingRangeType.PVP) { SetUpCamera = OutdoorContent.SetUpCamera, Reverb = Surroundings.OpenRange,
            Trail = Spots("Trail ", 4), Waypoints = Spots("Waypoint ", 7), Outfits = Outfit.DarkColoured },
        new RangeRecord(SceneId.Moving, QuarryGallery.Address, ShootingRangeType.EVENT_1)
        {
            SetUpCamera = OutdoorContent.SetUpCamera, Reverb = Surroundings.OpenRange, Trail = Spots("Trail ", 3), Scoring = TargetColorType.RED,
            WaveTargets =
            [
                new(TargetKit.OnPost + "Red", TargetColorType.RED, TargetMovements.Sliding(1.5f, 0.8f, 2)),
                new(TargetKit.OnPost + "White", TargetColorType.WHITE, TargetMovements.Sliding(1.5f, 0.8f, 2)),
                new(TargetKit.OnPost + "Yellow", TargetColorType.YELLOW, TargetMovements.Sliding(1.5f, 0.8f, 2)),
                new(TargetKit.OnPost + "Orange", TargetColorType.ORANGE, TargetMovements.Sliding(1.5f, 0.8f, 2)),
            ],
            Waves =
            [
                new([.. Spots("Rail 1/Target ", 4), .. Spots("Rail 2/Target ", 4)], (TargetColorType.RED, 4), (TargetColorType.WHITE, 2)),
                new([.. Spots("Rail 1/Target ", 4), .. Spots("Rail 2/Target ", 4), .. Spots("Rail 3/Target ", 4)], (TargetColorType.RED, 5),
                    (TargetColorType.WHITE, 2), (TargetColorType.ORANGE, 2)),
                new([.. Spots("Rail 2/Target ", 4), .. Spots("Rail 3/Target ", 4), .. Spots("Rail 4/Target ", 4)], (TargetColorType.RED, 5),
                    (TargetColorType.YELLOW, 3), (TargetColorType.ORANGE, 3)),
            ],
        }.WithEvent(),
        new RangeRecord(SceneId.Aimbot, NeonHall.Address, ShootingRangeType.EVENT_2)
        {
            SetUpCamera = Indoors(1), Trail = Spots("Trail ", 3), Start = 1,
            Targets = [.. Spots("Target Spot ", 14).Select(spot =>
                (spot, new TargetRecord(TargetKit.Popup + "Neon", TargetColorType.WHITE, TargetMovements.Sliding(0.45f, 0.5f, 1.1f))))],
            Bonuses = [.. Spots("Bonus Spot ", 3).Select(spot =>
                (spot, new TargetRecord(TargetKit.Popup + "Neon Bonus", TargetColorType.ORANGE, TargetMovements.Still())))],
        }.WithEvent(),
        new RangeRecord(SceneId.Melon, MelonFarm.Address, ShootingRangeType.EVENT_3)
        {
            SetUpCamera = OutdoorContent.SetUpCamera, Reverb = Surroundings.OpenRange, Scoring = TargetColorType.WATERMELON, WavePause = 2,
            WaveTargets = [new(MelonTarget.Address, TargetColorType.WATERMELON, TargetMovements.Pieces())],
            Waves = [.. new[] { 4, 6, 8 }.Select(melons => new WaveRecord(Spots("Target ", 12), (TargetColorType.WATERMELON, melons)))],
        }.WithEvent(),
        new RangeRecord(SceneId.Shrink, TestLab.Address, ShootingRangeType.EVENT_4)
        {
            SetUpCamera = Indoors(0.8f), Reverb = Surroundings.Room, Trail = Spots("Trail ", 3), Start = 1, Scoring = TargetColorType.SHRINKING,
            Targets = [.. new[] { 2, 5, 9 }.Select(spot => ($"Target Spot {spot}", new TargetRecord(TargetKit.Shrinking, TargetColorType.SHRINKING,
                TargetMovements.Popping(1.9f), TargetMovements.Sliding(1.6f, 0.6f, 1.4f), TargetMovements.Still())))],
        }.WithEvent(),
        new RangeRecord(SceneId.Pid, ShootHouse.Address, ShootingRangeType.EVENT_5)
        {
            SetUpCamera = Indoors(1), Reverb = Surroundings.Room, Trail = Spots("Trail ", 3), Start = 1, Scoring = TargetColorType.POSITIVEID,
            WavePause = 1.2f,
            WaveTargets = [.. TargetKit.FigureNames.Select(static figure => new TargetRecord(TargetKit.Figure + figure,
                figure.StartsWith("Criminal", StringComparison.Ordinal) ? TargetColorType.POSITIVEID : TargetColorType.NEGATIVEID, TargetMovements.Still()))],
            Waves =
            [
                new(Windows, (TargetColorType.POSITIVEID, 3), (TargetColorType.NEGATIVEID, 1)),
                new(Yard, (TargetColorType.POSITIVEID, 3), (TargetColorType.NEGATIVEID, 2)),
                new(Windows, (TargetColorType.POSITIVEID, 4), (TargetColorType.NEGATIVEID, 3)),
            ],
        }.WithEvent(),
    ];
}
