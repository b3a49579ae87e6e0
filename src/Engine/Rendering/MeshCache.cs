/*
 * Stores generated meshes as raw memory: a header with the counts, then vertices, indices and, for
 * a skinned mesh, the bind pose and vertex weights. GetOrCreate tries the file first and runs the
 * generator only if Read returns null, then writes the result for next time. Write and Read must
 * keep the same order and element types, because nothing in the data marks where a block begins.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>Disk cache for meshes that take seconds to generate. An entry lasts as long as the generating assembly is unchanged.</summary>
public static class MeshCache
{
    private const int MaxFiles = 24;

    private readonly record struct Header(int Vertices, int Indices, int Bones);

    /// <summary>The cached mesh, or a new one. Works on any thread.</summary>
    /// <param name="name">Unique among all cached meshes.</param>
    public static Mesh GetOrCreate(string name, Func<Mesh> make)
    {
        // Each id is 32 hex digits, so [..8] starts the generator's module id and [32..40] that of
        // this class. Rebuilding either module changes the file name, and older entries are no
        // longer found.
        var buildId = $"{make.Method.Module.ModuleVersionId:N}{typeof(MeshCache).Module.ModuleVersionId:N}";
        var file = new DiskCache("meshes", $"{name} {buildId[..8]}{buildId[32..40]}", MaxFiles);
        if (Read(name, file.Read()) is { } cached) return cached;
        var mesh = make();
        file.Write(to => Write(mesh, to));
        return mesh;
    }

    private static void Write(Mesh mesh, Stream to)
    {
        var skin = mesh.Skin;
        var header = new Header(mesh.Vertices.Length, mesh.Indices.Length, skin?.BindPose.Length ?? 0);
        to.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<Header>(in header)));
        to.Write(MemoryMarshal.AsBytes(mesh.Vertices));
        to.Write(MemoryMarshal.AsBytes(mesh.Indices));
        if (skin == null) return;
        to.Write(MemoryMarshal.AsBytes<(Vector3, Quaternion)>(skin.BindPose));
        to.Write(MemoryMarshal.AsBytes<VertexSkin>(skin.Vertices));
    }

    /// <returns>Null if the data is missing or damaged.</returns>
    private static Mesh? Read(string name, ReadOnlySpan<byte> from)
    {
        // The order matters: header[0] exists only once the first Take has succeeded, and the
        // indices are checked against the vertices already read.
        if (!Take(ref from, 1, out Header[] header) || !Take(ref from, header[0].Vertices, out Vertex[] vertices)
            || !Take(ref from, header[0].Indices, out int[] indices) || indices.AsSpan().ContainsAnyExceptInRange(0, vertices.Length - 1)) return null;
        // Bytes left over mean that counts and contents disagree, so the entry is rejected.
        if (header[0].Bones == 0) return from.Length == 0 ? new Mesh(name, vertices, indices) : null;
        return Take(ref from, header[0].Bones, out (Vector3, Quaternion)[] rest) && Take(ref from, vertices.Length, out VertexSkin[] weights)
            && from.Length == 0 ? new Mesh(name, vertices, indices) { Skin = new(rest, weights) } : null;
    }

    private static bool Take<T>(ref ReadOnlySpan<byte> from, int count, out T[] taken) where T : unmanaged
    {
        taken = [];
        // Computed as long because a damaged count could overflow an int: 1,000,000,000 indices of
        // 4 bytes exceed its range. Past the check, the length fits the span and the casts to int
        // lose nothing.
        var length = (long)count * Unsafe.SizeOf<T>();
        if (count < 0 || length > from.Length) return false;
        taken = MemoryMarshal.Cast<byte, T>(from[..(int)length]).ToArray();
        from = from[(int)length..];
        return true;
    }
}
