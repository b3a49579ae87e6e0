using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The click target of one category in quick build. It covers the fitted part, or stands where one would be mounted.</summary>
public sealed class QuickBuildCollider : Component
{
    public int categoryIndex;
    /// <summary>The fitted part without what is mounted on it.</summary>
    [NotCloned] public PartRenderers part = new(null);
    private BoxCollider target = null!;

    public GunPartCategoryData category => GetComponentInParent<GunObject>()!.partsCategories[categoryIndex];
    public Vector3 size { get => target.size; set => target.size = value; }

    /// <summary>Off while the category is open: the part isn't there, and the carousel stands in its place.</summary>
    public bool clickable { set => target.enabled = value; }

    protected override void Awake() => target = sceneObject.AddComponent<BoxCollider>();
}
