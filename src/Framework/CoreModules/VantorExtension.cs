/*
 * Collects stateless helpers that the rest of the framework calls directly or as extension
 * methods. The transform helpers read a whole vector, change a part and assign it back, the layer
 * helpers work on bit masks, and the type searches use reflection.
 */
using System.Reflection;
using System.Text;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.CoreModules;

/// <summary>Helpers for transforms, layers, animators, ids and reflection.</summary>
public static class VantorExtension
{
    /// <summary>
    /// The values serve as vector indexes in With, so their order must stay X, Y, Z.
    /// </summary>
    public enum Axis { X, Y, Z }

    /// <summary>Turns smoothly towards a target, using world up; call once per frame.</summary>
    public static void LookAt(this Transform referenes, Transform target, float smooth) =>
        referenes.rotation = Quaternion.Slerp(referenes.rotation, Angles.Look(target.position - referenes.position, Vector3.UnitY),
            MathF.Min(Time.deltaTime * smooth, 1));

    public static void FreezeRotation(this Transform referenes, Axis axis, float value) =>
        referenes.localEulerAngles = With(referenes.localEulerAngles, axis, value);
    public static void FreezePosition(this Transform referenes, Axis axis, float value) => referenes.localPosition = With(referenes.localPosition, axis, value);
    /// <summary>
    /// The vector arrives as a copy, so callers must assign the result back to the transform's
    /// property.
    /// </summary>
    private static Vector3 With(Vector3 vector, Axis axis, float value) { vector[(int)axis] = value; return vector; }

    /// <summary>Applies to every rigidbody in the hierarchy except the first.</summary>
    public static void SetKinematic(this Transform transform, bool value)
    {
        // Skip drops whichever body the search returns first, and inactive objects count too.
        foreach (Rigidbody body in transform.sceneObject.GetComponentsInChildren<Rigidbody>(includeInactive: true).Skip(1)) body.isKinematic = value;
    }

    public static void SetLayerRecursively(this Transform target, int layer) => target.sceneObject.SetLayerRecursively(layer);
    public static void SetLayer(SceneObject[] objects, int layer) { foreach (SceneObject target in objects) target.layer = layer; }

    public static void CrossFadeInFixedTime(this Animator animator, AnimatorState animatorState) =>
        animator.CrossFadeInFixedTime(animatorState.GetNameHash(), animatorState.GetFixedTime(), animatorState.GetLayer());

    /// <summary>
    /// With mask 11 (binary 1011) and layer 1, the bit 2 is cleared and 9 remains. Removing a layer
    /// that is not in the mask changes nothing.
    /// </summary>
    public static int ExcludeLayer(int mask, int layerToRemove) => mask & ~(1 << layerToRemove);
    /// <summary>
    /// The shift binds tighter than the and. Testing against zero rather than for a positive value
    /// keeps layer 31, the sign bit, working.
    /// </summary>
    public static bool HasLayer(int mask, int layer) => (mask & 1 << layer) != 0;

    /// <summary>A random hexadecimal id. Hyphens are removed after trimming, so lengths above 8 come out slightly shorter.</summary>
    public static string GenerateID(int length)
    {
        var text = new StringBuilder();
        // A Guid prints as 36 characters with hyphens at indexes 8, 13, 18 and 23, and more are
        // appended until the text is long enough. Length 10 cuts out one hyphen and returns 9
        // characters; length 36 returns 32.
        do text.Append(Guid.NewGuid()); while (text.Length < length);
        return text.ToString(0, length).Replace("-", "");
    }

    /// <summary>The slash-separated path from the root.</summary>
    public static string GetPath(this Transform current) => current.parent is { } parent ? $"{parent.GetPath()}/{current.name}" : current.name;

    public static IEnumerable<Type> FindSubclassesOf<T>(bool directDescendants = false) => FindSubclassesOf<T>(typeof(T).Assembly, directDescendants);
    /// <summary>
    /// The base type itself is not returned. Direct descendants are those whose immediate base is
    /// T; otherwise deeper levels count as well.
    /// </summary>
    public static IEnumerable<Type> FindSubclassesOf<T>(Assembly module, bool directDescendants = false) =>
        module.GetTypes().Where(type => directDescendants ? type.BaseType == typeof(T) : type.IsSubclassOf(typeof(T)));
    /// <summary>
    /// Returns null when the attribute is absent and throws when several match; GetAttributes
    /// handles repeated ones.
    /// </summary>
    public static T? GetAttribute<T>(Type target) where T : Attribute => target.GetCustomAttribute<T>();
    public static T[] GetAttributes<T>(Type target) where T : Attribute => [.. target.GetCustomAttributes<T>()];
}
