using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Tolerance.Engine.Baking;

/// <summary>Disk cache of baked lighting, keyed by a hash of all the bake's inputs.</summary>
internal static class LightmapCache
{
    /// <summary>Increase whenever the baker's output changes.</summary>
    private const int Version = 7;
    private const int MaxFiles = 60;

    public static DiskCache FileFor(Vertex[] vertices, int[] indices, ReadOnlySpan<Vector3> occluders, BakeLight[] lights, Vector3 sky, float texel)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(MemoryMarshal.AsBytes<Vertex>(vertices));
        hash.AppendData(MemoryMarshal.AsBytes<int>(indices));
        hash.AppendData(MemoryMarshal.AsBytes(occluders));
        hash.AppendData(Encoding.UTF8.GetBytes($"{Version} {sky} {texel} {string.Join(' ', lights)}"));
        return new("light", Convert.ToHexString(hash.GetHashAndReset().AsSpan(0, 16)), MaxFiles);
    }

    public static bool Read(DiskCache file, Span<uint> pixels, LightProbes probes, out float range)
    {
        range = 0;
        ReadOnlySpan<byte> cached = file.Read();
        Span<byte> lightmap = MemoryMarshal.AsBytes(pixels);
        Span<byte> coefficients = MemoryMarshal.AsBytes(probes.Coefficients.AsSpan()), sun = MemoryMarshal.AsBytes(probes.SunVisibility.AsSpan());
        if (cached.Length != sizeof(float) + lightmap.Length + coefficients.Length + sun.Length) return false;
        range = MemoryMarshal.Read<float>(cached);
        cached[sizeof(float)..][..lightmap.Length].CopyTo(lightmap);
        cached[(sizeof(float) + lightmap.Length)..][..coefficients.Length].CopyTo(coefficients);
        cached[^sun.Length..].CopyTo(sun);
        return true;
    }

    public static void Write(DiskCache file, uint[] pixels, LightProbes probes, float range) => file.Write(stream =>
    {
        stream.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<float>(in range)));
        stream.Write(MemoryMarshal.AsBytes<uint>(pixels));
        stream.Write(MemoryMarshal.AsBytes<Vector4>(probes.Coefficients));
        stream.Write(MemoryMarshal.AsBytes<float>(probes.SunVisibility));
    });
}
