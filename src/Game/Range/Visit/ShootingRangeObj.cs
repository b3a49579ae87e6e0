using System.Numerics;

namespace Tolerance.Game;

/// <summary>What kind of play a range is for.</summary>
public enum ShootingRangeType { RANGE_1, RANGE_2, EVENT_1, EVENT_2, EVENT_3, PVP, EVENT_4, EVENT_5, RANGE_3 }

/// <summary>How a target moves.</summary>
public enum TargetType { STATIC, MOVE, POP, ROTATE, TOWER_POP }

/// <summary>What a target is: some count, others cost.</summary>
public enum TargetColorType { RED, WHITE, YELLOW, ORANGE, DARK_ORANGE, WATERMELON, SHRINKING, POSITIVEID, NEGATIVEID, TRIALS }

/// <summary>A place where the player can stand, and how he gets there.</summary>
public sealed record TrailData(Transform waypoint, float speed, Curve animCurve);

/// <summary>So many targets of a kind.</summary>
public sealed record WaveTargetSettings(TargetColorType colorType, int count = 1);

/// <summary>Targets that come up together, each in a place of its own.</summary>
/// <param name="stand">Where the player is taken for them, if they are meant for another place.</param>
public sealed record RangeWaveData(WaveTargetSettings[] waveTargets, Transform[] waveTargetSpawnPoints, Transform? stand);

/// <summary>How a target stands, falls and moves while it is of one type.</summary>
public sealed class TargetTypeSettings
{
    public TargetType type;
    public float maxHealth = 90, baseScore = 100;
    /// <summary>Turns of the hinge: up, and how much further to lie down.</summary>
    public Vector3 aliveAngle, deadAngle = new(86, 0, 0);
    /// <summary>Stands up at any angle between two in place of <see cref="aliveAngle"/>.</summary>
    public bool randomAliveAngle;
    public Vector3 randomAliveAngleRangeMin, randomAliveAngleRangeMax;
    /// <summary>Has <see cref="diffTarget"/> stand up and fall in place of the target's hinge.</summary>
    public bool useDifferentObjForDeadAlive;
    public Transform? diffTarget;
    public float beAliveDuration = 0.35f, beDeadDuration = 0.3f;
    /// <summary>Seconds on the ground until a practice target comes back.</summary>
    public float deadCooldown = 1.5f;
    /// <summary>Ends of its way, and between which speeds it goes there.</summary>
    public Vector3 startPoint, endPoint;
    public Vector2 moveSpeed;
    /// <summary>The longest stay behind a cover.</summary>
    public float pauseDuration = 1.2f;
    public Vector3 rotateStartAngle, rotateEndAngle;

    public Vector3 DrawAliveAngle() => !randomAliveAngle ? aliveAngle
        : Vector3.Lerp(randomAliveAngleRangeMin, randomAliveAngleRangeMax, new Vector3(Chance.Value, Chance.Value, Chance.Value));
}

/// <summary>
/// The range that the present scene is: what stands in it, and the rules of a visit. Everything that a visit sets going belongs to this object
/// and ends with it.
/// </summary>
public sealed class ShootingRangeObj : Component
{
    public ShootingRangeType rangeType;
    /// <summary>The player's first place among <see cref="trailDatas"/>.</summary>
    public int trailStartIndex;
    public List<TrailData> trailDatas = [];
    public FPSControlsBool controlConfig = FPSControlsBool.All;
    /// <summary>Gets the player's eye ready for the light and the air of the place.</summary>
    [NotCloned] public Action<Camera>? openEye;
    /// <summary>Where run-time targets go.</summary>
    public Transform targetsHolder = null!;

    public List<ShootingRangeTarget> targets = [], towerTargets = [];
    public TargetType defaultTargetType;
    public List<RangePanel> panels = [];
    public Transform? distanceTarget;
    public float distanceTargetSpeed = 6;

    /// <summary>Where things are put up to be shot to pieces, and the addresses of those things.</summary>
    public Transform? fractureObjSpawnPoint;
    public string[] fractureObjs = [];

    /// <summary>Where an opponent takes cover, how far he sees, and how his body is made ready and made.</summary>
    public Transform[] covers = [];
    public float rivalSight;
    /// <summary>Where he can walk.</summary>
    public Tolerance.Engine.Navigation.WalkableArea? rivalGround;
    [NotCloned] public Func<GunBuild, Task>? readyRival;
    [NotCloned] public Func<GunBuild, Transform, DuelBody>? makeRival;

    public TargetColorType scoringTargetColorType;
    public float eventDuration = 60;
    public string eventObjectiveString = "";
    public float[] consecutiveScoreMultipliers = [1];
    public float scoreMultiplierMaxTime = 3;
    public List<ShootingRangeTarget> targetPrefabs = [];
    /// <summary>Draws among the templates of a colour; otherwise the first is taken.</summary>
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
        if (ShootingRangeManager.Exists) ShootingRangeManager.instance.InitConnector(this);
        Log.Info("Shooting Range Loaded");
    }
}
