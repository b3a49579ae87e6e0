using VantorFPSRuntime.SystemModules;

namespace Tolerance.Game.Guns;

/// <summary>Particle systems that play together, such as a muzzle flash and its smoke.</summary>
public sealed class ParticleGroupObject : PoolObject
{
    public List<ParticleSystem> particles = [];

    public void Play()
    {
        foreach (ParticleSystem system in particles)
        {
            system.Stop();
            system.Play();
        }
    }

    public void Stop() { foreach (ParticleSystem system in particles) system.Stop(); }
}
