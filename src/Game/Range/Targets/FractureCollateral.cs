namespace Tolerance.Game;

/// <summary>Fragments of neighbouring objects that come loose together with this one.</summary>
public sealed class FractureCollateral : Component
{
    public List<FractureFragment> collaterals = [];
    public void DoCollateral() { foreach (FractureFragment fragment in collaterals) fragment.Unfreeze(); }
}
