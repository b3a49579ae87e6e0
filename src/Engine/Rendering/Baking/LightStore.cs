using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Tolerance.Engine.Baking;

/// <summary>
/// Keeps the light of rooms on disk, so that a place is lit at its first visit only. A room is known by all that its light depends on. Files
/// that are missing, damaged or can't be written only mean that the light is worked out again.
/// </summary>
internal static class LightStore
{
    /// <summary>To raise whenever the same room would be lit otherwise.</summary>
    private const int Version = 1;
    private const int MostFiles = 60;

    private static string Folder => Path.Combine(Preferences.Folder, "light");

    /// <returns>Null where nothing may be kept.</returns>
    public static string? FileFor(Vertex[] vertices, int[] indices, ReadOnlySpan<Vector3> blockers, BakedLamp[] lamps, Vector3 sky, float texel)
    {
        if (!Preferences.areKept) return null;
        using var all = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        all.AppendData(MemoryMarshal.AsBytes<Vertex>(vertices));
        all.AppendData(MemoryMarshal.AsBytes<int>(indices));
        all.AppendData(MemoryMarshal.AsBytes(blockers));
        all.AppendData(Encoding.UTF8.GetBytes($"{Version} {sky} {texel} {string.Join(' ', lamps)}"));
        return Path.Combine(Folder, Convert.ToHexString(all.GetHashAndReset().AsSpan(0, 16)));
    }

    public static bool Read(string file, Span<uint> pixels, LightProbes probes, out float brightest)
    {
        brightest = 0;
        try
        {
            if (!File.Exists(file)) return false;
            ReadOnlySpan<byte> kept = File.ReadAllBytes(file);
            Span<byte> picture = MemoryMarshal.AsBytes(pixels), air = MemoryMarshal.AsBytes(probes.Light.AsSpan()), sun = MemoryMarshal.AsBytes(probes.Sun.AsSpan());
            if (kept.Length != sizeof(float) + picture.Length + air.Length + sun.Length) return false;
            brightest = MemoryMarshal.Read<float>(kept);
            kept[sizeof(float)..][..picture.Length].CopyTo(picture);
            kept[(sizeof(float) + picture.Length)..][..air.Length].CopyTo(air);
            kept[^sun.Length..].CopyTo(sun);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return false; }
    }

    public static void Write(string file, ReadOnlySpan<uint> pixels, LightProbes probes, float brightest)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            foreach (var old in new DirectoryInfo(Folder).GetFiles().OrderByDescending(static f => f.LastWriteTimeUtc).Skip(MostFiles - 1)) old.Delete();
            // A new file first, then under its name, so that nobody finds half of it.
            using (var made = File.Create(file + ".new"))
            {
                made.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<float>(in brightest)));
                made.Write(MemoryMarshal.AsBytes(pixels));
                made.Write(MemoryMarshal.AsBytes<Vector4>(probes.Light));
                made.Write(MemoryMarshal.AsBytes<float>(probes.Sun));
            }
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"The light of a room can't be kept: {e.Message}"); }
    }
}
