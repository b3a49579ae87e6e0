using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Tolerance.Engine.Baking;

/// <summary>Keeps the light of rooms, so that a place is lit at its first visit only. A room is known by all that its light depends on.</summary>
internal static class LightStore
{
    /// <summary>To raise whenever the same room would be lit otherwise.</summary>
    private const int Version = 1;
    private const int MostFiles = 60;

    public static KeptFile FileFor(Vertex[] vertices, int[] indices, ReadOnlySpan<Vector3> blockers, BakedLamp[] lamps, Vector3 sky, float texel)
    {
        using var all = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        all.AppendData(MemoryMarshal.AsBytes<Vertex>(vertices));
        all.AppendData(MemoryMarshal.AsBytes<int>(indices));
        all.AppendData(MemoryMarshal.AsBytes(blockers));
        all.AppendData(Encoding.UTF8.GetBytes($"{Version} {sky} {texel} {string.Join(' ', lamps)}"));
        return new("light", Convert.ToHexString(all.GetHashAndReset().AsSpan(0, 16)), MostFiles);
    }

    public static bool Read(KeptFile file, Span<uint> pixels, LightProbes probes, out float brightest)
    {
        brightest = 0;
        ReadOnlySpan<byte> kept = file.Read();
        Span<byte> picture = MemoryMarshal.AsBytes(pixels);
        Span<byte> air = MemoryMarshal.AsBytes(probes.Light.AsSpan()), sun = MemoryMarshal.AsBytes(probes.Sun.AsSpan());
        if (kept.Length != sizeof(float) + picture.Length + air.Length + sun.Length) return false;
        brightest = MemoryMarshal.Read<float>(kept);
        kept[sizeof(float)..][..picture.Length].CopyTo(picture);
        kept[(sizeof(float) + picture.Length)..][..air.Length].CopyTo(air);
        kept[^sun.Length..].CopyTo(sun);
        return true;
    }

    public static void Write(KeptFile file, uint[] pixels, LightProbes probes, float brightest) => file.Write(made =>
    {
        made.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<float>(in brightest)));
        made.Write(MemoryMarshal.AsBytes<uint>(pixels));
        made.Write(MemoryMarshal.AsBytes<Vector4>(probes.Light));
        made.Write(MemoryMarshal.AsBytes<float>(probes.Sun));
    });
}
