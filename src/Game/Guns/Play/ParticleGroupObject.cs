using VantorFPSRuntime.SystemModules;

namespace Tolerance.Game.Guns;

/// <summary>Fire and smoke of one shot, started together.</summary>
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
