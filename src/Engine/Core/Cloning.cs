/*
 * Clone copies a tree in two passes: CopyNodes builds the objects and components and maps each
 * original to its copy, then CopyComponents fills in the fields, so a reference to a node finds
 * its copy wherever in the tree it stands. Both passes share one map keyed by identity, which also
 * keeps shared references and cycles among plain objects intact. CopyFields asks the type's cached
 * CopyPlan for the fields and sends their values through Copy, which comes back to CopyFields for
 * nested objects and structs. Parenting comes last, when the fields are complete.
 */
using System.Collections;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine;

/// <summary>Marks a type that clones share instead of copying: textures, meshes, sounds, clips, data tables.</summary>
public interface IAsset;

/// <summary>Serialisation callbacks. Cloning calls them too, before and after it copies the fields.</summary>
public interface IStorable
{
    void OnAfterDeserialize();
    void OnBeforeSerialize();
}

/// <summary>Marks a field that clones don't copy: caches, handles and other derived state.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotClonedAttribute : Attribute;

/// <summary>
/// Clones object trees. Fields are deep-copied, whatever their visibility; references within the tree are remapped to the clone; assets, outside objects and
/// system types are shared; delegates, routines, tasks and tweens are skipped.
/// </summary>
internal static class Cloning
{
    /// <summary>The fields to copy for a type. Once a type is cloned often, its plain values are copied by generated IL instead of reflection.</summary>
    private sealed class CopyPlan(FieldInfo[] fields)
    {
        private const int CompileThreshold = 12;
        private sealed record Compiled(Action<object, object> CopyPlain, FieldInfo[] Rest);
        private Compiled? compiled; // one reference, since several threads clone at once
        private int copies;

        /// <summary>Copies the plain values, if compiled, and returns the fields that are left to copy.</summary>
        public FieldInfo[] Begin(object from, object to)
        {
            // Calls 1 to 11 on a plan return all its fields for reflection, and the 12th compiles
            // it. Boxed structs stay with reflection, since the generated code uses its arguments
            // directly as class instances.
            if (compiled is null && from is not ValueType && ++copies >= CompileThreshold)
                compiled = new(Compile(from.GetType(), Array.FindAll(fields, IsPlain)), Array.FindAll(fields, static field => !IsPlain(field)));
            if (compiled is not { } ready) return fields;
            ready.CopyPlain(from, to);
            return ready.Rest;
        }

        /// <summary>
        /// Strings count as plain because they are immutable, so copying the reference is enough.
        /// Other plain fields are value types with no reference at any depth.
        /// </summary>
        private static bool IsPlain(FieldInfo field) => field.FieldType == typeof(string) || !HoldsReferences(field.FieldType);

        private static Action<object, object> Compile(Type type, FieldInfo[] plain)
        {
            // Attaching the method to the type and skipping visibility checks lets the IL reach
            // private fields. It does no casts, so both arguments must be instances of this type.
            var method = new DynamicMethod("Copy " + type.Name, null, [typeof(object), typeof(object)], type, skipVisibility: true);
            ILGenerator code = method.GetILGenerator();
            foreach (FieldInfo field in plain)
            {
                // Stfld takes the target from beneath the value, so the target is pushed first;
                // Ldfld then replaces the source with its field value.
                code.Emit(OpCodes.Ldarg_1);
                code.Emit(OpCodes.Ldarg_0);
                code.Emit(OpCodes.Ldfld, field);
                code.Emit(OpCodes.Stfld, field);
            }
            code.Emit(OpCodes.Ret);
            return method.CreateDelegate<Action<object, object>>();
        }
    }
    private static readonly Dictionary<Type, CopyPlan> Plans = [];
    /// <summary>A pooled original-to-copy map. Nested or concurrent clones allocate their own.</summary>
    private static Dictionary<object, object>? pooledMap;
    private const int MaxPooledEntries = 256;

    public static SceneObject Clone(SceneObject template, Transform? parent, bool keepWorldPose)
    {
        // Taking the map out of the field leaves null there, so a clone that begins before this
        // one ends can't share its entries.
        Dictionary<object, object> copies = Interlocked.Exchange(ref pooledMap, null) ?? new(ReferenceEqualityComparer.Instance);
        SceneObject copy = null!;
        World.Build(() => copy = CopyNodes(template, null, copies));
        CopyComponents(template, copies);
        // Clearing a dictionary keeps its capacity, so a map that has grown past the limit is left
        // to the garbage collector.
        if (copies.Count <= MaxPooledEntries)
        {
            copies.Clear();
            pooledMap = copies;
        }
        parent ??= World.BuildingRoot;
        // The clone activates here, complete and under its parent.
        copy.transform.SetParent(parent, keepWorldPose);
        if (parent is null) copy.AddToRoots();
        copy.RefreshActive();
        return copy;
    }

    private static SceneObject CopyNodes(SceneObject source, Transform? parent, Dictionary<object, object> copies)
    {
        // Name, tag, layer and active state are carried over by hand, because CopyFields is never
        // run on a SceneObject.
        var copy = new SceneObject(source.name, parent) { tag = source.tag, layer = source.layer };
        if (!source.activeSelf) copy.SetActive(false);
        copies[source] = copy;
        for (int i = 0; i < source.Components.Count; i++)
        {
            Component component = source.Components[i];
            // A destroyed component gets no copy and no map entry, so CopyComponents passes over
            // it too. If the whole object is destroyed, its components are copied all the same.
            if (component.Destroyed && !source.Destroyed) continue;
            // The new object already has a Transform, so that one is used instead of adding a
            // second.
            Component clone = component.GetType() == typeof(Transform) ? copy.transform
                : copy.Add((Component)Activator.CreateInstance(component.GetType())!);
            // PlanOf leaves out the fields that Transform and its bases declare, so the pose has
            // to be copied here.
            if (clone is Transform transform) transform.CopyPose((Transform)component);
            copies[component] = clone;
        }
        foreach (Transform child in source.transform.Children) CopyNodes(child.sceneObject, copy.transform, copies);
        return copy;
    }

    private static void CopyComponents(SceneObject source, Dictionary<object, object> copies)
    {
        for (int i = 0; i < source.Components.Count; i++)
            if (copies.TryGetValue(source.Components[i], out object? clone)) CopyFields(source.Components[i], clone, copies);
        foreach (Transform child in source.transform.Children) CopyComponents(child.sceneObject, copies);
    }

    /// <summary>
    /// Both objects must have the same runtime type. For a struct, the target must be a box, so
    /// that SetValue changes that box and not a temporary copy.
    /// </summary>
    private static void CopyFields(object from, object to, Dictionary<object, object> copies)
    {
        foreach (FieldInfo field in PlanOf(from.GetType()).Begin(from, to))
            field.SetValue(to, Copy(field.GetValue(from), copies));
    }

    internal static object? Copy(object? value, Dictionary<object, object> copies)
    {
        if (value is null or string or IAsset || value.GetType().IsPrimitive || value.GetType().IsEnum) return value;
        Type type = value.GetType();
        if (type.IsValueType)
        {
            if (!HoldsReferences(type)) return value;
            // This makes a second box. Writing the copied references into the first would change
            // the value that the original still uses.
            object boxed = RuntimeHelpers.GetObjectValue(value);
            CopyFields(value, boxed, copies);
            return boxed;
        }
        // The map comes before the next test: a component inside the tree is replaced by its copy
        // here, while one outside it isn't found and is shared below.
        if (copies.TryGetValue(value, out object? known)) return known;
        if (value is SceneObject or Component) return value;
        if (IsSkipped(value)) return null;
        if (value is Array array)
        {
            // An Action[3] becomes an Action[0] and not null, so code that loops over the copy
            // finds no entries.
            if (typeof(Delegate).IsAssignableFrom(type.GetElementType())) return Array.CreateInstance(type.GetElementType()!, 0);
            var copy = (Array)array.Clone();
            // Each container or object enters the map before its contents are copied, so a cycle
            // that leads back to it finds the copy instead of recursing forever.
            copies[value] = copy;
            // The shallow clone already completes arrays such as int[]. Where elements are copied
            // one by one, a skipped one becomes null and the length stays the same.
            if (HoldsReferences(type.GetElementType()!) && array.Rank == 1)
                for (int i = 0; i < array.Length; i++) copy.SetValue(Copy(array.GetValue(i), copies), i);
            return copy;
        }
        if (value is IDictionary dictionary)
        {
            // The copy needs the same key comparer.
            bool compares = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>);
            var copy = (IDictionary)(compares ? Activator.CreateInstance(type, type.GetProperty("Comparer")!.GetValue(value))
                : Activator.CreateInstance(type))!;
            copies[value] = copy;
            // An entry with a skipped value is dropped whole. Keys are copied too, so an entry
            // keyed by a component of the tree is stored under that component's clone.
            foreach (DictionaryEntry entry in dictionary) if (!IsSkipped(entry.Value)) copy[Copy(entry.Key, copies)!] = Copy(entry.Value, copies);
            return copy;
        }
        if (value is IList list && type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            var copy = (IList)Activator.CreateInstance(type)!;
            copies[value] = copy;
            // Skipped items are left out and later ones move up: a, task, b becomes a, b. An
            // ordinary null isn't skipped and keeps its place.
            foreach (object? item in list) if (!IsSkipped(item)) copy.Add(Copy(item, copies));
            return copy;
        }
        // The element type is known only at run time, so the matching generic method is found by
        // name and closed over the collection's type arguments.
        if (type.IsGenericType && Collectors.TryGetValue(type.GetGenericTypeDefinition(), out string? collect))
            return typeof(Cloning).GetMethod(collect, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type.GetGenericArguments())
                .Invoke(null, [value, copies]);
        // Other system types (locks, streams, ...) are unsafe to copy field by field.
        if (type.Namespace is { } space && (space == "System" || space.StartsWith("System.", StringComparison.Ordinal))) return value;
        var storable = value as IStorable;
        // Without a constructor call, fields that aren't copied stay null or zero. An IStorable
        // does run its constructor and must have a public one without parameters; its
        // before-callback runs on the original, its after-callback on the copy.
        object plain = storable is null ? RuntimeHelpers.GetUninitializedObject(type) : Activator.CreateInstance(type)!;
        copies[value] = plain;
        storable?.OnBeforeSerialize();
        CopyFields(value, plain, copies);
        (plain as IStorable)?.OnAfterDeserialize();
        return plain;
    }

    private static bool IsSkipped(object? value) => value is Delegate or Routine or Task or Tween;

    private static readonly Dictionary<Type, string> Collectors = new()
    {
        [typeof(HashSet<>)] = nameof(CopySet), [typeof(Queue<>)] = nameof(CopyQueue), [typeof(Stack<>)] = nameof(CopyStack),
    };
    private static HashSet<T> CopySet<T>(HashSet<T> set, Dictionary<object, object> copies) =>
        Fill(set, set, new HashSet<T>(set.Comparer), static (copy, item) => copy.Add(item), copies);
    private static Queue<T> CopyQueue<T>(Queue<T> queue, Dictionary<object, object> copies) =>
        Fill(queue, queue, new Queue<T>(), static (copy, item) => copy.Enqueue(item), copies);
    /// <summary>
    /// A stack enumerates from the top. One with 3 above 2 above 1 yields 3, 2, 1, so it is
    /// reversed and pushed as 1, 2, 3 to put 3 back on top.
    /// </summary>
    private static Stack<T> CopyStack<T>(Stack<T> stack, Dictionary<object, object> copies) =>
        Fill(stack, stack.Reverse(), new Stack<T>(), static (copy, item) => copy.Push(item), copies);
    private static TCollection Fill<TCollection, T>(TCollection original, IEnumerable<T> items, TCollection copy, Action<TCollection, T> add,
        Dictionary<object, object> copies) where TCollection : class
    {
        copies[original] = copy;
        foreach (T item in items) if (!IsSkipped(item)) add(copy, (T)Copy(item, copies)!);
        return copy;
    }

    private static CopyPlan PlanOf(Type type)
    {
        lock (Plans)
        {
            if (Plans.TryGetValue(type, out CopyPlan? known)) return known;
            var found = new List<FieldInfo>();
            // Reflection doesn't return a base class's private fields for a derived type, so each
            // level is asked for the fields it declares itself.
            for (Type? t = type; t is not null && t != typeof(object) && t != typeof(Transform) && t != typeof(ValueType); t = t.BaseType)
                found.AddRange(t.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    .Where(f => !f.IsDefined(typeof(NotClonedAttribute)) && !typeof(Delegate).IsAssignableFrom(f.FieldType)));
            return Plans[type] = new([.. found]);
        }
    }

    private static readonly Dictionary<Type, bool> References = [];
    private static bool HoldsReferences(Type type)
    {
        if (!type.IsValueType) return true;
        // Primitives must return before the field search: Int32 has an instance field of its own
        // type, so the recursion would never end.
        if (type.IsPrimitive || type.IsEnum) return false;
        // The recursion enters this lock again on the same thread, which a monitor allows.
        lock (References)
        {
            if (References.TryGetValue(type, out bool holds)) return holds;
            return References[type] = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Any(f => HoldsReferences(f.FieldType));
        }
    }
}
