using Tolerance.Engine.Audio;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Game;

/// <summary>Makes a physics object heard as it hits something.</summary>
public static class Clatter
{
    /// <param name="gentlest">The squared speed from which an impact is heard.</param>
    public static void Attach(SceneObject thing, string sound, float gentlest = 2)
    {
        thing.AddComponent<AudioSource>().positional = true;
        string address = "Sounds/" + sound;
        AudioClip? knock = Assets.Has(address) ? Assets.Load<AudioClip>(address) : null; // characters also stand in scenes without sound
        thing.AddComponent<PhysicsCollisionSound>().collisionEvents = [new(knock, 0.25f, new(gentlest, 12)), new(knock, 0.7f, new(12, 10000))];
    }
}
