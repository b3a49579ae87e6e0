using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Draws a mesh at its object's place.</summary>
public sealed class MeshRenderer : Renderer
{
    private Mesh? shape;
    private RoomLight? room;
    private Matrix4x4 pattern = Matrix4x4.Identity;
    [NotCloned] private int boundsOf = -1, version;
    [NotCloned] private Bounds worldBounds;

    public Mesh? mesh
    {
        get => shape;
        set { shape = value; boundsOf = -1; version++; }
    }

    /// <summary>
    /// Leads from the mesh's own millimetres to those of the whole thing it belongs to, so that a pattern runs on from part to part.
    /// </summary>
    public Matrix4x4 patternPlace
    {
        get => pattern;
        set { pattern = value; version++; }
    }

    /// <summary>Makes this a room, with its light baked in; it may be shifted but not turned.</summary>
    public RoomLight? roomLight
    {
        get => room;
        set { room = value; mesh = value?.mesh; }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (room != null) Stage.Rooms.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stage.Rooms.Remove(this);
    }

    public override Bounds bounds
    {
        get
        {
            if (boundsOf == transform.Version) return worldBounds;
            boundsOf = transform.Version;
            return worldBounds = (shape?.bounds ?? default).Transform(transform.localToWorld);
        }
    }

    internal override int Version => version;
}
