using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>How quick build draws a part.</summary>
public enum PartShading { Normal, Highlighted, Ghosted, Hidden }

/// <summary>The renderers of one part: picked in screen space, and shaded through temporary copies of their materials.</summary>
public sealed class PartRenderers
{
    private const float GhostAlpha = 0.2f;
    private static readonly Color Glow = new(0.04f, 0.3f, 0.3f);

    private readonly (MeshRenderer Renderer, Material[] Materials)[] pieces;
    private PartShading shading;

    public PartRenderers(PartModel? model) =>
        pieces = [.. (model?.OwnRenderers() ?? []).Select(static renderer => (renderer, renderer.sharedMaterials))];

    public void Shade(PartShading wanted)
    {
        if (shading == wanted) return;
        shading = wanted;
        foreach ((MeshRenderer renderer, Material[] materials) in pieces)
        {
            if (!renderer.IsAlive()) continue;
            renderer.enabled = wanted != PartShading.Hidden;
            if (materials[0].shader == Shader.lens) continue;
            renderer.sharedMaterials = wanted is PartShading.Highlighted or PartShading.Ghosted ? Array.ConvertAll(materials, Shaded) : materials;
        }
    }

    private Material Shaded(Material original)
    {
        var copy = new Material(original);
        if (shading == PartShading.Ghosted) copy.color = copy.color.WithAlpha(GhostAlpha);
        copy.SetTexture(Material.EmissionMap, null);
        copy.SetColor(Material.EmissionColor, shading == PartShading.Highlighted ? Glow : Color.black);
        return copy;
    }

    /// <summary>The screen area of the smallest visible piece under a point; infinite if there is none.</summary>
    public float AreaAt(Camera camera, Vector2 point)
    {
        float smallest = float.PositiveInfinity;
        foreach ((MeshRenderer renderer, _) in pieces)
            if (renderer is { isActiveAndEnabled: true, mesh: { } mesh })
                smallest = MathF.Min(smallest, AreaAt(camera, point, mesh.bounds, renderer.transform.localToWorld));
        return smallest;
    }

    internal static float AreaAt(Camera camera, Vector2 point, Bounds box, in Matrix4x4 toWorld)
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        for (int i = 0; i < 8; i++)
        {
            var corner = new Vector3((i & 1) == 0 ? box.Min.X : box.Max.X, (i & 2) == 0 ? box.Min.Y : box.Max.Y, (i & 4) == 0 ? box.Min.Z : box.Max.Z);
            Vector3 seen = camera.WorldToScreen(Vector3.Transform(corner, toWorld));
            if (seen.Z <= 0) return float.PositiveInfinity;
            (min, max) = (Vector2.Min(min, new(seen.X, seen.Y)), Vector2.Max(max, new(seen.X, seen.Y)));
        }
        Vector2 size = Vector2.Max(max - min, new(QuickBuildCollider.MinPixels * MathF.Max(1, Screen.height / 720f)));
        Vector2 offset = Vector2.Abs(point - (min + max) / 2) * 2;
        return offset.X <= size.X && offset.Y <= size.Y ? size.X * size.Y : float.PositiveInfinity;
    }

    /// <summary>The box around the visible pieces, after a transformation from world space.</summary>
    public Bounds? Measure(in Matrix4x4 fromWorld)
    {
        Bounds? all = null;
        foreach ((MeshRenderer renderer, _) in pieces)
        {
            if (!renderer.sceneObject.activeInHierarchy || renderer.mesh is not { } mesh) continue;
            Bounds own = mesh.bounds.Transform(renderer.transform.localToWorld * fromWorld);
            all = all?.Including(own) ?? own;
        }
        return all;
    }
}
