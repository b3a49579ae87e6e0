using System.Numerics;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>One interchangeable part of a gun.</summary>
public sealed class GunPartData
{
    /// <summary>The kind of part that it is.</summary>
    public GunPartCategoryData category = null!;
    public string name = "";
    /// <summary>The part's picture, taken when a list first shows it.</summary>
    public Lazy<Sprite>? picture;
    public Sprite? icon => picture?.Value;
    /// <summary>The same for the moment when the part is won.</summary>
    public Lazy<Sprite>? largePicture;
    /// <summary>The part's model. It is made when the part is first shown.</summary>
    public SceneObject mainObj = null!;
    public PartModel model = null!;
    /// <summary>Names the material that a plain finish leaves it in.</summary>
    public string matKey = "";
    public ItemUnlockMethod itemUnlockMethod = ItemUnlockMethod.GUN_LEVEL_UP;
    public int unlocksAtLevel = 1;
    public GunStatsData statsBonus = new();

    public bool seperateCamo;
    /// <summary>Has separate pieces that are nevertheless finished as one.</summary>
    public bool seperateButNotReally;
    /// <summary>The same for each piece that is finished on its own.</summary>
    public List<List<Renderer>> seperateParts => model.covers;

    /// <summary>What takes the part's finish, once the part has been shown.</summary>
    public IEnumerable<Renderer> renderers => model.covers.SelectMany(cover => cover);
    /// <summary>Things elsewhere on the gun that come and go with the part, such as a front sight.</summary>
    public IEnumerable<SceneObject> otherObjs => model.companions.Select(companion => companion.sceneObject);

    /// <summary>Where parts of its kind sit on their rail: 1 at the start, 0 at the end. The gun shows it when its parts are next placed.</summary>
    public float railSliderValue
    {
        get => category.built.Rail;
        set => category.gun.Note(category.partCategory, category.built with { Rail = value });
    }
    /// <summary>The rails that it carries.</summary>
    public List<HandguardRailData> railDatas = [];

    /// <summary>What the part makes of the gun's flash and of its shot.</summary>
    public ParticleGroupObject? partMuzzleParticle;
    public AudioClip? customFiringSFX;
    /// <summary>The cartridges to be seen on it.</summary>
    public BulletChainController? bulletChainController => model.cartridges;
    public AnimationClip? magReloadClipRef;

    public bool isAccessoryPart;
    /// <summary>What its button steps through: all off, then one by one, then all on.</summary>
    public List<GunAccessoryToggleCycle> accessoryPartCycle => isAccessoryPart ? GunAccessoryToggleCycle.Through(model.flashlight, model.laser) : [];
    /// <summary>A weapon of its own, such as a launcher.</summary>
    public bool secondaryFireMode;
    public Transform? secondaryFiringPoint => secondaryFireMode ? model.Socket("launcher")?.transform : null;
    public AnimationClip? secondaryReloadClipRef;

    public ReticleType customizeType;
    /// <summary>The glass that shows the reticle.</summary>
    public Renderer? lensRenderer => model.lens;
    /// <summary>The glass shows the picture of the scope's own camera, and is dark while nobody looks through it.</summary>
    public bool customCamLens => customizeType == ReticleType.SCOPED_STYLE;
    public SceneObject? customCamLensObj => customCamLens ? model.lens?.sceneObject : null;
    public SceneObject? camLensCover => model.lensCover;
    public Transform? scopeCameraTransformSetup => model.Socket("scope")?.transform;
    public float scopeCameraFOV = 9;
    public bool customZoomSettings;
    public FieldOfViewSettings sightZoomSettings = new(-10, 0.25f, Curve.Linear(), true);

    /// <summary>Where the gun is held, seen from the eye, to look through this sight; the second is the other way to aim.</summary>
    public Vector3 aimDownSightGunPos, aimDownSightGunRot, aimDownSight2GunPos, aimDownSight2GunRot, aimDownSightSpecialGunPos;
    /// <summary>A sight with a control of its own.</summary>
    public bool isSpecialSight => extraInteraction;
    public bool extraInteraction;
    public SightExtraInteractionType extraInteractionType;
    /// <summary>A piece of it swings before the eye for the closer look.</summary>
    public bool turnsForCloserLook => extraInteraction && extraInteractionType == SightExtraInteractionType.LOCAL_ROTATE;
    public float zoomSliderMaxVal = 2;
    public SceneObject? flashlightObj => model.flashlight;
    public SceneObject? laserObj => model.laser;
}

/// <summary>A rail and what can ride on it.</summary>
public sealed class HandguardRailData
{
    public SceneObject partObject = null!;
    public Transform startPos = null!, endPos = null!;
    public float startingSliderValue = 1, currentSliderValue = 1;
}

public sealed class GunAccessoryToggleState
{
    public SceneObject accessoryObj = null!;
    public bool toggleState;
}

/// <summary>One step of an accessory's button: what is on and what is off.</summary>
public sealed class GunAccessoryToggleCycle
{
    public List<GunAccessoryToggleState> cycleState = [];

    internal static List<GunAccessoryToggleCycle> Through(params SceneObject?[] accessories)
    {
        SceneObject[] own = [.. accessories.OfType<SceneObject>()];
        return [.. Enumerable.Range(0, 1 << own.Length).Select(on => new GunAccessoryToggleCycle
        {
            cycleState = [.. own.Select((accessory, i) => new GunAccessoryToggleState { accessoryObj = accessory, toggleState = (on >> i & 1) != 0 })],
        })];
    }
}

/// <summary>How a case leaves the gun. The point and the aim lie in the gun's own space.</summary>
public sealed class ShellEjectData
{
    public BulletShell? shell;
    public Transform ejectPoint = null!;
    public Vector3 ejectDir;
    /// <summary>Least and most.</summary>
    public Vector2 ejectForce;
}
