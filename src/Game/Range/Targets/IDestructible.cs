namespace Tolerance.Game;

/// <summary>Something on the destruction range that can be shot to pieces.</summary>
public interface IDestructible
{
    /// <summary>Scales the force and the radius of its explosion.</summary>
    void SetForceMultiplier(float multiplier);
}
