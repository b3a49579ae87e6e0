using System.Numerics;

namespace Tolerance.Game;

/// <summary>Hierarchy, angle and bitmask helpers.</summary>
public static partial class Util
{
    /// <summary>Clamps an angle given in 0 to 360 between a negative and a positive limit.</summary>
    public static float ClampAngle(float _angle, float _from, float _to)
    {
        if (_angle < 0) _angle += 360;
        return _angle > 180 ? MathF.Max(_angle, _from + 360) : MathF.Min(_angle, _to);
    }

    public static void SetLayerRecursively(SceneObject? target, int layer) => target?.SetLayerRecursively(layer);

    // The game doesn't call these: it uses the methods of Transform, and plain operators.

    /// <summary>All descendants, depth first.</summary>
    public static List<SceneObject> GetChildren(SceneObject? target)
    {
        var found = new List<SceneObject>();
        if (target is not null) Collect(target.transform);
        return found;
        void Collect(Transform node)
        {
            foreach (Transform child in node.Children) { found.Add(child.sceneObject); Collect(child); }
        }
    }

    /// <summary>Positions a parent by the mean position of some objects: negated in x and y, as it is in z.</summary>
    public static void CenterToChildren(Transform parent, IReadOnlyCollection<Transform> children, bool _x, bool _y, bool _z)
    {
        if (children.Count == 0) return;
        Vector3 now = parent.position, mean = children.Aggregate(Vector3.Zero, (sum, child) => sum + child.position) / children.Count;
        parent.position = new(_x ? -mean.X : now.X, _y ? -mean.Y : now.Y, _z ? mean.Z : now.Z);
    }

    public static TimeSpan CalculateTimeDiff(DateTime now, DateTime pass) => now - pass;
    public static int SetBitmask(int bitmask, int bitVal, bool set) => set ? bitmask | bitVal : bitmask & ~bitVal;
}
