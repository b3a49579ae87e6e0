using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>What a camera or a lamp sees, nearest first, and a number that changes when any of it does.</summary>
internal sealed class DrawQueue
{
    private Renderer[] items = new Renderer[256];
    private float[] distances = new float[256];
    private int count;

    public ReadOnlySpan<Renderer> Items => items.AsSpan(0, count);
    public ulong Signature { get; private set; }

    public void Fill(in Matrix4x4 toClip, Vector3 eye, int layers, bool shadowsOnly)
    {
        var frustum = new Frustum(toClip);
        var before = count;
        count = 0;
        var signature = new Signature();
        foreach (var renderer in Stage.Renderers)
        {
            if ((layers >> renderer.sceneObject.layer & 1) == 0 || (shadowsOnly && !renderer.castShadows)) continue;
            var bounds = renderer.bounds;
            if (!frustum.Sees(bounds)) continue;
            if (count == items.Length)
            {
                Array.Resize(ref items, count * 2);
                Array.Resize(ref distances, count * 2);
            }
            items[count] = renderer;
            var distance = Vector3.DistanceSquared(eye, Vector3.Clamp(eye, bounds.Min, bounds.Max));
            // A room around the eye is behind everything: drawn last, it is not shaded where it is covered.
            distances[count++] = distance == 0 && renderer is MeshRenderer ? float.MaxValue : distance;
            signature.Add(renderer.Id);
            signature.Add(renderer.transform.Version);
            signature.Add(renderer.Version);
            if (!shadowsOnly) AddMaterials(renderer, ref signature);
        }
        if (before > count) Array.Clear(items, count, before - count);
        distances.AsSpan(0, count).Sort(items.AsSpan(0, count));
        Signature = signature.Value;
    }

    private static void AddMaterials(Renderer renderer, ref Signature signature)
    {
        signature.Add((int)renderer.lightLayers);
        foreach (var material in renderer.sharedMaterials)
        {
            signature.Add(material.Id);
            signature.Add(material.Version);
            if (material.shader.animated) signature.Add(Time.frameCount);
            if (material.mainTexture is RenderTexture live) signature.Add(live.Version);
        }
    }
}

/// <summary>Many numbers rolled into one, to notice that any of them changed.</summary>
internal struct Signature
{
    public ulong Value { get; private set; }

    public void Add(int number) => Value = ((Value ^ (uint)number) * 0x9E3779B97F4A7C15) ^ Value >> 29;
    public void Add(float number) => Add(BitConverter.SingleToInt32Bits(number));
    public void Add(ulong number) { Add((int)number); Add((int)(number >> 32)); }
    public void Add(in Matrix4x4 m) { for (var i = 0; i < 16; i++) Add(m[i / 4, i % 4]); }
    public void Add(Vector4 v) { Add(v.X); Add(v.Y); Add(v.Z); Add(v.W); }
}
