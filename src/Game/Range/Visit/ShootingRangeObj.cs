using System.Numerics;

namespace Tolerance.Game;

/// <summary>A range's game mode.</summary>
public enum ShootingRangeType
{
    /// <summary>Practice, untimed.</summary>
    RANGE_1,
    /// <summary>Destruction: sets of breakable things, untimed.</summary>
    RANGE_2,
    /// <summary>Weekly event: waves of moving targets, of which one colour scores.</summary>
    EVENT_1,
    /// <summary>Weekly event: targets that pop up, ever faster, and a bonus target.</summary>
    EVENT_2,
    /// <summary>Weekly event: waves of melons.</summary>
    EVENT_3,
    /// <summary>A duel against a bot.</summary>
    PVP,
    /// <summary>Weekly event: shrinking targets.</summary>
    EVENT_4,
    /// <summary>Weekly event: criminals, and hostages whose death ends the run.</summary>
    EVENT_5,
    /// <summary>The trials, a timed course that rates a gun.</summary>
    RANGE_3,
}

/// <summary>How a target moves.</summary>
public enum TargetType { STATIC, MOVE, POP, ROTATE, TOWER_POP }

/// <summary>A target's kind, which decides whether it scores or is penalised.</summary>
public enum TargetColorType { RED, WHITE, YELLOW, ORANGE, DARK_ORANGE, WATERMELON, SHRINKING, POSITIVEID, NEGATIVEID, TRIALS }

/// <summary>A firing position, with the speed and easing of the move to it.</summary>
public sealed record TrailData(Transform waypoint, float speed, Curve animCurve);

/// <summary>A number of targets of one kind.</summary>
public sealed record WaveTargetSettings(TargetColorType colorType, int count = 1);

/// <summary>Targets that rise together, each at its own spawn point.</summary>
/// <param name="stand">The firing position that the player is moved to, if any.</param>
public sealed record RangeWaveData(WaveTargetSettings[] waveTargets, Transform[] waveTargetSpawnPoints, Transform? stand);

/// <summary>How a target stands, falls and moves while it is of one type.</summary>
public sealed class TargetTypeSettings
{
    public TargetType type;
    public float maxHealth = 90, baseScore = 100;
    /// <summary>Hinge angles: standing, and the offset from that when down.</summary>
    public Vector3 aliveAngle, deadAngle = new(86, 0, 0);
    /// <summary>Stands at a random angle within a range instead of <see cref="aliveAngle"/>.</summary>
    public bool randomAliveAngle;
    public Vector3 randomAliveAngleRangeMin, randomAliveAngleRangeMax;
    /// <summary>Has <see cref="diffTarget"/> stand up and fall in place of the target's hinge.</summary>
    public bool useDifferentObjForDeadAlive;
    public Transform? diffTarget;
    public float beAliveDuration = 0.35f, beDeadDuration = 0.3f;
    /// <summary>Seconds on the ground until a practice target comes back.</summary>
    public float deadCooldown = 1.5f;
    /// <summary>The ends of its path, and its speed range.</summary>
    public Vector3 startPoint, endPoint;
    public Vector2 moveSpeed;
    /// <summary>The longest stay behind a cover.</summary>
    public float pauseDuration = 1.2f;
    public Vector3 rotateStartAngle, rotateEndAngle;

    public Vector3 PickAliveAngle() => !randomAliveAngle ? aliveAngle
        : Vector3.Lerp(randomAliveAngleRangeMin, randomAliveAngleRangeMax, new Vector3(Rng.Value, Rng.Value, Rng.Value));
}

/// <summary>The current scene's range: its targets and rules. A visit's routines run on this object and end with it.</summary>
public sealed class ShootingRangeObj : Component
{
    public ShootingRangeType rangeType;
    /// <summary>The starting position's index in <see cref="trailDatas"/>.</summary>
    public int trailStartIndex;
    public List<TrailData> trailDatas = [];
    public FPSControlsBool controlConfig = FPSControlsBool.All;
    /// <summary>Sets up the player's camera and the ambience for this range.</summary>
    [NotCloned] public Action<Camera>? setUpCamera;
    /// <summary>The parent of spawned targets.</summary>
    public Transform targetsHolder = null!;

    public List<ShootingRangeTarget> targets = [], towerTargets = [];
    public TargetType defaultTargetType;
    public List<RangePanel> panels = [];
    public Transform? distanceTarget;
    public float distanceTargetSpeed = 6;

    /// <summary>The spawn point for sets of breakables, and their addresses.</summary>
    public Transform? fractureObjSpawnPoint;
    public string[] fractureObjs = [];
    /// <summary>The set that was spawned last, and the destructibles in it.</summary>
    public SceneObject? lastTarget;
    public List<FractureParent> fractureParents = [];

    /// <summary>The duel's bot, and the work to do before it can appear with a gun.</summary>
    public SimpleAI? opponent;
    [NotCloned] public Func<GunBuild, Task>? prepareOpponent;

    public TargetColorType scoringTargetColorType;
    public float eventDuration = 60;
    public string eventObjectiveString = "";
    public float[] consecutiveScoreMultipliers = [1];
    public float scoreMultiplierMaxTime = 3;
    public List<ShootingRangeTarget> targetPrefabs = [];
    /// <summary>Picks a random template of a colour instead of the first.</summary>
    public bool spawnRandomTarget;
    public List<RangeWaveData> waveDatas = [];
    public float nextWaveDownTime = 1;
    /// <summary>Wave targets in play or waiting to be used again.</summary>
    public readonly List<ShootingRangeTarget> waveTargets = [];
    /// <summary>The next wave.</summary>
    public int waveIndex;
    /// <summary>Kills that clear the present wave or group.</summary>
    public int currentWaveTargetCount;

    /// <summary>How many pop up at once, or make a set.</summary>
    public int event2StartingTargetCount = 3;
    public int targetCountToUpSpeed = 5;
    public float targetUpSpeedMultiplier = 0.1f, currentSpeedMultiplier = 1;
    public readonly List<ShootingRangeTarget> event2ActiveTargets = [];
    public List<ShootingRangeTarget> event2BonusTargets = [];
    public ShootingRangeTarget? currentEvent2BonusTarget;

    public bool isPVPMode => rangeType == ShootingRangeType.PVP;
    public bool isTimed => rangeType is not (ShootingRangeType.RANGE_1 or ShootingRangeType.RANGE_2 or ShootingRangeType.PVP);
    public bool isWeeklyEvent => isTimed && rangeType != ShootingRangeType.RANGE_3;

    public IEnumerable<ShootingRangeTarget> AllTargets => [.. targets, .. towerTargets, .. event2BonusTargets, .. waveTargets];

    protected override void Start()
    {
        // A player who was signed out in the meantime is at the login screen.
        if (AreaRouter.instance is { Current: not GameArea.Range, IsTransitioning: false }) return;
        ShootingRangeManager.current?.InitConnector(this);
        Log.Info("Shooting Range Loaded");
    }
}
