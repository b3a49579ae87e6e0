namespace VantorFPSRuntime.WeaponModules;

/// <summary>The dress of a bullet that looks like a part of its gun: an arrow, or a thrown blade.</summary>
public interface IBulletCamo
{
    /// <summary>Take the materials of the gun's own arrow.</summary>
    IReadOnlyList<Renderer> bulletRenderers { get; }
    /// <summary>It sticks in what it hits.</summary>
    bool knifeBullet { get; }
    /// <summary>Their children are the blades and hilts to choose from.</summary>
    Transform? bladeParent { get; }
    Transform? hiltParent { get; }
    void SetupBullet(SceneObject activeBlade, SceneObject activeHilt);
}

/// <summary>Something of the game's own that a blast reaches: a hit zone, a breakable thing, a loose fragment.</summary>
public interface IBlastTarget { void ReceiveDamage(float damage); }

/// <summary>Decides whether there is time for another mark, as the range does when frames get long.</summary>
public interface IDecalGate { bool SpawnDecal(); }
