using System.Numerics;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>One interchangeable part of a gun.</summary>
public sealed class GunPartData
{
    public GunPartCategoryData category = null!;
    public string name = "";
    /// <summary>Rendered on first use.</summary>
    public Lazy<Sprite>? thumbnail;
    public Sprite? icon => thumbnail?.Value;
    /// <summary>For the level-up screen.</summary>
    public Lazy<Sprite>? largeThumbnail;
    /// <summary>The part's model, built on first use.</summary>
    public SceneObject mainObj = null!;
    public PartModel model = null!;
    /// <summary>Key of the part's material in the default finish.</summary>
    public string matKey = "";
    public ItemUnlockMethod itemUnlockMethod = ItemUnlockMethod.GUN_LEVEL_UP;
    public int unlocksAtLevel = 1;
    public GunStatsData statsBonus = new();

    public bool seperateCamo;
    /// <summary>Has separate pieces, but they share one finish.</summary>
    public bool seperateButNotReally;

    /// <summary>The renderers that take the finish; empty until the model is built.</summary>
    public IEnumerable<Renderer> renderers => model.finishRenderers.SelectMany(cover => cover);

    /// <summary>The category's rail position: 1 at the start, 0 at the end. Takes effect at the next <see cref="GunObject.PlaceParts"/>.</summary>
    public float railSliderValue
    {
        get => category.built.Rail;
        set => category.gun.SetPartBuild(category.partCategory, category.built with { Rail = value });
    }
    /// <summary>The rails on this part.</summary>
    public List<HandguardRailData> railDatas = [];

    /// <summary>Overrides of the gun's muzzle flash and shot sound.</summary>
    public ParticleGroupObject? partMuzzleParticle;
    public AudioClip? customFiringSFX;
    /// <summary>The part's visible cartridges.</summary>
    public BulletChainController? bulletChainController => model.cartridges;
    public AnimationClip? magReloadClipRef;
    /// <summary>An arrow's projectile template.</summary>
    public PhysicsBullet? arrowPrefab;

    public bool isAccessoryPart;
    /// <summary>The icon on its HUD button. It shows the function, since the parts look alike at this size.</summary>
    public string buttonIcon = "light";
    /// <summary>The states its toggle cycles through: all off, each one alone, all on.</summary>
    public List<GunAccessoryToggleCycle> accessoryPartCycle => isAccessoryPart ? GunAccessoryToggleCycle.Through(model.flashlight, model.laser) : [];
    /// <summary>A secondary weapon, such as a launcher.</summary>
    public bool secondaryFireMode;
    public AnimationClip? secondaryReloadClipRef;

    public ReticleType customizeType;
    /// <summary>The glass that shows the reticle.</summary>
    public Renderer? lensRenderer => model.lens;
    /// <summary>The lens shows the scope camera's render texture, and is covered while not aiming.</summary>
    public bool customCamLens => customizeType == ReticleType.SCOPED_STYLE;
    public SceneObject? customCamLensObj => customCamLens ? model.lens?.sceneObject : null;
    public SceneObject? camLensCover => model.lensCover;
    public Transform? scopeCameraTransformSetup => model.Socket("scope")?.transform;
    public float scopeCameraFOV = 9;
    public bool customZoomSettings;
    public FieldOfViewSettings sightZoomSettings = new(-10, 0.25f, Curve.Linear(), true);

    /// <summary>Gun poses in camera space for aiming down this sight; the "2" pair is for the alternate aim.</summary>
    public Vector3 aimDownSightGunPos, aimDownSightGunRot, aimDownSight2GunPos, aimDownSight2GunRot, aimDownSightSpecialGunPos;
    /// <summary>A sight with an extra control, such as zoom or a magnifier.</summary>
    public bool isSpecialSight => extraInteraction;
    public bool extraInteraction;
    public SightExtraInteractionType extraInteractionType;
    /// <summary>Has a magnifier that turns or slides in front of the eye.</summary>
    public bool movesForCloserLook => extraInteraction && extraInteractionType is SightExtraInteractionType.MOVE or SightExtraInteractionType.LOCAL_MOVE
        or SightExtraInteractionType.ROTATE or SightExtraInteractionType.LOCAL_ROTATE;
    public float zoomSliderMaxVal = 2;
    public GunAccessory? flashlightObj => model.flashlight;
    public GunAccessory? laserObj => model.laser;
}

/// <summary>A rail and the part mounted on it.</summary>
public sealed class HandguardRailData
{
    public SceneObject partObject = null!;
    public Transform startPos = null!, endPos = null!;
    public float startingSliderValue = 1, currentSliderValue = 1;
}

public sealed class GunAccessoryToggleState
{
    public GunAccessory accessoryObj = null!;
    public bool toggleState;
}

/// <summary>One step of an accessory toggle: the state of each accessory.</summary>
public sealed class GunAccessoryToggleCycle
{
    public List<GunAccessoryToggleState> cycleState = [];

    internal static List<GunAccessoryToggleCycle> Through(params GunAccessory?[] accessories)
    {
        GunAccessory[] own = [.. accessories.OfType<GunAccessory>()];
        return [.. Enumerable.Range(0, 1 << own.Length).Select(on => new GunAccessoryToggleCycle
        {
            cycleState = [.. own.Select((accessory, i) => new GunAccessoryToggleState { accessoryObj = accessory, toggleState = (on >> i & 1) != 0 })],
        })];
    }
}

/// <summary>Case ejection settings. Point and direction are in gun space.</summary>
public sealed class ShellEjectData
{
    public BulletShell? shell;
    public Transform ejectPoint = null!;
    public Vector3 ejectDir;
    /// <summary>Min and max.</summary>
    public Vector2 ejectForce;
}
