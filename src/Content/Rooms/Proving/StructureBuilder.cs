using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.Navigation;
using Tolerance.Game;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>An opening in a wall, in centimetres from the wall's start and base. A door has its sill at 0.</summary>
internal readonly record struct Opening(float At, float Sill, float Width, float Height);

/// <summary>
/// Builds a walkable structure, in centimetres: x right, y up, z away from the viewer. The visual mesh may be detailed; collision is boxes, with ramps for
/// stairs.
/// </summary>
internal sealed class StructureBuilder(string name)
{
    private sealed record ColliderBox(string Name, Vector3 Center, Vector3 Size, Quaternion Rotation, PhysicsMaterial Surface, int Layer = 0);

    private readonly Part part = new(name);
    private readonly List<ColliderBox> colliders = [];
    private readonly List<(Vector3 Foot, Quaternion Facing, float Height)> ladders = [];

    /// <summary>For geometry without collision.</summary>
    public Part Visual => part;

    public void Block(Substance material, PhysicsMaterial surface, float x, float y, float z, float width, float height, float depth)
    {
        part.Block(material, x, y, z, width, height, depth);
        AddCollider(surface, x, y, z, width, height, depth);
    }

    /// <summary>A box centred on x and z, standing on y.</summary>
    public void Post(Substance material, PhysicsMaterial surface, float x, float y, float z, float width, float height, float depth) =>
        Block(material, surface, x - width / 2, y, z - depth / 2, width, height, depth);

    /// <summary>An invisible box collider.</summary>
    /// <param name="turn">Around its middle, in degrees.</param>
    public void AddCollider(PhysicsMaterial surface, float x, float y, float z, float width, float height, float depth, string solid = "Solid",
        int layer = 0, float turn = 0) => colliders.Add(new(solid, new Vector3(x + width / 2, y + height / 2, z + depth / 2) / 100,
            new Vector3(width, height, depth) / 100, Angles.ToRotation(0, turn, 0), surface, layer));

    /// <summary>The collider of an open railing. Below its top bar it stops only bodies: shots and glances pass between the posts.</summary>
    public void AddRailing(PhysicsMaterial surface, float x, float y, float z, float width, float height, float depth)
    {
        const float bar = 6;
        AddCollider(surface, x, y, z, width, height - bar, depth, "Posts", GameLayers.PhysicsShell);
        AddCollider(surface, x, y + height - bar, z, width, bar, depth, "Rail");
    }

    /// <summary>A banister along a flight of stairs. Like a railing, it lets shots pass between its posts.</summary>
    public void Banister(Substance material, PhysicsMaterial surface, float x, float y, float z, float rise, float run)
    {
        const float thick = 6, height = 92, bar = 6;
        const int posts = 7;
        for (var i = 0; i < posts; i++)
        {
            float up = rise * i / posts, along = run * (i + 0.5f) / posts;
            part.Post(material, x + thick / 2, y + rise * along / run, z + along, thick - 1, height - bar, thick);
            AddCollider(surface, x, y + up, z + run * i / posts, thick, height, run / posts, "Posts", GameLayers.PhysicsShell);
        }
        part.At(0, y, -z, () => part.SideSheet(material, Shape.Poly($"0,{height - bar} {run},{rise + height - bar} {run},{rise + height} 0,{height}"),
            x + thick, thick));
        Slope(surface, x, y + height, z, 0, thick, rise, run, bar);
    }

    /// <summary>A wall from a corner, its outside towards the viewer before the clockwise rotation.</summary>
    public void Wall(Substance outside, Substance inside, PhysicsMaterial surface, float x, float y, float z, float degrees, float length, float height,
        float thick, params Opening[] openings) => Wall(outside, inside, surface, x, y, z, degrees, length, height, thick, 0, openings);

    /// <param name="buried">The width at both ends that the neighbouring walls cover inside.</param>
    public void Wall(Substance outside, Substance inside, PhysicsMaterial surface, float x, float y, float z, float degrees, float length, float height,
        float thick, float buried, Opening[] openings)
    {
        var sheet = Shape.Rect(0, 0, length, height);
        foreach (var hole in openings) sheet -= Shape.Rect(hole.At, hole.Sill > 0 ? hole.Sill : -1, hole.Width, hole.Height + (hole.Sill > 0 ? 0 : 1));
        part.Put(x, y, z, degrees, () =>
        {
            part.Sheet(outside, sheet, 0, thick * 0.6f);
            part.Sheet(inside, sheet - Shape.Rect(-1, -1, buried + 1, height + 2) - Shape.Rect(length - buried, -1, buried + 1, height + 2),
                thick * 0.6f, thick * 0.4f);
            // Pieces of their own, 1 mm into the neighbour: otherwise daylight on the house's outer edges would be baked into the room's corners.
            if (buried > 0)
                foreach (float end in (ReadOnlySpan<float>)[0, length - buried + 0.1f])
                    part.Block(outside, end, 0, thick * 0.6f, buried - 0.1f, height, thick * 0.4f + 0.1f);
        });
        var turn = Angles.ToRotation(0, degrees, 0);
        float from = 0;
        foreach (var hole in openings.OrderBy(static hole => hole.At))
        {
            Add(from, 0, hole.At - from, height);
            Add(hole.At, 0, hole.Width, hole.Sill);
            Add(hole.At, hole.Sill + hole.Height, hole.Width, height - hole.Sill - hole.Height);
            from = hole.At + hole.Width;
        }
        Add(from, 0, length - from, height);

        void Add(float at, float foot, float width, float tall)
        {
            if (width < 1 || tall < 1) return;
            var middle = Vector3.Transform(new(at + width / 2, foot + tall / 2, thick / 2), turn) + new Vector3(x, y, z);
            colliders.Add(new("Wall", middle / 100, new Vector3(width, tall, thick) / 100, turn, surface));
        }
    }

    /// <summary>Four walls, the near left corner at the origin. Openings are measured from each wall's left end, as seen from outside.</summary>
    public void Walls(Substance outside, Substance inside, PhysicsMaterial surface, float y, float width, float depth, float height,
        float thick, Opening[] front, Opening[] right, Opening[] back, Opening[] left)
    {
        Wall(outside, inside, surface, 0, y, 0, 0, width, height, thick, thick, front);
        Wall(outside, inside, surface, width, y, thick, -90, depth - thick * 2, height, thick, right);
        Wall(outside, inside, surface, width, y, depth, 180, width, height, thick, thick, back);
        Wall(outside, inside, surface, 0, y, depth - thick, 90, depth - thick * 2, height, thick, left);
    }

    /// <summary>A floor made of rectangles (x, z, width, depth), its upper side at y.</summary>
    public void Deck(Substance material, PhysicsMaterial surface, float y, float thick,
        params ReadOnlySpan<(float X, float Z, float Width, float Depth)> fields)
    {
        Shape? all = null;
        foreach (var (x, z, width, depth) in fields)
        {
            var field = Shape.Rect(x, z, width, depth);
            all = all is null ? field : all + field;
            AddCollider(surface, x, y - thick, z, width, thick, depth, "Floor");
        }
        part.Floor(material, all!, y, thick);
    }

    /// <summary>A straight flight that rises away from the viewer.</summary>
    public void Stairs(Substance tread, Substance side, PhysicsMaterial surface, float x, float y, float z, float width, float rise, float run, int steps)
    {
        part.Put(x, y, z, 0, () =>
        {
            for (var i = 0; i < steps; i++) part.Block(tread, 3, rise * (i + 1) / steps - 4, run * i / steps - 2, width - 6, 4, run / steps + 4);
            foreach (var edge in new[] { 0f, width - 3 })
                part.At(edge, 0, 0, () => part.Slab(side,
                    Shape.Poly($"0,-2 {run * 0.08f},-2 {run},{rise - 26} {run},{rise + 2} {run - 12},{rise + 2} 0,8"),
                    0, 3, 0), yaw: 90);
            // Boards below the treads, just where the ramp stops shots.
            float thick = RampThickness * MathF.Sqrt(rise * rise + run * run) / run;
            part.At(3, 0, 0, () => part.Slab(side, Shape.Poly($"0,0 {thick * run / rise},0 {run},{rise - thick} {run},{rise}"), 0, width - 6, 0), yaw: 90);
        });
        Slope(surface, x, y, z, 0, width, rise, run);
    }

    private const float RampThickness = 12;

    /// <summary>An invisible ramp collider.</summary>
    public void Slope(PhysicsMaterial surface, float x, float y, float z, float degrees, float width, float rise, float run, float thick = RampThickness)
    {
        float length = MathF.Sqrt(rise * rise + run * run), tilt = MathF.Atan2(rise, run);
        var turn = Angles.ToRotation(0, degrees, 0);
        var up = new Vector3(0, MathF.Cos(tilt), -MathF.Sin(tilt));
        var middle = Vector3.Transform(new Vector3(width / 2, rise / 2, run / 2) - up * thick / 2, turn) + new Vector3(x, y, z);
        colliders.Add(new("Slope", middle / 100, new Vector3(width, thick, length) / 100,
            Quaternion.Normalize(turn * Angles.ToRotation(-tilt / Angles.ToRadians, 0, 0)), surface));
    }

    /// <summary>A roof over a rectangle, its ridge along x.</summary>
    public void Gable(Substance roof, Substance wall, PhysicsMaterial surface, float x, float y, float z, float width, float height, float depth,
        float overhang)
    {
        part.Gable(roof, wall, x + width / 2, y, -z - depth / 2, width, height, depth, overhang, 5);
        // The gables, seen from inside, and their collision in four steps.
        var inside = new Surface();
        foreach (var (end, solid) in new[] { (x + 1, x), (x + width - 1, x + width - 4) })
        {
            Point front = new(new(end, y, -z)), back = new(new(end, y, -z - depth)), top = new(new(end, y + height, -z - depth / 2));
            if (end < x + width / 2) inside.Triangle(front, back, top); else inside.Triangle(back, front, top);
            for (var step = 0.125f; step < 1; step += 0.25f)
                AddCollider(Effects.ImpactMarks.Wood, solid, y + height * (step - 0.125f), z + depth * step / 2, 4, height / 4, depth * (1 - step), "Gable");
        }
        part.Add(inside, wall);
        float run = depth / 2 + overhang, drop = height * overhang / (depth / 2);
        Slope(surface, x - overhang, y - drop, z - overhang, 0, width + overhang * 2, height + drop, run);
        Slope(surface, x + width + overhang, y - drop, z + depth + overhang, 180, width + overhang * 2, height + drop, run);
    }

    /// <summary>A ladder on a wall that faces the viewer before the rotation. Its rails rise about a metre above the top.</summary>
    public void Ladder(Substance material, float x, float y, float z, float degrees, float height)
    {
        ladders.Add((new Vector3(x, y, z) / 100, Angles.ToRotation(0, degrees, 0), height / 100));
        part.Put(x, y, z, degrees, () =>
        {
            foreach (var side in new[] { -24f, 24f })
            {
                part.Tube(material, new(side, 0, 16), new(side, height + 95, 16), 2.2f, sides: 7);
                part.Tube(material, new(side, height + 95, 16), new(side, height + 95, -26), 2.2f, sides: 7);
                part.Tube(material, new(side, height + 95, -26), new(side, height, -26), 2.2f, sides: 7);
                for (var at = 40f; at < height; at += 120) part.Tube(material, new(side, at, 16), new(side, at, 0), 1.5f, sides: 5);
            }
            for (var rung = 28f; rung <= height + 1; rung += 28) part.Tube(material, new(-24, rung, 16), new(24, rung, 16), 1.5f, sides: 6);
        });
    }

    /// <summary>Adds the structure to a level and returns its root, to which fittings can be parented.</summary>
    public Transform AddTo(LevelBuilder site, float x, float y, float z, float degrees)
    {
        site.Put(new StaticProp(Mesh.FromRoom(part), null), x, y, z, degrees);
        var stand = site.AddMarker(part.Name, x, y, z, degrees);
        foreach (var solid in colliders)
        {
            var box = new SceneObject(solid.Name, stand) { layer = solid.Layer }.AddComponent<BoxCollider>();
            (box.transform.localPosition, box.transform.localRotation, box.size, box.sharedMaterial) =
                (solid.Center, solid.Rotation, solid.Size, solid.Surface);
        }
        foreach (var (foot, facing, height) in ladders)
        {
            var ladder = site.AddMarker("Ladder", 0, 0, 0, 0, stand);
            ladder.SetLocalPose(foot - Vector3.Transform(new(0, 0, 0.26f), facing), facing);
            var link = ladder.sceneObject.AddComponent<NavMeshLink>();
            (link.end, link.isLadder) = (ladder.TransformPoint(new(0, height, 1.06f)) - ladder.position, true);
        }
        return stand;
    }
}
