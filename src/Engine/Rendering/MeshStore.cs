/*
 * Caches generated meshes as raw bytes under a name that also encodes the builds involved. Keep
 * tries Read on the stored bytes and, when that gives null, calls make and stores the result
 * through Write. Read and Write share one layout, so they must change together: counts, vertices,
 * indices, then bone rests and per-vertex skinning when there are bones.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>Keeps meshes that take seconds to make, for as long as the code that makes them stays the same.</summary>
public static class MeshStore
{
    private const int MostFiles = 24;

    private readonly record struct Head(int Corners, int Indices, int Bones);

    /// <summary>The mesh from the last time, or made now. Any thread will do.</summary>
    /// <param name="name">Tells all meshes apart that are kept.</param>
    public static Mesh Keep(string name, Func<Mesh> make)
    {
        // Each id prints as 32 hex digits, so the slices below take the first eight of each. A new
        // build of the module holding make, or of this one, thereby leads to a different file.
        var code = $"{make.Method.Module.ModuleVersionId:N}{typeof(MeshStore).Module.ModuleVersionId:N}";
        var file = new KeptFile("meshes", $"{name} {code[..8]}{code[32..40]}", MostFiles);
        if (Read(name, file.Read()) is { } kept) return kept;
        var made = make();
        file.Write(to => Write(made, to));
        return made;
    }

    private static void Write(Mesh mesh, Stream to)
    {
        var skin = mesh.Skin;
        var head = new Head(mesh.Vertices.Length, mesh.Indices.Length, skin?.Rest.Length ?? 0);
        to.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<Head>(in head)));
        to.Write(MemoryMarshal.AsBytes(mesh.Vertices));
        to.Write(MemoryMarshal.AsBytes(mesh.Indices));
        if (skin == null) return;
        to.Write(MemoryMarshal.AsBytes<(Vector3, Quaternion)>(skin.Rest));
        to.Write(MemoryMarshal.AsBytes<VertexSkin>(skin.Vertices));
    }

    /// <returns>Null for what is no whole mesh.</returns>
    private static Mesh? Read(string name, ReadOnlySpan<byte> from)
    {
        if (!Take(ref from, 1, out Head[] head) || !Take(ref from, head[0].Corners, out Vertex[] corners) || !Take(ref from, head[0].Indices, out int[] indices)
            || indices.AsSpan().ContainsAnyExceptInRange(0, corners.Length - 1)) return null;
        // Leftover bytes mean the counts do not describe the data, so the mesh is made anew.
        if (head[0].Bones == 0) return from.Length == 0 ? new Mesh(name, corners, indices) : null;
        return Take(ref from, head[0].Bones, out (Vector3, Quaternion)[] rest) && Take(ref from, corners.Length, out VertexSkin[] follows) && from.Length == 0
            ? new Mesh(name, corners, indices) { Skin = new(rest, follows) } : null;
    }

    private static bool Take<T>(ref ReadOnlySpan<byte> from, int count, out T[] taken) where T : unmanaged
    {
        taken = [];
        // Computed as long because 600,000,000 four-byte items would overflow an int and could
        // slip past the length check.
        var length = (long)count * Unsafe.SizeOf<T>();
        if (count < 0 || length > from.Length) return false;
        taken = MemoryMarshal.Cast<byte, T>(from[..(int)length]).ToArray();
        from = from[(int)length..];
        return true;
    }
}
