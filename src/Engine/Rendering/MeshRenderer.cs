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

    /// <summary>Set on the walls and furniture of a room whose light is baked. A room may be shifted but not turned.</summary>
    public RoomLight? roomLight
    {
        get => room;
        set { room = value; version++; }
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

    internal override int Version => version * 2 + (shape?.Version ?? 0);
}
