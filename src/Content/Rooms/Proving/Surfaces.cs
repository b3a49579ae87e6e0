using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>The terrain layers, which select footstep sounds. Floors of buildings use their physics material instead.</summary>
public enum Cover { Grass, Gravel, Mud, Concrete }

/// <summary>Builds layered terrain: its mesh, collider and splat map.</summary>
internal static class Surfaces
{
    private static readonly Grain[] Reliefs = [Grain.Turf, Grain.Gravel, Grain.Stone, Grain.Concrete];

    /// <summary>Placeholder textures whose names map the layers to footstep sets.</summary>
    public static readonly Texture[] Pictures = [.. Enum.GetNames<Cover>().Select(static name => new PixelTexture(1, 1, [0xFF808080]) { name = name })];

    /// <summary>Adds a lightmapped square of terrain around the origin.</summary>
    public static void Lay(Site site, Land land, Func<float, float, Cover, Vector3> tint, Func<float, float, Cover> cover, float half, float step)
    {
        var count = (int)MathF.Round(half * 2 / step);
        var heights = new float[count + 1, count + 1];
        for (var row = 0; row <= count; row++)
            for (var column = 0; column <= count; column++) heights[row, column] = land.HeightAt(column * step - half, row * step - half);
        var field = new HeightField(new(half * 2), heights);
        site.Put(new Thing(Draw(field, land, tint, cover, half), null));

        var ground = new SceneObject("Terrain", site.Place.transform) { tag = TNC.Terrain };
        ground.transform.localPosition = new(-half, 0, -half);
        var solid = ground.AddComponent<TerrainCollider>();
        (solid.field, solid.sharedMaterial) = (field, ImpactMarks.Dirt);
        ground.AddComponent<Terrain>().terrainData = new(new(half * 2, field.highest - field.lowest, half * 2), Pictures, Shares(cover, half));
    }

    /// <summary>Each triangle gets the detail map of the layer at its centre.</summary>
    private static Mesh Draw(HeightField field, Land land, Func<float, float, Cover, Vector3> tint, Func<float, float, Cover> cover, float half)
    {
        List<Vertex> corners = [];
        List<int> indices = [];
        var known = new Dictionary<(int, int, Cover), int>();
        for (var row = 0; row < field.rows - 1; row++)
            for (var column = 0; column < field.columns - 1; column++)
            {
                Face((column, row), (column, row + 1), (column + 1, row));
                Face((column, row + 1), (column + 1, row + 1), (column + 1, row));
            }
        return new Mesh("Ground", [.. corners], [.. indices]);

        void Face((int, int) a, (int, int) b, (int, int) c)
        {
            var middle = (new Vector2(a.Item1, a.Item2) + new Vector2(b.Item1, b.Item2) + new Vector2(c.Item1, c.Item2)) / 3 * field.cell;
            var kind = cover(middle.X - half, middle.Y - half);
            indices.AddRange([Corner(a, kind), Corner(b, kind), Corner(c, kind)]);
        }

        int Corner((int Column, int Row) at, Cover kind)
        {
            if (known.TryGetValue((at.Column, at.Row, kind), out var corner)) return corner;
            var place = field.Corner(at.Column, at.Row) - new Vector3(half, 0, half);
            var color = Vector3.Clamp(tint(place.X, place.Z, kind), Vector3.Zero, Vector3.One) * 255;
            var stuff = new Substance(0xFF000000 | (uint)color.X << 16 | (uint)color.Y << 8 | (uint)color.Z, 0, kind == Cover.Mud ? 0.7f : 1,
                Reliefs[(int)kind], kind == Cover.Mud ? 0 : 1);
            corners.Add(new(place, land.NormalAt(place.X, place.Z), default, stuff));
            return known[(at.Column, at.Row, kind)] = corners.Count - 1;
        }
    }

    /// <summary>The splat map, one sample per square metre.</summary>
    private static float[,,] Shares(Func<float, float, Cover> cover, float half)
    {
        var count = (int)(half * 2);
        var shares = new float[count, count, Pictures.Length];
        for (var row = 0; row < count; row++)
            for (var column = 0; column < count; column++) shares[row, column, (int)cover(column + 0.5f - half, row + 0.5f - half)] = 1;
        return shares;
    }
}
