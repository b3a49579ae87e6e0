namespace Tolerance.Game.Guns;

/// <summary>
/// The rig of a gun: what its mechanism does beyond moving. Clips call it at the right moment, so it works alike on ranges, in the
/// simulator and on a bench.
/// </summary>
public class GunSimulator : Component
{
    public GunObject gun { get; private set; } = null!;
    /// <summary>In whose hands it is.</summary>
    [NotCloned] public IGunHolder? holder;

    protected override void Awake() => gun = GetComponent<GunObject>()!;
}
