/*
 * Builds a cube with a collider and a lit, generated mesh, and adjusts it from text options.
 * Create makes a new mesh and material on each call. ApplyOption then works on the finished
 * object, so a pos option replaces the position given to Create, and a comp option looks up its
 * type through GameTypes.
 */
using System.Globalization;
using Tolerance.Engine.Geometry;

namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>The debug cube that the SPAWN command puts in front of the camera.</summary>
internal static class SpawnedCube
{
    public static SceneObject Create(Vector3 position, Quaternion rotation)
    {
        var cube = new SceneObject("Cube");
        cube.transform.SetPositionAndRotation(position, rotation);
        cube.AddComponent<BoxCollider>();
        var renderer = cube.AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Box(), new Material(Shader.lit));
        return cube;
    }

    private static readonly Substance Grey = new(0xFF9A9A9A, 0, 0.7f);

    private static Mesh Box()
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        // Each face gets four vertices of its own because the normal is stored per vertex, which
        // makes 24 vertices and 36 indices.
        foreach (Vector3 normal in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            // Shifting the components gives a perpendicular axis: normal (1,0,0) yields up (0,0,1)
            // and side (0,1,0). Corner (-1,-1) then lands at (0.5,-0.5,-0.5).
            var up = new Vector3(normal.Y, normal.Z, normal.X);
            Vector3 side = Vector3.Cross(up, normal);
            int first = vertices.Count;
            foreach ((int x, int y) in ((int, int)[])[(-1, -1), (-1, 1), (1, 1), (1, -1)])
                vertices.Add(new((normal + side * x + up * y) / 2, normal, new(x, y), Grey));
            // Two triangles share the diagonal from first to first + 2.
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return new Mesh("Cube", [.. vertices], [.. indices]);
    }

    /// <summary>Applies name:TEXT, comp:TYPE or pos:X,Y,Z; anything else is ignored.</summary>
    public static void ApplyOption(SceneObject cube, string option)
    {
        // A position needs exactly three readable numbers, as in pos:1,2.5,3. It is assigned only
        // after all three parse, so pos:1,2 leaves the cube where it was.
        if (option.StartsWith("name:", StringComparison.Ordinal)) cube.name = option[5..];
        else if (option.StartsWith("comp:", StringComparison.Ordinal)) AddComponent(cube, option[5..]);
        else if (option.StartsWith("pos:", StringComparison.Ordinal) && option[4..].Split(',') is [var x, var y, var z] && Read(x, out float a)
            && Read(y, out float b) && Read(z, out float c))
            cube.transform.position = new(a, b, c);

        static bool Read(string text, out float number) => float.TryParse(text, CultureInfo.InvariantCulture, out number);
    }

    private static void AddComponent(SceneObject cube, string name)
    {
        // The simple type name must match in case, and the first match wins. An unknown name adds
        // nothing.
        Type? type = GameTypes.All.FirstOrDefault(type => type.Name == name && type.IsSubclassOf(typeof(Component)) && !type.IsAbstract);
        if (type is not null) cube.AddComponent(type);
    }
}
