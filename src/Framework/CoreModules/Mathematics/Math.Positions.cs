/*
 * Works out centres, nearest items and distances for positions held as vectors or transforms, in
 * arrays or lists. The public overloads only choose how an item yields its position; Center and
 * Nearest do the work through IReadOnlyList, which arrays and lists both implement.
 * SetActiveChildren stands apart, as it changes scene objects.
 */
namespace VantorFPSRuntime.CoreModules.Mathematics;

public static partial class Math
{
    /// <summary>
    /// Points from the first argument to the second: (1, 0, 0) and (4, 0, 0) give (3, 0, 0).
    /// </summary>
    public static Vector3 Difference(Vector3 vector, Vector3 otherVector) => otherVector - vector;

    /// <summary>Distance in the XZ plane.</summary>
    public static float Distance2D(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));

    public static Vector3 CenterOfVectors(Vector3[] vectors) => Center(vectors, v => v);
    public static Vector3 CenterOfVectors(List<Vector3> vectors) => Center(vectors, v => v);
    public static Vector3 CenterOfVectors(Transform[] transforms) => Center(transforms, t => t.position);
    public static Vector3 CenterOfVectors(List<Transform> transforms) => Center(transforms, t => t.position);
    /// <summary>
    /// Multiplying by Flat sets y to 0 rather than to the average height, so a centre of (2, 5, 4)
    /// becomes (2, 0, 4).
    /// </summary>
    public static Vector3 HorizontalCenterOfVectors(Vector3[] vectors) => CenterOfVectors(vectors) * Flat;
    public static Vector3 HorizontalCenterOfVectors(List<Vector3> vectors) => CenterOfVectors(vectors) * Flat;
    public static Vector3 HorizontalCenterOfVectors(Transform[] transforms) => CenterOfVectors(transforms) * Flat;
    public static Vector3 HorizontalCenterOfVectors(List<Transform> transforms) => CenterOfVectors(transforms) * Flat;
    private static readonly Vector3 Flat = new(1, 0, 1);

    private static Vector3 Center<T>(IReadOnlyList<T> items, Func<T, Vector3> positionOf)
    {
        Vector3 sum = Vector3.Zero;
        for (int i = 0; i < items.Count; i++) sum += positionOf(items[i]);
        // Without this test an empty collection would divide zero by zero and return NaN
        // components. A null collection throws, unlike in Nearest.
        return items.Count == 0 ? sum : sum / items.Count;
    }

    /// <summary>The first wins a tie. Zero if there are no vectors.</summary>
    public static Vector3 GetNearestVector(Vector3 center, Vector3[]? vectors) => Nearest(center, vectors, v => v);
    public static Vector3 GetNearestVector(Vector3 center, List<Vector3>? vectors) => Nearest(center, vectors, v => v);
    public static Transform? GetNearestTransform(Vector3 center, Transform[]? transforms) => Nearest(center, transforms, t => t.position);
    public static Transform? GetNearestTransform(Vector3 center, List<Transform>? transforms) => Nearest(center, transforms, t => t.position);

    private static T? Nearest<T>(Vector3 center, IReadOnlyList<T>? items, Func<T, Vector3> positionOf)
    {
        T? nearest = default;
        float minDistance = float.PositiveInfinity;
        // Squared distances sort like real ones and need no square root. The strict comparison
        // keeps the earlier of two equal items, and a null collection counts as empty.
        for (int i = 0; i < (items?.Count ?? 0); i++)
            if (Vector3.DistanceSquared(center, positionOf(items![i])) is var distance && distance < minDistance) (nearest, minDistance) = (items[i], distance);
        return nearest;
    }

    public static void SetActiveChildren(SceneObject target, bool value)
    {
        // Visits direct children only; SetActive is not called on the target itself.
        for (int i = 0; i < target.transform.childCount; i++) target.transform.GetChild(i).sceneObject.SetActive(value);
    }
}
