namespace VantorFPSRuntime.WeaponModules;

/// <summary>The appearance of a projectile that matches its weapon: an arrow or a thrown knife.</summary>
public interface IBulletCamo
{
    /// <summary>These get the materials of the weapon's own arrow.</summary>
    IReadOnlyList<Renderer> bulletRenderers { get; }
    /// <summary>A thrown blade sticks in what it hits.</summary>
    bool IsAKnife();
    /// <summary>Their children are the blades and hilts to choose from.</summary>
    Transform? bladeParent { get; }
    Transform? hiltParent { get; }
    void SetupBullet(SceneObject activeBlade, SceneObject activeHilt);
}

/// <summary>A game object affected by explosions: a hit zone, a breakable or a loose fragment.</summary>
public interface IBlastTarget
{
    /// <summary>What takes the damage: for a hit zone, the body that it belongs to.</summary>
    Component victim => (Component)this;
    void ReceiveDamage(float damage);
}

/// <summary>Can veto spawning a decal, as the range does when the frame rate drops.</summary>
public interface IDecalGate { bool SpawnDecal(); }
