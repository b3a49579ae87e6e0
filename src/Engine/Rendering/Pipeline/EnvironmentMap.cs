using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Image-based lighting: a cube map prefiltered for one roughness per mip level, and its diffuse irradiance.</summary>
internal sealed unsafe class EnvironmentMap
{
    public const int Size = 64, MipCount = 6;

    public readonly GpuTexture Cube = GpuTexture.CreateCube(Size, MipCount);
    /// <summary>L1 spherical harmonics per colour channel: linear terms in xyz, the constant in w.</summary>
    public readonly Vector4[] Ambient = new Vector4[3];

    /// <param name="source">Null for black.</param>
    public EnvironmentMap(EnvironmentLight? source)
    {
        var radiance = new Vector4[Size * Size];
        for (var mip = 0; mip < MipCount; mip++)
            for (var face = 0; face < 6; face++)
            {
                int size = Size >> mip, side = face;
                var roughness = mip / (MipCount - 1f);
                if (source is not null) Parallel.For(0, size, y =>
                {
                    for (var x = 0; x < size; x++)
                        radiance[y * size + x] = new(source.Radiance(Direction(side, (x + 0.5f) / size * 2 - 1, (y + 0.5f) / size * 2 - 1), roughness), 1);
                });
                fixed (Vector4* first = radiance) Cube.SetFace(face, mip, size, &first->X);
            }
        if (source is not null) ProjectAmbient(source);
    }

    private void ProjectAmbient(EnvironmentLight source)
    {
        Vector3 constant = default, x = default, y = default, z = default;
        const int Samples = 400;
        for (var i = 0; i < Samples; i++)
        {
            // Fibonacci sphere.
            float height = 1 - 2 * (i + 0.5f) / Samples, azimuth = i * 2.399963f, radius = MathF.Sqrt(1 - height * height);
            var direction = new Vector3(radius * MathF.Cos(azimuth), height, radius * MathF.Sin(azimuth));
            var radiance = source.Radiance(direction, 0.6f) / Samples;
            constant += radiance;
            (x, y, z) = (x + radiance * direction.X, y + radiance * direction.Y, z + radiance * direction.Z);
        }
        Ambient[0] = new(2 * x.X, 2 * y.X, 2 * z.X, constant.X);
        Ambient[1] = new(2 * x.Y, 2 * y.Y, 2 * z.Y, constant.Y);
        Ambient[2] = new(2 * x.Z, 2 * y.Z, 2 * z.Z, constant.Z);
    }

    private static Vector3 Direction(int face, float u, float v) => Vector3.Normalize(face switch
    {
        0 => new(1, -v, -u), 1 => new(-1, -v, u), 2 => new(u, 1, v), 3 => new(u, -1, -v), 4 => new(u, -v, 1), _ => new(-u, -v, -1),
    });
}
