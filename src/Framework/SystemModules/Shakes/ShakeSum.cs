namespace VantorFPSRuntime.SystemModules;

/// <summary>The active shakes of one object.</summary>
internal sealed class ShakeSum
{
    private readonly List<ICameraShake> activeShakes = [];

    public void Add(ICameraShake shake, Transform place)
    {
        shake.Initialize(place.position, place.rotation);
        activeShakes.Add(shake);
    }
    public void Clear() => activeShakes.Clear();

    /// <summary>Updates and sums the shakes. One that finishes still counts in this frame.</summary>
    public Displacement Advance(Transform place)
    {
        Displacement sum = Displacement.zero;
        for (int i = activeShakes.Count - 1; i >= 0; i--)
        {
            if (activeShakes[i].IsFinished()) { activeShakes.RemoveAt(i); continue; }
            activeShakes[i].Update(Time.deltaTime, place.position, place.rotation);
            sum += activeShakes[i].GetCurrentDisplacement();
        }
        return sum;
    }
}
