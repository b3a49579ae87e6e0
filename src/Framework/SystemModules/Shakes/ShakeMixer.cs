namespace VantorFPSRuntime.SystemModules;

/// <summary>The active shakes of one object.</summary>
internal sealed class ShakeMixer
{
    private readonly List<ICameraShake> activeShakes = [];

    public void Add(ICameraShake shake, Transform transform)
    {
        shake.Initialize(transform.position, transform.rotation);
        activeShakes.Add(shake);
    }
    public void Clear() => activeShakes.Clear();

    /// <summary>Updates and sums the shakes. One that finishes still counts in this frame.</summary>
    public Displacement Advance(Transform transform)
    {
        Displacement sum = Displacement.zero;
        for (int i = activeShakes.Count - 1; i >= 0; i--)
        {
            if (activeShakes[i].IsFinished()) { activeShakes.RemoveAt(i); continue; }
            activeShakes[i].Update(Time.deltaTime, transform.position, transform.rotation);
            sum += activeShakes[i].GetCurrentDisplacement();
        }
        return sum;
    }
}
