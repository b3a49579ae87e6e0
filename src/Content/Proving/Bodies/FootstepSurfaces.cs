/*
 * Builds the mapping from ground to footstep sounds and equips characters with it. Register must
 * run before AddSteps, which loads the mapping by its address; Create is the factory behind that
 * address.
 */
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Maps terrain textures and physics materials to footstep sounds.</summary>
internal static class FootstepSurfaces
{
    public const string Address = "Sounds/Underfoot";

    public static void Register() => Assets.Register(Address, Create);

    /// <summary>Gives an NPC footsteps, which its animation triggers.</summary>
    public static void AddSteps(SceneObject body)
    {
        var audio = body.AddComponent<AudioSource>();
        (audio.positional, audio.fullVolumeDistance, audio.volume) = (true, 1.5f, 0.7f);
        var steps = body.AddComponent<FootstepSoundSystem>();
        (steps.mapping, steps.range, steps.heightOffset) = (Assets.Load<FootstepSoundMapping>(Address), 0.25f, 0.3f);
    }

    private static FootstepSoundMapping Create()
    {
        var mapping = new FootstepSoundMapping { name = "Underfoot" };
        // The enum value indexes the terrain textures and its name completes the sound addresses,
        // so a new ground layer needs a texture at its index and a full set of clips.
        foreach (GroundLayer cover in Enum.GetValues<GroundLayer>()) mapping.Add(LayeredTerrain.LayerTextures[(int)cover], Of(cover.ToString()));
        foreach ((PhysicsMaterial surface, string sound) in new[]
            {
                (ImpactMarks.Wood, "Wood"), (ImpactMarks.Metal, "Metal"), (ImpactMarks.Concrete, "Concrete"), (ImpactMarks.Dirt, "Gravel")
            }) mapping.Add(surface, Of(sound));
        return mapping;
    }

    private static FootstepSoundStorage Of(string ground)
    {
        // For "Wood" this loads stepWood, stepOtherWood and landWood; the two step clips serve
        // both step lists.
        AudioClip[] steps = [Assets.Load<AudioClip>("Sounds/step" + ground), Assets.Load<AudioClip>("Sounds/stepOther" + ground)],
            land = [Assets.Load<AudioClip>("Sounds/land" + ground)];
        return new(steps, steps, land);
    }
}
