using System.Numerics;

namespace Tolerance.Engine.Navigation;

/// <summary>An off-mesh link from this object to another point, such as a ladder or a jump. It takes effect when the mesh is next built.</summary>
public sealed class NavMeshLink : Component
{
    internal static readonly List<NavMeshLink> All = [];

    /// <summary>The offset from this object, in world axes.</summary>
    public Vector3 end = new(0, 3, 0);
    public bool bidirectional = true;
    /// <summary>The equivalent walking distance; the link's horizontal length is the minimum.</summary>
    public float cost;
    /// <summary>In metres per second.</summary>
    public float speed = 1.5f;
    /// <summary>Agents face along this object's forward axis, and climb straight up from the lower end before they step across.</summary>
    public bool isLadder;

    protected override void OnEnable() => All.Add(this);
    protected override void OnDisable() => All.Remove(this);
}

/// <summary>A box that assigns an area kind to the nav mesh inside it, for agents' area masks. The default kind is 0.</summary>
public sealed class NavMeshZone : Component
{
    internal static readonly List<NavMeshZone> All = [];

    public Vector3 size = new(2);
    /// <summary>From 1 to 31: the bit in <see cref="NavMeshAgent.areaMask"/>.</summary>
    public int kind = 1;

    protected override void OnEnable() => All.Add(this);
    protected override void OnDisable() => All.Remove(this);
}
