using System.Numerics;

namespace Tolerance.Engine;

/// <summary>An object's position, rotation and scale relative to its parent. The world is left-handed: +X right, +Y up, +Z forward.</summary>
public class Transform : Component
{
    private readonly List<Transform> children = [];
    private Vector3 position_ = Vector3.Zero, scale_ = Vector3.One;
    private Quaternion rotation_ = Quaternion.Identity, worldRotation = Quaternion.Identity;
    private Matrix4x4 world = Matrix4x4.Identity;
    private bool dirty = true;
    private int version;
    /// <summary>Changes when any transform moves, so that systems tracking many can skip their scan.</summary>
    internal static int GlobalVersion { get; private set; }
    /// <summary>Raised when its world pose first changes after it was last read. The argument tells whether it or an ancestor got another parent.</summary>
    [field: NotCloned] internal event Action<bool>? Moved;

    public Transform? parent { get; private set; }
    public int childCount => children.Count;
    /// <summary>The children in their order, without a copy.</summary>
    public TransformList Children => new(children);
    public Transform GetChild(int index) => children[index];
    public Transform root => parent is null ? this : parent.root;

    public Vector3 localPosition { get => position_; set { if (position_ == value) return; position_ = value; MarkMoved(); } }
    public Quaternion localRotation { get => rotation_; set { if (rotation_ == value) return; rotation_ = value; MarkMoved(); } }
    public Vector3 localScale { get => scale_; set { if (scale_ == value) return; scale_ = value; MarkMoved(); } }
    /// <summary>Degrees around x, y and z, each in [0, 360).</summary>
    public Vector3 localEulerAngles { get => Angles.FromRotation(rotation_); set => localRotation = Angles.ToRotation(value); }
    public Vector3 eulerAngles { get => Angles.FromRotation(rotation); set => rotation = Angles.ToRotation(value); }

    public Matrix4x4 localToWorld { get { Refresh(); return world; } }
    public Matrix4x4 worldToLocal => Matrix4x4.Invert(localToWorld, out Matrix4x4 inverse) ? inverse : Matrix4x4.Identity;
    /// <summary>Changes whenever the world transform does; for invalidating derived data.</summary>
    public int Version { get { Refresh(); return version; } }

    public Vector3 position
    {
        get { Refresh(); return world.Translation; }
        set => localPosition = parent is null ? value : parent.InverseTransformPoint(value);
    }
    public Quaternion rotation
    {
        get { Refresh(); return worldRotation; }
        set => localRotation = parent is null ? value : Quaternion.Normalize(Quaternion.Conjugate(parent.rotation) * value);
    }
    /// <summary>The world scale; exact unless an ancestor is both rotated and non-uniformly scaled.</summary>
    public Vector3 lossyScale => parent is null ? scale_ : parent.lossyScale * scale_;

    public Vector3 forward { get => Vector3.Transform(Vector3.UnitZ, rotation); set => rotation = Angles.Look(value, Vector3.UnitY); }
    public Vector3 right => Vector3.Transform(Vector3.UnitX, rotation);
    public Vector3 up => Vector3.Transform(Vector3.UnitY, rotation);

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, localToWorld);
    public Vector3 InverseTransformPoint(Vector3 point) => Vector3.Transform(point, worldToLocal);
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, rotation);
    public Vector3 InverseTransformDirection(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(rotation));

    public void SetPositionAndRotation(Vector3 newPosition, Quaternion newRotation) { position = newPosition; rotation = newRotation; }
    public void SetLocalPose(Vector3 newPosition, Quaternion newRotation) { localPosition = newPosition; localRotation = newRotation; }
    public void LookAt(Vector3 point) => forward = point - position;
    /// <summary>Rotates by degrees around the object's own axes.</summary>
    public void Rotate(Vector3 degrees) => localRotation = Quaternion.Normalize(rotation_ * Angles.ToRotation(degrees));
    /// <summary>Reparents the object (null makes it a root), keeping its world pose by default.</summary>
    public void SetParent(Transform? newParent, bool keepWorldPose = true)
    {
        if (newParent == parent) return;
        for (Transform? t = newParent; t is not null; t = t.parent)
            if (t == this) throw new ArgumentException($"{sceneObject.name} can't become a child of itself");
        (Vector3 oldPosition, Quaternion oldRotation, Vector3 oldScale) = (position, rotation, lossyScale);
        if (parent is null) sceneObject.RemoveFromRoots(); else parent.children.Remove(this);
        parent = newParent;
        if (newParent is null) sceneObject.AddToRoots(); else newParent.children.Add(this);
        if (keepWorldPose)
        {
            SetPositionAndRotation(oldPosition, oldRotation);
            Vector3 outer = newParent?.lossyScale ?? Vector3.One;
            localScale = new(Divide(oldScale.X, outer.X), Divide(oldScale.Y, outer.Y), Divide(oldScale.Z, outer.Z));
        }
        MarkMoved(reparented: true);
        OnParentChanged(keepWorldPose);
        sceneObject.RefreshActive();

        static float Divide(float a, float b) => b == 0 ? a : a / b;
    }

    public int GetSiblingIndex() => parent is null ? sceneObject.RootIndex : parent.children.IndexOf(this);
    public void SetSiblingIndex(int index)
    {
        if (parent is null) return;
        parent.children.Remove(this);
        parent.children.Insert(Math.Clamp(index, 0, parent.children.Count), this);
        parent.OnChildrenReordered();
    }
    public void SetAsFirstSibling() => SetSiblingIndex(0);
    public void SetAsLastSibling() => SetSiblingIndex(int.MaxValue);

    /// <summary>A descendant by path, such as "Arm/Hand"; null if there is none. Finds inactive ones too.</summary>
    public Transform? Find(string path)
    {
        int slash = path.IndexOf('/');
        ReadOnlySpan<char> first = slash < 0 ? path : path.AsSpan(0, slash);
        foreach (Transform child in children)
            if (first.SequenceEqual(child.sceneObject.name)) return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        return null;
    }

    /// <summary>The first object of that name anywhere below, depth first.</summary>
    public Transform? FindDeep(string name)
    {
        foreach (Transform child in children)
            if (child.sceneObject.name == name) return child;
            else if (child.FindDeep(name) is { } found) return found;
        return null;
    }

    public bool IsChildOf(Transform other)
    {
        for (Transform? t = this; t is not null; t = t.parent) if (t == other) return true;
        return false;
    }

    /// <summary>Called after reparenting.</summary>
    protected virtual void OnParentChanged(bool keptWorldPose) { }
    protected virtual void OnChildrenReordered() { }

    protected void MarkMoved(bool reparented = false)
    {
        if (dirty && !reparented) return;
        dirty = true;
        if (!World.IsWorkerThread) GlobalVersion++;
        Moved?.Invoke(reparented);
        foreach (Transform child in children) child.MarkMoved(reparented);
    }

    private void Refresh()
    {
        if (!dirty) return;
        Matrix4x4 local = Matrix4x4.CreateScale(scale_) * Matrix4x4.CreateFromQuaternion(rotation_);
        local.Translation = position_;
        // Set only when complete: several workers may read a new level at once.
        (world, worldRotation) = parent is null ? (local, rotation_)
            : (local * parent.localToWorld, Quaternion.Normalize(parent.worldRotation * rotation_));
        dirty = false;
        version++;
    }

    /// <summary>Replaces another transform in the hierarchy, when an object changes its transform type.</summary>
    internal void Replace(Transform old)
    {
        CopyPose(old);
        parent = old.parent;
        if (parent is not null) parent.children[parent.children.IndexOf(old)] = this;
        foreach (Transform child in old.children) { child.parent = this; children.Add(child); child.dirty = false; child.MarkMoved(); }
        old.children.Clear();
        old.parent = null;
        OnParentChanged(false);
    }

    internal void CopyPose(Transform other)
    {
        (position_, rotation_, scale_) = (other.position_, other.rotation_, other.scale_);
        dirty = false;
        MarkMoved();
    }

    internal void Detach() { parent?.children.Remove(this); parent = null; }
}

/// <summary>A read-only view of a list of transforms that enumerates without allocating.</summary>
public readonly struct TransformList(List<Transform> nodes) : IReadOnlyList<Transform>
{
    public int Count => nodes.Count;
    public Transform this[int index] => nodes[index];
    public List<Transform>.Enumerator GetEnumerator() => nodes.GetEnumerator();
    IEnumerator<Transform> IEnumerable<Transform>.GetEnumerator() => nodes.GetEnumerator();
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => nodes.GetEnumerator();
}
