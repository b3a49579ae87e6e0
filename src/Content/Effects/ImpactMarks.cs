using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Effects;

/// <summary>What bullets and blades leave on each surface: a temporary decal and a particle effect.</summary>
public static class ImpactMarks
{
    public const string Address = "Effects/Impact Marks", Cuts = "Effects/Cut Marks";
    /// <summary>A blade's mark: its length in metres, and its height relative to that.</summary>
    private const float CutLength = 0.16f, CutAspect = 0.11f;
    /// <summary>Holes in paper stay long enough to call a sheet in and look at the group.</summary>
    private const float SecondsShown = 20, SecondsOnPaper = 90;

    public static readonly PhysicsMaterial Metal = new("Metal") { friction = 0.4f, bounciness = 0.3f }, Wood = new("Wood") { friction = 0.5f },
        Concrete = new("Concrete") { friction = 0.8f }, Paper = new("Paper"), Glass = new("Glass") { friction = 0.3f }, Fruit = new("Fruit") { friction = 0.9f },
        Dirt = new("Dirt") { friction = 0.9f };

    /// <summary>Asset address of the sound of something hard that meets a surface.</summary>
    public static string SoundOf(string surface) => "Sounds/impact" + (surface == Metal.name ? "Steel" : surface);

    public static void Register()
    {
        foreach (string marks in (string[])[Address, Cuts])
        {
            foreach (string surface in ShotEffects.Surfaces) Assets.RegisterTemplate(marks + surface, () => Build(surface, isCut: marks == Cuts));
            Assets.Register(marks, () => MakeMapping(marks));
        }
    }

    private static DecalMapping MakeMapping(string address)
    {
        var marks = new DecalMapping { name = address };
        foreach (PhysicsMaterial surface in new[] { Metal, Wood, Concrete, Paper, Glass, Fruit, Dirt })
        {
            var storage = new PoolObjectStorage();
            storage.SetStorageData([Assets.Load<SceneObject>(address + surface.name).GetComponent<DecalObject>()!]);
            marks.Add(surface, storage);
            foreach (GroundLayer cover in Enum.GetValues<GroundLayer>())
                if (surface == (cover == GroundLayer.Concrete ? Concrete : Dirt)) marks.Add(LayeredTerrain.LayerTextures[(int)cover], storage);
        }
        return marks;
    }

    private static SceneObject Build(string surface, bool isCut)
    {
        SceneObject mark = Assets.Instantiate(ShotEffects.Mark + surface);
        if (isCut && mark.GetComponent<DecalRenderer>() is { } slit) (slit.size, slit.aspect) = (CutLength, CutAspect);
        SceneObject splash = Assets.Instantiate(ShotEffects.Impact + surface, mark.transform);
        mark.AddComponent<PlayOnSpawn>().effect = splash.GetComponent<ParticleSystem>();
        var decal = mark.AddComponent<DecalObject>();
        if (Assets.Has(SoundOf(surface))) decal.SetSounds([Assets.Load<AudioClip>(SoundOf(surface))]);
        decal.SetMinRandomScale(-0.2f);
        decal.SetMaxRandomScale(0.3f);
        mark.AddComponent<AutoPush>().delay = surface == Paper.name ? SecondsOnPaper : SecondsShown;
        return mark;
    }
}

/// <summary>Plays an effect on the first frame after its object is enabled, because pooled objects are enabled before they are positioned.</summary>
internal sealed class PlayOnSpawn : Component
{
    public ParticleSystem? effect;
    private bool pending;

    protected override void OnEnable() => pending = true;
    protected override void Update()
    {
        if (!pending) return;
        pending = false;
        effect?.Play();
    }
}
