/*
 * Samples a studio light in all directions to fill a cube map, one mip level per roughness, and to
 * sum up its diffuse light in three vectors. All the work happens in the constructor, on the CPU.
 * Without a studio both results are zero.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>A studio's surroundings, blurred for every roughness, and their light on dull surfaces.</summary>
internal sealed unsafe class StudioPicture
{
    /// <summary>
    /// Levels run from 64 down to 2 texels, with roughness rising from 0 to 1 by 0.2.
    /// </summary>
    public const int Size = 64, Steps = 6;

    public readonly GpuTexture Cube = GpuTexture.Cube(Size, Steps);
    /// <summary>For red, green and blue: what a surface gains per unit of its normal, and what it gets in any case.</summary>
    public readonly Vector4[] Ambient = new Vector4[3];

    /// <param name="studio">None for darkness.</param>
    public StudioPicture(StudioLight? studio)
    {
        // Shared by all faces; smaller levels use only its first size * size entries.
        var light = new Vector4[Size * Size];
        for (var step = 0; step < Steps; step++)
            for (var face = 0; face < 6; face++)
            {
                int size = Size >> step, side = face;
                var roughness = step / (Steps - 1f);
                // Rows write separate parts of the buffer, so they need no lock, but studio.Seen
                // runs on several threads at once. Parallel.For returns when all rows are done, so
                // the upload below sees a full face.
                if (studio is not null) Parallel.For(0, size, y =>
                {
                    for (var x = 0; x < size; x++)
                        light[y * size + x] = new(studio.Seen(Direction(side, (x + 0.5f) / size * 2 - 1, (y + 0.5f) / size * 2 - 1), roughness), 1);
                });
                fixed (Vector4* first = light) Cube.SetFace(face, step, size, &first->X);
            }
        if (studio is not null) GatherAmbient(studio);
    }

    private void GatherAmbient(StudioLight studio)
    {
        Vector3 even = default, x = default, y = default, z = default;
        const int Samples = 400;
        for (var i = 0; i < Samples; i++)
        {
            // Points spread evenly over a sphere.
            float height = 1 - 2 * (i + 0.5f) / Samples, around = i * 2.399963f, radius = MathF.Sqrt(1 - height * height);
            var way = new Vector3(radius * MathF.Cos(around), height, radius * MathF.Sin(around));
            var light = studio.Seen(way, 0.6f) / Samples;
            even += light;
            (x, y, z) = (x + light * way.X, y + light * way.Y, z + light * way.Z);
        }
        // The sums are averages over the sphere. Doubling gives the cosine-weighted result: light
        // equal to way.Y averages 1/3 against Y, and a surface facing Y receives 2/3.
        Ambient[0] = new(2 * x.X, 2 * y.X, 2 * z.X, even.X);
        Ambient[1] = new(2 * x.Y, 2 * y.Y, 2 * z.Y, even.Y);
        Ambient[2] = new(2 * x.Z, 2 * y.Z, 2 * z.Z, even.Z);
    }

    /// <summary>
    /// Faces follow the cube map order +X, -X, +Y, -Y, +Z, -Z; u and v run from -1 to 1.
    /// </summary>
    private static Vector3 Direction(int face, float u, float v) => Vector3.Normalize(face switch
    {
        0 => new(1, -v, -u), 1 => new(-1, -v, u), 2 => new(u, 1, v), 3 => new(u, -1, -v), 4 => new(u, -v, 1), _ => new(-u, -v, -1),
    });
}
