using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>The terrain layers, which select footstep sounds. Floors of buildings use their physics material instead.</summary>
public enum GroundLayer { Grass, Gravel, Mud, Concrete }

/// <summary>Builds layered terrain: its mesh, collider and splat map.</summary>
internal static class LayeredTerrain
{
    // Mud lies in the grass without an edge: only its colour sets it apart.
    private static readonly Grain[] DetailMaps = [Grain.Turf, Grain.Gravel, Grain.Turf, Grain.Concrete];

    /// <summary>Placeholder textures whose names map the layers to footstep sets.</summary>
    public static readonly Texture[] LayerTextures =
        [.. Enum.GetNames<GroundLayer>().Select(static name => new PixelTexture(1, 1, [0xFF808080]) { name = name })];

    /// <summary>Adds a lightmapped square of terrain around the origin.</summary>
    public static void Lay(LevelBuilder site, TerrainGenerator land, Func<float, float, GroundLayer, Vector3> tint, Func<float, float, GroundLayer> cover,
        float half, float step)
    {
        var field = Sample(land, half, step);
        site.Put(new StaticProp(Draw(field, land, tint, cover, half), null));

        var ground = new SceneObject("Terrain", site.Root.transform) { tag = TNC.Terrain };
        ground.transform.localPosition = new(-half, 0, -half);
        var solid = ground.AddComponent<TerrainCollider>();
        (solid.field, solid.sharedMaterial) = (field, ImpactMarks.Dirt);
        ground.AddComponent<Terrain>().terrainData = new(new(half * 2, field.highest - field.lowest, half * 2), LayerTextures, SplatMap(cover, half));
    }

    /// <summary>Continues the terrain around that square as scenery, so that the ground looks no different where nobody can go.</summary>
    /// <param name="inner">Half the width of the square; <paramref name="half"/> is that of the whole.</param>
    /// <param name="step">Double that of the square.</param>
    public static void Surround(LevelBuilder site, TerrainGenerator land, Func<float, float, GroundLayer, Vector3> tint,
        Func<float, float, GroundLayer> cover, float inner, float half, float step)
    {
        site.Put(new StaticProp(Draw(Sample(land, half, step), land, tint, cover, half, inner), null), distant: true);
    }

    private static HeightField Sample(TerrainGenerator land, float half, float step)
    {
        var count = (int)MathF.Round(half * 2 / step);
        var heights = new float[count + 1, count + 1];
        for (var row = 0; row <= count; row++)
            for (var column = 0; column <= count; column++) heights[row, column] = land.HeightAt(column * step - half, row * step - half);
        // Every other vertex of an edge lies between its neighbours, so that terrain of double the spacing joins it without gaps.
        for (var i = 1; i < count; i += 2)
            foreach (var edge in new[] { 0, count })
            {
                heights[edge, i] = (heights[edge, i - 1] + heights[edge, i + 1]) / 2;
                heights[i, edge] = (heights[i - 1, edge] + heights[i + 1, edge]) / 2;
            }
        return new HeightField(new(half * 2), heights);
    }

    /// <summary>Each triangle gets the detail map of the layer at its centre.</summary>
    /// <param name="hole">Half the width of a square in the middle that is left out.</param>
    private static Mesh Draw(HeightField field, TerrainGenerator land, Func<float, float, GroundLayer, Vector3> tint, Func<float, float, GroundLayer> cover,
        float half, float hole = 0)
    {
        List<Vertex> vertices = [];
        List<int> indices = [];
        var known = new Dictionary<(int, int, GroundLayer), int>();
        var relief = new Dictionary<(int, int), Grain>();
        foreach (var draws in new[] { false, true }) // which vertices lie between two detail maps must be known first
            for (var row = 0; row < field.rows - 1; row++)
                for (var column = 0; column < field.columns - 1; column++)
                {
                    Face((column, row), (column, row + 1), (column + 1, row), draws);
                    Face((column, row + 1), (column + 1, row + 1), (column + 1, row), draws);
                }
        return new Mesh("Ground", [.. vertices], [.. indices]);

        void Face((int, int) a, (int, int) b, (int, int) c, bool draws)
        {
            var middle = (new Vector2(a.Item1, a.Item2) + new Vector2(b.Item1, b.Item2) + new Vector2(c.Item1, c.Item2)) / 3 * field.cell;
            if (MathF.Max(MathF.Abs(middle.X - half), MathF.Abs(middle.Y - half)) < hole) return;
            var kind = cover(middle.X - half, middle.Y - half);
            if (!draws)
            {
                foreach (var corner in new[] { a, b, c })
                    if (!relief.TryAdd(corner, DetailMaps[(int)kind]) && relief[corner] != DetailMaps[(int)kind]) relief[corner] = Grain.None;
                return;
            }
            indices.AddRange([VertexAt(a, kind), VertexAt(b, kind), VertexAt(c, kind)]);
        }

        int VertexAt((int Column, int Row) at, GroundLayer kind)
        {
            if (known.TryGetValue((at.Column, at.Row, kind), out var index)) return index;
            var position = field.Vertex(at.Column, at.Row) - new Vector3(half, 0, half);
            var color = Vector3.Clamp(tint(position.X, position.Z, kind), Vector3.Zero, Vector3.One) * 255;
            var material = new Substance(0xFF000000 | (uint)color.X << 16 | (uint)color.Y << 8 | (uint)color.Z, 0, 1, DetailMaps[(int)kind],
                Depth: relief[(at.Column, at.Row)] == Grain.None && kind != GroundLayer.Concrete ? 0.25f : 1); // the maps fade into each other
            vertices.Add(new(position, land.NormalAt(position.X, position.Z), default, material));
            return known[(at.Column, at.Row, kind)] = vertices.Count - 1;
        }
    }

    /// <summary>The splat map, one sample per square metre.</summary>
    private static float[,,] SplatMap(Func<float, float, GroundLayer> cover, float half)
    {
        var count = (int)(half * 2);
        var weights = new float[count, count, LayerTextures.Length];
        for (var row = 0; row < count; row++)
            for (var column = 0; column < count; column++) weights[row, column, (int)cover(column + 0.5f - half, row + 0.5f - half)] = 1;
        return weights;
    }
}
