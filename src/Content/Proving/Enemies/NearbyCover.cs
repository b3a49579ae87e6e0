using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.AIModules.Vision;

namespace Tolerance.Content.Proving;

/// <summary>
/// One opponent's cover map: those of the ground's points that are a short run away and have a line of fire to the target. With none, the
/// opponent stands its ground.
/// </summary>
internal sealed class NearbyCover : CoverMap
{
    private const float MaxDistance = 10, MinRange = 5, MuzzleHeight = 1.4f, TargetHeight = 0.9f;

    /// <summary>Shared by all opponents, so that no two take the same one.</summary>
    public CoverPoint[] all = [];
    private readonly List<CoverPoint> usable = [];

    protected override void Awake() => GetComponent<FieldOfView>()!.OnTargetBecomeVisible += Refresh;

    private void Refresh(Transform target)
    {
        usable.Clear();
        foreach (CoverPoint cover in all)
        {
            Vector3 position = cover.point.position;
            if (Vector3.Distance(position, transform.position) <= MaxDistance && Vector3.Distance(position, target.position) >= MinRange
                && cover.IsCover(target)
                && !Physics.Linecast(position + Vector3.UnitY * MuzzleHeight, target.position + Vector3.UnitY * TargetHeight, 1, TriggerQuery.Ignore))
                usable.Add(cover);
        }
        Array.Resize(ref coverPoints, usable.Count);
        usable.CopyTo(coverPoints);
    }
}
