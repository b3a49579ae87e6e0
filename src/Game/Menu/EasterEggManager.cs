/*
 * Tracks progress through a fixed sequence of barrel hits. Barrels report their number to
 * OnBarrelHit, which advances or resets the progress, while each scene load can switch the whole
 * thing off through CheckGun.
 */
namespace Tolerance.Game;

/// <summary>An easter egg: barrels in a range that must be hit in order with the M2010.</summary>
public sealed class EasterEggManager : Component
{
    public static EasterEggManager? instance { get; private set; }

    public List<int> barrelOrder = [];
    public bool easterEnabled;
    /// <summary>
    /// Index in barrelOrder of the last correct hit; -1 means that the sequence hasn't begun.
    /// </summary>
    private int barrelHit = -1;

    protected override void Awake()
    {
        if (instance.IsAlive()) SceneObject.Destroy(sceneObject); else instance = this;
    }

    protected override void OnEnable() => Scenes.Loaded += CheckGun;
    protected override void OnDisable() => Scenes.Loaded -= CheckGun;
    /// <summary>
    /// The &amp;= can only switch off: another gun, or no current range, disables the egg, and the
    /// right gun doesn't enable it again.
    /// </summary>
    private void CheckGun(string scene) => easterEnabled &= ShootingRangeManager.current?.gunInHand == GunID.M2010;

    public void OnBarrelHit(int barrelNoHit)
    {
        if (!easterEnabled || barrelOrder.Count == 0) return;
        // With the order 2, 0, 1, hitting 2 and then 1 resets to -1. The wrong hit itself isn't
        // counted as a new start, even if it was barrel 2.
        if (barrelOrder[barrelHit + 1] != barrelNoHit) { barrelHit = -1; return; }
        Log.Info("OK");
        // With three barrels, the hits raise this to 0, 1 and 2; only 2 gets past the return.
        if (++barrelHit < barrelOrder.Count - 1) return;
        Log.Info("HIT EASTER EGG");
        easterEnabled = false;
    }
}
